import { sameKey } from '../../lib/address';
import { connection } from '../../lib/connection';
import { onceATurn } from '../../lib/once-a-turn';
import { AppModel } from '../../models/app';
import type { SJAModel } from '../../models/assignment';
import { JobInfoModel, type StoreInfoModel } from '../../models/information';
import type { TimeCollection } from '../../models/time-collection';
import { LocalizedStrings } from '../../nls/localized-strings';
import { disposeAddAssignmentData } from '../../services/abandoned-work';
import { reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { EventDispatcher } from '../../services/event-dispatcher';
import { FormatSystemDate, FormatSystemDateTime, format } from '../../services/format';
import { LatestRequest } from '../../services/latest-request';
import { MessageBox } from '../../services/message-box';
import { promptDiscardChanges } from '../common/leave-unsaved';
import { PageView } from '../common/page';
import { whileSaving } from '../common/while-saving';
import { WorkTimeView } from '../common/worktime';
import template from './add-assignment.tpl';
import {
  failure,
  fetchJob,
  fetchSummary,
  filterStores,
  type JobSummary,
  ownNumber,
  proposeBegin,
} from './add-assignment-requests';
import { createUnscheduledAssignments, scheduleAssignment, type WayOut } from './add-assignment-save';
import { DayScheduleView, NO_CHANGES } from './day-schedule';
import { PasteTDLinxIDsView } from './paste-tdlinxids';
import { SelectJobView } from './select-job';
import { SelectStoreView } from './select-store';

export { getLoadData } from './add-assignment-load';

interface AddAssignmentOptions {
  sjamodel: SJAModel;
  /** What the user does on the day with which the page opens. */
  scheduleCollection?: TimeCollection;
}

/** Plans one visit to a store with its day and time, or several visits that are scheduled later. */
export class AddassignmentView extends PageView {
  override headerConfig = {
    title: LocalizedStrings.MobileClient_Views.AddTaskMenu_AddAssignmentText,
    backBtn: true,
    mailBtn: false,
  };
  readonly sjamodel: SJAModel;
  selectedStores: readonly StoreInfoModel[] = [];
  /** The chosen job. */
  jobinfo?: JobInfoModel;
  /** Of the chosen job; until it is here nothing can be scheduled. */
  jobinfolite?: JobSummary;
  visitPerStore = 1;
  /** False: the work is done already, or starts now. */
  ScheduleFutureWork = true;
  isTimeShown = true;
  isModelDirty = false;
  /** A visit was sent without an answer; sent again, it might be planned twice. */
  isUnanswered = false;
  readonly worktimeView: WorkTimeView;
  readonly schedule = this.own(new DayScheduleView('', { ...NO_CHANGES, AllowSkipCancel: false }));
  /** As the user came from there: a login in between moves it to today. */
  readonly #calendarDate = AppModel.get('calendarDisplayDate');
  readonly #refreshSchedule = onceATurn(() => this.#showSchedule());
  readonly #jobChoice = this.own(new LatestRequest());
  readonly #check = this.own(new LatestRequest());

  constructor({ sjamodel, scheduleCollection }: AddAssignmentOptions) {
    super();
    this.sjamodel = sjamodel;
    this.worktimeView = this.own(new WorkTimeView({ model: sjamodel }));
    if (scheduleCollection?.length)
      this.schedule.list(scheduleCollection, sjamodel.get('BeginDate') as string, ownNumber());
    this.listenTo(sjamodel, 'change:BeginDate', () => this.onChange(!sjamodel.get('BeginDate')));
    this.listenTo(EventDispatcher, 'timeUpdated', () => this.onChange(true));
  }

  render() {
    this.schedule.render();
    this.workTimeVisibility();
  }

  update() {
    const disabled = !this.selectedStores.length || !this.jobinfolite;
    this.worktimeView.render({ showEndTime: false, showDuration: true, disabled });
    this.draw(template(this));
  }

  /** Several visits get their days and times later. */
  get hasSeveralVisits() {
    return this.visitPerStore > 1 || this.selectedStores.length > 1;
  }

  /** Nothing else can be chosen meanwhile. */
  override get isBusy() {
    return super.isBusy || this.#jobChoice.isRunning;
  }

  get isComplete() {
    const isJobKnown = this.jobinfolite || (this.jobinfo && !this.#check.isRunning);
    return this.selectedStores.length > 0 && Boolean(isJobKnown);
  }

  get storeNos() {
    return this.selectedStores.map(store => store.get('PK'));
  }

  /** A time that the user has taken away is not proposed again by the next check. */
  onChange(keepsTimes: boolean) {
    this.isModelDirty = true;
    if (keepsTimes) this.sjamodel.changedAfterFetch = true;
    if (!this.sjamodel.get('BeginDate')) this.schedule.clear();
    else if (connection.isOnline()) void this.#refreshSchedule();
  }

  #showSchedule() {
    const day = this.sjamodel.get('BeginDate');
    if (!day || !this.el.isConnected) return;
    void this.schedule.fetch({
      begindatetime: FormatSystemDate(day),
      employeeno: ownNumber(),
      ...failure('onChange', 'An error occurred while selecting/changing Job and Store.'),
    });
  }

  /** Runs after every choice: one visit needs a day and a time, for which the web service has a proposal. */
  workTimeVisibility() {
    this.#check.remove();
    this.isTimeShown = !this.hasSeveralVisits;
    if (!this.selectedStores.length || !this.jobinfo) this.sjamodel.set('BeginTime', '');
    else if (!this.hasSeveralVisits) void this.checkStoreandJobSelected(this.jobinfo.get('PK'));
    this.update();
  }

  async checkStoreandJobSelected(jobNo: number) {
    const summary = await fetchSummary(this.#check, jobNo);
    if (!summary) return this.update();
    this.jobinfolite = summary;
    const { changedAfterFetch } = this.sjamodel;
    this.sjamodel.changedAfterFetch = false;
    this.update();
    if (!changedAfterFetch) await this.GetBeginDateTimeByJob(jobNo);
  }

  async GetBeginDateTimeByJob(jobNo: number) {
    const { BeginDate, BeginTime } = this.sjamodel.attributes;
    const reply = await proposeBegin(this.#check, jobNo, this.#calendarDate);
    const now = this.sjamodel.attributes;
    if (!reply || now.BeginDate !== BeginDate || now.BeginTime !== BeginTime) return; // the user has chosen meanwhile
    const begin = reply.ReturnValue ? FormatSystemDateTime(reply.ReturnValue) : '';
    this.sjamodel.set({ BeginDate: begin, BeginTime: begin });
  }

  async btnSelectJob_clicked() {
    reportButton('AddAssignment', 'Select Job');
    const { sjamodel, storeNos: selectedStoreNos, jobinfo } = this;
    const picker = new SelectJobView({ sjamodel, selectedStoreNos, selectedJobNo: jobinfo?.get('PK') });
    this.listenTo(picker, 'btnClear_clicked', this.btnClearSelectedJob);
    picker.show();
    if ((await picker.finished) === 'btnselectFilter_clicked') await this.btnSelectedJob(picker.jobno);
  }

  /** The former job stays until the new one is here, and for good if it never comes. */
  async btnSelectedJob(jobno?: number | null) {
    this.isModelDirty = true;
    if (!jobno) return this.btnClearSelectedStore();
    const job = new JobInfoModel({ PK: jobno });
    const answer = fetchJob(this.#jobChoice, job);
    this.update();
    if (!(await answer)) return this.update();
    this.#setJob(job);
    if (!job.get('AddCompletedWorkAllowed')) this.ScheduleFutureWork = true;
    await this.filterStoresByJob(jobno);
  }

  #setJob(job?: JobInfoModel) {
    this.jobinfo = job;
    this.jobinfolite = undefined;
    this.sjamodel.set({ JobInfo: job ?? (null as never), Duration: job?.get('Duration') ?? 0, BeginTime: '' });
  }

  /** Takes out the stores where the job is not done. */
  async filterStoresByJob(jobNo: number) {
    const { storeNos } = this;
    if (!storeNos.length) return this.workTimeVisibility();
    const answer = filterStores(this.#jobChoice, jobNo, storeNos);
    this.update();
    const eligible = await answer;
    if (!this.el.isConnected) return;
    if (!eligible) return this.workTimeVisibility();
    const kept = this.selectedStores.filter(({ id }) => eligible.some(storeNo => sameKey(storeNo, id)));
    this.btnSelectedStore(kept);
    const removed = storeNos.length - kept.length;
    if (removed === 0) return;
    const texts = LocalizedStrings.MobileClient_Views;
    await MessageBox.tell(
      texts.AddassignmentView_SelectJob,
      format(texts.AddAssignmentView_RemoveStores_MsgText, removed),
    );
  }

  btnSelectStore_clicked() {
    return this.#pickStores('Select Stores', SelectStoreView);
  }

  btnPasteTDLinxIDs_clicked() {
    return this.#pickStores('Paste TDLinxIDs', PasteTDLinxIDsView);
  }

  async #pickStores(button: string, Picker: typeof SelectStoreView | typeof PasteTDLinxIDsView) {
    reportButton('AddAssignment', button);
    const { selectedStores, jobinfo } = this;
    const picker = new Picker({ selectedStores, selectedJobNo: jobinfo?.get('PK') });
    this.listenTo(picker, 'btnClear_clicked', this.btnClearSelectedStore);
    picker.show();
    const added = (await picker.finished) as StoreInfoModel[] | undefined;
    if (added) this.btnSelectedStore([...this.selectedStores, ...added]);
  }

  btnSelectedStore(stores: readonly StoreInfoModel[]) {
    this.isModelDirty = true;
    this.selectedStores = stores;
    if (stores.length === 1) this.sjamodel.set('StoreInfo', stores[0]);
    this.workTimeVisibility();
  }

  clearButton(store: StoreInfoModel) {
    this.btnSelectedStore(this.selectedStores.filter(other => other !== store));
  }

  /** The job picker lists all jobs again. */
  btnClearSelectedJob() {
    reportButton('AddAssignment', 'Clear Selected Job');
    this.selectedStores = [];
    this.sjamodel.set('StoreInfo', null as never);
    this.workTimeVisibility();
  }

  /** A store picker finds stores for all jobs again. */
  btnClearSelectedStore() {
    reportButton('AddAssignment', 'Clear Selected Store');
    this.#setJob();
    this.ScheduleFutureWork = true;
    this.workTimeVisibility();
  }

  displayScheduleFutureWork() {
    this.#chooseTab(true);
  }

  displayRecordCompletedWork() {
    this.#chooseTab(false);
  }

  #chooseTab(isFuture: boolean) {
    this.ScheduleFutureWork = isFuture;
    this.isTimeShown = isFuture;
    this.update();
  }

  visitPerStoreChanged(event: Event) {
    this.visitPerStore = Number((event.target as HTMLSelectElement).value);
    this.workTimeVisibility();
  }

  /** After a failed check it is made again; the user first sees what it proposes. */
  async scheduleAssignment() {
    if (!this.jobinfolite) return this.workTimeVisibility();
    return this.#save(scheduleAssignment);
  }

  createUnscheduledAssignments() {
    return this.#save(createUnscheduledAssignments);
  }

  async #save(save: (page: this) => Promise<WayOut | undefined>) {
    if (this.isBusy) return;
    let leave: WayOut | undefined;
    const isDone = await whileSaving(this, async () => {
      leave = await save(this);
      return leave !== undefined;
    });
    this.isModelDirty &&= !this.isDone;
    if (isDone) leave?.();
  }

  isUnsaved() {
    const isChosen = this.selectedStores.length > 0 || this.jobinfo || this.#jobChoice.isRunning;
    return Boolean(this.isModelDirty && isChosen);
  }

  onNavigate() {
    if (this.isUnsaved()) {
      void this.#askToLeave();
      return false;
    }
    void disposeAddAssignmentData();
    return true;
  }

  async #askToLeave() {
    if (!(await promptDiscardChanges('AddAssignment'))) return;
    this.isModelDirty = false;
    reportButton('AddAssigment', 'Cancel Add Assigment');
    application.VUVeruda.goOn();
  }

  addAssigmentCancel_clicked() {
    reportButton('AddAssigment', 'Cancel Add Assigment');
    application.VUVeruda.back();
  }
}
