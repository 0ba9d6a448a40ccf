import type { SJAModel } from '../../models/assignment';
import type { CallReportModel } from '../../models/callreport';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { pages } from '../../services/screen';
import { promptDiscardChanges } from '../common/leave-unsaved';
import { PageView } from '../common/page';
import { summaryCard } from '../common/tcc';
import { validate } from '../common/validation-dialog';
import { whileSaving } from '../common/while-saving';
import { acknowledgeMessages } from './acknowledge';
import template from './admin.tpl';
import { AdminTimeTableView } from './admin-time-table';
import { openAssignment } from './open-assignment';

interface AdminOptions {
  model: CallReportModel;
  selectedSJA: string;
  showValidationMessages?: boolean;
}

/** Time booked to an assignment outside its work at the store. */
export class adminView extends PageView {
  override headerConfig = {
    title: LocalizedStrings.MobileClient_Views.AdminTimeView_TableHeader,
    backBtn: true,
    mailBtn: false,
  };
  readonly model: CallReportModel;
  readonly selectedSJA: string;
  readonly sja: SJAModel;
  readonly tcc;
  readonly tccAudit;
  readonly adminTimeView: AdminTimeTableView;
  /** Where the user was heading when the page asked; a later way out leads there too. */
  requestedRoute?: string;

  constructor({ model, selectedSJA, showValidationMessages }: AdminOptions) {
    super();
    this.model = model;
    this.selectedSJA = selectedSJA;
    this.sja = openAssignment(model, selectedSJA);
    const audited = model.get('AuditedAssignment');
    this.tcc = summaryCard(model.get('OriginalSJA'));
    this.tccAudit = audited && summaryCard(audited, { DisplayEmployeeName: true });
    const table = new AdminTimeTableView({
      collection: this.sja.get('AdminTimes'),
      Disabled: this.isFrozen || this.isAssemblyReadonly,
      ParentNo: selectedSJA,
      DisplayPay: this.sja.get('DisplayAdminPay'),
    });
    this.adminTimeView = this.own(table);
    const hasMessages = showValidationMessages && this.sja.get('ValidationMessages')?.length;
    if (hasMessages) pages.once('shown', () => void this.#acknowledge(), this);
    this.listenTo(model, 'change', this.onChange);
    this.listenTo(this.sja, 'change', this.onChange);
    this.listenTo(this.sja.get('AdminTimes'), 'change add remove', this.onChange);
  }

  get isFrozen() {
    const { sja } = this;
    const isLocked = sja.get('Status') === 'Skip Approved' && sja.get('Locked');
    return Boolean(sja.get('IsHourglass') || sja.get('IsBlue') || isLocked);
  }

  get isAssembly() {
    return this.model.get('JobInfo')?.SystemActivityID === 'Assembly';
  }

  /** Assembly work of several people is not edited here. */
  get isAssemblyReadonly() {
    return this.isAssembly && this.model.get('Assignments').length > 1;
  }

  get changesPending() {
    return this.model.changedAfterFetch;
  }

  render() {
    this.adminTimeView.render();
    this.update();
    this.trigger('ListenToModel');
  }

  update() {
    this.draw(template(this));
  }

  onChange() {
    this.model.changedAfterFetch = true;
    this.update();
  }

  async #acknowledge() {
    const isSaved = await whileSaving(this, async () => {
      const isAcknowledged = await validate(this.sja.get('ValidationMessages'), { record: this.sja });
      return isAcknowledged && acknowledgeMessages(this, 'Messages Acknowledged (Admin Times)');
    });
    if (isSaved) this.closeView();
  }

  cancelAdmin() {
    reportButton('Admin', 'Cancel Admin');
    this.closeView();
  }

  closeView() {
    const { requestedRoute } = this;
    this.requestedRoute = undefined;
    if (requestedRoute === undefined) application.VUVeruda.back();
    else application.VUVeruda.navigate(`#${requestedRoute}`, { trigger: true, replace: true });
  }

  isUnsaved() {
    return this.changesPending && !this.isDone;
  }

  onNavigate(fragment: string) {
    if (this.isUnsaved()) {
      this.requestedRoute = fragment;
      void this.promptDiscardChanges();
      return false;
    }
    application.VUVeruda.currentCallReport = undefined;
    return true;
  }

  async promptDiscardChanges() {
    const prompt = LocalizedStrings.MobileClient_Views.AdminView_DiscardChangesPrompt;
    if (!(await promptDiscardChanges('Admin', 'Cancel Discard', prompt))) return;
    this.model.changedAfterFetch = false;
    this.isDone = true;
    this.closeView();
  }
}
