import { connection } from '../../lib/connection';
import type { SJAModel } from '../../models/assignment';
import type { AttributeModel } from '../../models/attribute';
import { OpportunityModel } from '../../models/opportunity';
import { timeTexts } from '../../nls/localized-strings';
import { application } from '../../services/application';
import { decorateExternalHyperlinks } from '../../services/links';
import { editAttribute } from '../common/editbox';
import { PageView } from '../common/page';
import template from './more-info.tpl';
import './more-info.css';

/** All that is known about one assignment, or about work that is offered. */
export class MoreInfoView extends PageView {
  override headerConfig = {
    title: timeTexts().dlg_AssignmentInfo_dlgHeader_Text,
    backBtn: true,
    mailBtn: false,
  };
  readonly model: SJAModel | OpportunityModel;

  constructor({ model }: { model: SJAModel | OpportunityModel }) {
    super();
    this.model = model;
    decorateExternalHyperlinks(this.el);
  }

  get assignment() {
    return this.model instanceof OpportunityModel ? this.model.getAssignment() : this.model;
  }

  get contacts() {
    return this.assignment.get('StoreInfo')?.get('StoreContactInfoCollection')?.StoreContactInfo ?? [];
  }

  get isOnline() {
    return connection.isOnline();
  }

  render() {
    this.draw(template(this));
  }

  /** Saved at once; the card may tell the value too. */
  async edit(attribute: AttributeModel) {
    if ((await editAttribute(attribute)) !== undefined) this.render();
  }

  done() {
    application.VUVeruda.back();
  }
}
