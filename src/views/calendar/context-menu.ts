import { SJAModel } from '../../models/assignment';
import { TravelModel } from '../../models/travel';
import { LocalizedStrings } from '../../nls/localized-strings';
import { VarnBaseDialog } from '../../services/dialog';
import template from './context-menu.tpl';
import { type ActionName, actions } from './context-menu-actions';
import { type MenuOptions, menuEntries } from './context-menu-entries';
import './context-menu.css';
import { fetchRelatedAssignment, hasRelatedAssignment } from './related-assignment';

/** The actions on one time record, under its card. */
export class ContextMenuDialog extends VarnBaseDialog {
  readonly id = 'pupContextMenu';
  override dismissible = true;
  override maxWidth = 400;
  override deferShow = true;
  /** The assignment that presents the incremental task, or the audited one. */
  related?: SJAModel | null;

  constructor(readonly options: MenuOptions) {
    super();
    void this.#load();
  }

  get model() {
    return this.options.model;
  }

  get isTask() {
    return this.model instanceof SJAModel && Boolean(this.model.get('IsIncrementalTask'));
  }

  get entries() {
    return menuEntries(this.options);
  }

  get relatedHeader() {
    const { MobileClient_Views: views, MobileClient_Literals: words } = LocalizedStrings;
    return this.isTask
      ? views.ContextMenu_IncTaskParentSJA_Text + words.Colon
      : views.ContextMenu_AuditedSJASummary_Text;
  }

  render() {
    if (this.model instanceof TravelModel) this.model.set('ShowCommuteInfo', false);
    this.el.setAttribute('aria-labelledby', 'context-menu-subject');
    this.draw(template(this));
  }

  choose(action: ActionName) {
    void actions[action](this);
  }

  async #load() {
    const { model } = this;
    if (model instanceof SJAModel && hasRelatedAssignment(model)) {
      this.related = await fetchRelatedAssignment(model);
      if (this.related === undefined) return this.cancelShow();
    }
    this.deferShow = false;
  }
}
