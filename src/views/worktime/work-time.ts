import dayjs, { type Dayjs } from 'dayjs';
import { clock } from '../../lib/clock';
import { View } from '../../lib/view';
import type { SJAModel } from '../../models/assignment';
import type { CallReportModel, CallReportState } from '../../models/callreport';
import { UserModel } from '../../models/user';
import { reportButton } from '../../services/app-action-log';
import { FormatOffsetDateTime } from '../../services/format';
import { pickTime } from '../common/time-field';
import { BreakTimeView } from './break-times';
import { finishedBreaks, runningBreak, type Span, timeInterval, workBegin, workSeconds } from './durations';
import { checkInstoreMinPercent } from './in-store-minimum';
import { planPeriodicPunch, startPeriodicPunches } from './periodic-punches';
import { createNewPunch, displayLocationAlerts, type StoreLocation } from './punch-recording';
import { getPunches, punchTime } from './punch-replay';
import { offerPunchRestore } from './punch-restore';
import { endBreak, type Grid, start, stop } from './punched-work';
import template from './work-time.tpl';
import './work-time.css';

export interface WorkTimeOptions {
  mode?: CallReportState['startStopMode'];
  /** The assignment that is worked. */
  model: SJAModel;
  CallReport: CallReportModel;
  StoreInfo?: StoreLocation;
  StartStopAllowed: boolean;
  /** No punch before it is taken over by a restore. */
  LastAllowedStartStopBeginDateTime?: string | null;
  PunchRestoreAttempted?: boolean;
  breatTimesDisabled?: boolean;
}

type WorkTime = 'BeginDate' | 'BeginTime' | 'EndTime';

const CLOCK_MS = 350;
const NO_PINS = { WorkBeginTimePushPin: '', WorkEndTimePushPin: '' };

const report = (action: string, detail?: string) => reportButton('StartStopWorkTime', action, detail);

/** Shows and records the work time of one assignment; raises "workToggled" after Start Work and Stop Work. */
export class WorkTimeNewView extends View {
  /** Both may be changed by the page, and count from the next `render`. */
  mode: WorkTimeOptions['mode'];
  StartStopAllowed: boolean;
  readonly model: SJAModel;
  readonly CallReport: CallReportModel;
  readonly StoreInfo?: StoreLocation;
  readonly breatTimesDisabled: boolean;
  readonly entryDateTime: string | null;
  readonly breakTimes: BreakTimeView;
  pins = NO_PINS;
  /** The page was left, so nobody is asked about locations any more. */
  stopLocationRetry = false;

  constructor(private readonly options: WorkTimeOptions) {
    super();
    const { mode, model, CallReport, StoreInfo, StartStopAllowed, breatTimesDisabled = false } = options;
    this.el.className = 'newWorkTime';
    this.mode = mode;
    this.model = model;
    this.CallReport = CallReport;
    this.StoreInfo = StoreInfo;
    this.StartStopAllowed = StartStopAllowed;
    this.breatTimesDisabled = breatTimesDisabled;
    this.entryDateTime = model.get('CompletedDateTime');
    this.breakTimes = this.own(new BreakTimeView(this));

    this.listenTo(UserModel, 'change:Employee', () => this.render());
    this.listenTo(model, 'change:BeginDate change:BeginTime', this.#beginChanged);
    this.listenTo(model, 'change:EndTime', this.#followRecord);
    this.listenTo(model, 'change', this.#refresh);
    const timer = clock.setInterval(() => this.currentlyWorking() && this.#refresh(), CLOCK_MS);
    this.own({ remove: () => clock.clear(timer) });
    startPeriodicPunches(this, now => createNewPunch(this, 'Periodic', now));
  }

  /** Also matches the punches to the times again; right after a start its punch is still on its way. */
  render(preventPushPinRefresh = false) {
    const isMatched = this.mode !== 'edit' && (!preventPushPinRefresh || this.model.get('WorkBeginTimePunch'));
    this.pins = isMatched ? this.model.preparePushPinIcons() : NO_PINS;
    this.#refresh();
  }

  #refresh() {
    this.breakTimes.render();
    this.draw(template(this));
  }

  currentlyWorking() {
    return this.CallReport.currentStartTime !== null;
  }

  get isOnBreak() {
    return this.currentlyWorking() && Boolean(runningBreak(this.model));
  }

  get workSeconds() {
    return workSeconds(this.model, this.CallReport.currentStartTime, clock.now());
  }

  get grid(): Grid {
    return { interval: timeInterval(), otherEnd: this.options.LastAllowedStartStopBeginDateTime };
  }

  setStartTime(time: Dayjs | null) {
    this.CallReport.currentStartTime = time;
    this.CallReport.trigger('statechange'); // so that the work goes on after the application was killed
  }

  startWork() {
    report('Start Work');
    if (!this.StartStopAllowed) return;
    const now = clock.now();
    planPeriodicPunch(this.model, now);
    this.setStartTime(dayjs(now));
    void createNewPunch(this, 'Start', now, 'Start Work Punch');
    if (!this.model.get('BeginDate')) {
      const breaks = this.model.get('BreakTimes');
      breaks.remove(breaks.models.filter(each => Number(each.id) < 0)); // made in hours that have been cleared since
      this.#setBegin(start(dayjs(now), this.grid));
    }
    this.render(true);
    this.el.querySelector<HTMLElement>('.stop')?.focus({ preventScroll: true }); // it replaces the button just tapped
    this.model.get('CardActivation').checkAndActivateRampCard();
    this.trigger('workToggled');
  }

  /** A break that was punched lies inside the work, also when the begin was rounded up past it; gives the break's begin. */
  coverBreak(taken: Span) {
    const recorded = workBegin(this.model);
    const { work, begin } = endBreak(taken, recorded, this.grid);
    if (work !== recorded) this.#setBegin(work);
    return begin;
  }

  #setBegin(time?: Dayjs) {
    const begin = FormatOffsetDateTime(time);
    this.model.set({ BeginDate: begin, BeginTime: begin });
  }

  async stopWork() {
    report('Stop Work');
    const now = clock.now();
    const { currentStartTime } = this.CallReport;
    if (currentStartTime && (await checkInstoreMinPercent(this.model, currentStartTime, now)))
      this.#stopWorkProcess(now);
  }

  #stopWorkProcess(now: Date) {
    void createNewPunch(this, 'Stop', now, 'Stop Work Punch');
    const recorded = workBegin(this.model);
    const breakEnd = recorded && finishedBreaks(this.model, recorded).at(-1)?.end;
    const running = { begin: recorded, started: this.CallReport.currentStartTime, breakEnd };
    const { begin, end } = stop(dayjs(now), running, this.grid);
    if (begin !== recorded) this.#setBegin(begin);
    this.model.set('EndTime', FormatOffsetDateTime(end));
    this.setStartTime(null);
    this.render();
    this.trigger('workToggled');
  }

  #beginChanged() {
    if (this.mode !== 'edit') return this.#followRecord();
    const begin = workBegin(this.model);
    if (this.currentlyWorking() && begin) this.setStartTime(begin);
  }

  /** Work that has a begin but no end is running, unless someone is still typing its times. */
  #followRecord() {
    if (this.mode === 'edit' || this.currentlyWorking() || this.model.get('EndTime')) return;
    const begin = workBegin(this.model);
    if (begin) this.setStartTime(begin);
  }

  async pick(name: WorkTime) {
    report(name === 'BeginDate' ? 'Select Work Date' : 'Select Work Time');
    if (await pickTime(this.model, name)) report('Input Changed');
  }

  /** A day or a begin that is running cannot be emptied, once breaks stand on it. */
  mayClear(name: WorkTime) {
    if (this.breatTimesDisabled) return false;
    return !this.currentlyWorking() || (name === 'BeginTime' && !this.model.get('BreakTimes').length);
  }

  /** Without its end, work goes on. */
  clear(name: WorkTime) {
    report('Clear Button');
    report('Input Changed');
    this.model.set(name, '');
    const begin = workBegin(this.model);
    if (this.currentlyWorking() || this.model.get('EndTime') || !begin || !this.StartStopAllowed) return;
    if (!this.model.nextPeriodicPunchTime) {
      const last = getPunches(this.model, []).findLast(punch => punch.get('Type') === 'Periodic');
      planPeriodicPunch(this.model, last ? punchTime(last) : begin);
    }
    const now = dayjs(clock.now());
    this.setStartTime(begin.isAfter(now) ? now : begin); // it may have been rounded up
    this.render();
  }

  explainPin(name: 'WorkBeginTime' | 'WorkEndTime') {
    const punch = this.model.get(`${name}Punch`);
    report(`${name} PushPin`, `TimeNo=${punch?.get('TimeNo') ?? this.model.id}.`);
    void displayLocationAlerts(this, punch);
  }

  /** Offers to take over the work time of earlier punches; done once the user has answered. */
  async attemptPunchRestore() {
    const { PunchRestoreAttempted, LastAllowedStartStopBeginDateTime } = this.options;
    if (PunchRestoreAttempted || !this.StartStopAllowed) return;
    await offerPunchRestore(this, LastAllowedStartStopBeginDateTime);
  }

  stopPendingLocationRetry() {
    this.stopLocationRetry = true;
  }

  /** Whoever gives the visit up leaves without the page's own guard. */
  override remove() {
    this.stopPendingLocationRetry();
    super.remove();
  }
}
