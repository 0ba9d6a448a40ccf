import { path } from '../../lib/address';
import { DataRecord, type SetOptions } from '../../lib/record';
import type { SJAModel } from '../../models/assignment';
import type { CallReportModel } from '../../models/callreport';
import { LocalizedStrings } from '../../nls/localized-strings';
import { EventDispatcher } from '../../services/event-dispatcher';
import { pages } from '../../services/screen';
import { PageView } from '../common/page';
import { summaryCard } from '../common/tcc';
import { checkForSKU } from './assembly';
import template from './callreport.tpl';
import './callreport.css';
import { WorkTimeNewView } from '../worktime/work-time';
import { AdminTimeTableView } from './admin-time-table';
import { isProjected } from './control-states';
import { displayEvidenceCount } from './evidence-count';
import { onBack } from './guard';
import { onPageLoad, resumeSave } from './notices';
import { openAssignment } from './open-assignment';
import { setEditWorkTimeMode, setStartStopWorkTimeMode, startStopAllowed } from './work-time-modes';

export { getLoadData, getViewData } from './loading';

export interface CallReportViewOptions {
  model: CallReportModel;
  /** Key of the assignment that is shown. */
  selectedSJA: string;
  showValidationMessages?: boolean;
  showPunchesDialog?: boolean;
}

/** What the page itself notes on records, which is no edit by the user. */
const BOOKKEEPING = [
  'WorkBeginTimePunch',
  'WorkEndTimePunch',
  'FromEditmode',
  'BreakBeginTimePunch',
  'BreakEndTimePunch',
  'AssemblyItemRequests',
];

/** One assignment as the employee works it: its time, its questions and evidence, and the save that ends the visit. */
export class CallReportView extends PageView {
  override headerConfig = {
    title: LocalizedStrings.MobileClient_Literals.CallReport,
    backBtn: true,
    mailBtn: false,
  };
  readonly model: CallReportModel;
  readonly selectedSJA: string;
  readonly sja: SJAModel;
  /** The page's own fragment, which those below it continue. */
  readonly address: string;
  readonly isAssembly: boolean;
  /** The assembly items have come to their last step. */
  readonly hasKeyRec: boolean;
  readonly isSJAEditable: boolean;
  readonly lastAllowedStartStopBeginDateTime?: string | null;
  readonly punchRestoreAttempted?: boolean;
  poidsDoNotLineUp = false;

  showValidationMessagesOnPageLoad = false;
  showPunchesDialogOnPageLoad = false;
  /** The store manager signs as soon as the answers are saved. */
  showSignatureMessageBox = false;
  /** The reminder was given at an earlier save. */
  supressSignatureMessage = false;
  /** Evidence that waits on the device. */
  storedEvidenceCount = 0;

  /** The assignment as it was loaded, and the one under audit. */
  readonly tcc;
  readonly tccAudit;
  readonly startstopView: WorkTimeNewView;
  readonly adminTimeView: AdminTimeTableView;

  constructor(options: CallReportViewOptions) {
    super();
    const { model, selectedSJA } = options;
    this.model = model;
    this.selectedSJA = selectedSJA;
    this.sja = openAssignment(model, selectedSJA);
    this.address = path`callreport/${model.id}/${selectedSJA}`;
    this.lastAllowedStartStopBeginDateTime = model.lastAllowedStartStopBeginDateTime;
    this.punchRestoreAttempted = model.punchRestoreAttempted;
    this.isAssembly = model.get('JobInfo')?.SystemActivityID === 'Assembly';
    this.hasKeyRec = this.isAssembly && Boolean(model.get('AssemblyItems')?.at(-1)?.get('KeyRec'));
    this.isSJAEditable = this.sja.isBeforeEarliestCompletionDate();
    this.poidsDoNotLineUp = checkForSKU(this);

    this.showValidationMessagesOnPageLoad = Boolean(
      options.showValidationMessages && this.sja.get('ValidationMessages')?.length,
    );
    this.showPunchesDialogOnPageLoad = !this.showValidationMessagesOnPageLoad && Boolean(options.showPunchesDialog);

    const audited = model.get('AuditedAssignment');
    this.tcc = summaryCard(model.get('OriginalSJA'));
    this.tccAudit = audited && summaryCard(audited, { DisplayEmployeeName: true });
    this.startstopView = this.own(this.#createWorkTime());
    this.adminTimeView = this.own(new AdminTimeTableView({ collection: this.sja.get('AdminTimes'), readOnly: true }));
    this.#listen();
    void displayEvidenceCount(this);
  }

  #createWorkTime() {
    const { model, sja } = this;
    const isReadOnly = isProjected(this) || sja.get('Locked') || sja.get('IsHourglass') || sja.get('IsBlue');
    const isAllowed = startStopAllowed(this);
    return new WorkTimeNewView({
      mode: model.startStopMode,
      model: sja,
      CallReport: model,
      StoreInfo: model.get('StoreInfo'),
      StartStopAllowed: isAllowed,
      LastAllowedStartStopBeginDateTime: this.lastAllowedStartStopBeginDateTime,
      PunchRestoreAttempted: this.punchRestoreAttempted,
      breatTimesDisabled: Boolean(isReadOnly || sja.get('Status') === 'Skip Approved') && !isAllowed,
    });
  }

  #listen() {
    const { model, sja } = this;
    this.listenTo(model, 'change', this.onChange);
    this.listenTo(sja, 'change', this.onChange);
    for (const list of [sja.get('BreakTimes'), sja.get('AdminTimes')]) {
      if (!list) continue;
      this.listenTo(list, 'change', this.onChange);
      this.listenTo(list, 'add remove', this.edited);
    }
    this.listenTo(sja.get('CardActivation'), 'change:RampCardStatus', this.update);
    this.listenTo(this.startstopView, 'workToggled', this.update);
    this.listenTo(
      EventDispatcher,
      'photo_captured',
      (photo, _button, options) => void resumeSave(this, photo, options),
    );
    pages.once('shown', () => void onPageLoad(this), this);
    this.el.addEventListener('click', event => this.#hearBack(event));
  }

  /** Some changes are told without their record: those come from below, and are told there. */
  onChange(record?: unknown, options?: SetOptions) {
    if (!(record instanceof DataRecord) || options?.received) return;
    if (!record.lastChanged.some(name => BOOKKEEPING.includes(name))) this.edited();
  }

  edited() {
    this.model.changedAfterFetch = true;
    this.update();
  }

  get isRestrictWorkStart() {
    return this.sja.isRestrictWorkStart(this.model.get('OriginalSJA'));
  }

  get isAssemblyReadonly() {
    return this.isAssembly && (this.poidsDoNotLineUp || this.model.get('Assignments').length > 1);
  }

  /** The answers can be saved without ending the visit. */
  get SaveOnlyAnswersAllowed() {
    return this.model.maySaveAnswersAlone(this.sja);
  }

  render() {
    this.adminTimeView.render();
    if (this.model.startStopMode === 'edit') setEditWorkTimeMode(this);
    else setStartStopWorkTimeMode(this);
    this.trigger('ListenToModel');
  }

  /** Draws the page's own controls; the blocks that it holds draw themselves. */
  update() {
    this.draw(template(this));
  }

  onNavigate() {
    this.startstopView.stopPendingLocationRetry();
    return true;
  }

  #hearBack(event: MouseEvent) {
    if (!(event.target as Element).closest('.back')) return;
    event.preventDefault();
    onBack(this);
  }
}
