/*
 * Lets an employee start and stop work on an assignment and keeps the result as a begin, an end
 * and the breaks between. While work runs, only currentStartTime on the model tells so; at the
 * stop #record rounds the period and adds it, and the list of periods is worked out from those
 * values at each draw. Each start and stop also records a punch, and from these punches the work
 * can be rebuilt once if the employee agrees.
 */
import dayjs, { type ConfigType, type Dayjs } from 'dayjs';
import { clock } from '../../lib/clock';
import { View } from '../../lib/view';
import type { SJAModel } from '../../models/assignment';
import { BreakTimeModel, shortestBreakMinutes } from '../../models/break-time';
import { UserModel } from '../../models/user';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { FormatOffsetDateTime } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { pages } from '../../services/screen';
import {
  finishedBreaks,
  placeAfter,
  roundToInterval,
  timeInterval,
  workBegin,
  workSeconds,
} from '../worktime/durations';
import { planPeriodicPunch, startPeriodicPunches } from '../worktime/periodic-punches';
import type { StoreLocation } from '../worktime/punch-recording';
import { punchesAreEligibleForRestore, punchTime } from '../worktime/punch-replay';
import { punchWithAlert } from './punch-with-alert';
import template from './startstopworktime-old.tpl';
import '../worktime/work-time.css';

interface StartStopOptions {
  model: SJAModel;
  StartStopAllowed: boolean;
  StoreInfo?: StoreLocation;
  LastAllowedStartStopBeginDateTime?: string | null;
  SuppressPunchRestore?: boolean;
}

export interface WorkPeriod {
  start: Dayjs;
  /** None while it is running. */
  stop?: Dayjs;
}

/**
 * Close to three draws a second, so that the running timer does not skip a second.
 */
const CLOCK_MS = 350;

/**
 * Drops the seconds, then rounds to the interval: with 15 minutes, 08:02:10 becomes 08:00 and
 * 10:29 becomes 10:30.
 */
const onGrid = (time: ConfigType) => roundToInterval(dayjs(time).startOf('minute'), timeInterval());

/** The earlier block of work times: periods of work, without meal breaks. Raises "workToggled" as work starts or stops. */
export class StartStopWorkTimeView extends View {
  readonly model: SJAModel;
  readonly StartStopAllowed: boolean;
  readonly StoreInfo?: StoreLocation;
  /**
   * Switched on by the first request for a position; a new view starts afresh and asks with high
   * accuracy again.
   */
  hasLocated = false;

  constructor(options: StartStopOptions) {
    super();
    const { model, StartStopAllowed, StoreInfo } = options;
    this.el.className = 'newWorkTime';
    this.model = model;
    this.StartStopAllowed = StartStopAllowed;
    this.StoreInfo = StoreInfo;
    this.listenTo(UserModel, 'change:Employee', this.render);
    // Draws only while work is running; a stopped block does not change with the time.
    const timer = clock.setInterval(() => this.currentlyWorking() && this.render(), CLOCK_MS);
    this.own({ remove: () => clock.clear(timer) });
    startPeriodicPunches(this, now => punchWithAlert(this, 'Periodic', now));
    // Waits for the page to be shown before asking. The view is given as context, so that remove
    // can take back this listener alone.
    if (this.#isRestoreDue(options)) pages.once('shown', () => void this.#offerRestore(), this);
    // Must follow #isRestoreDue, which reads it. Set even if nothing was due, so no later view on
    // this model offers the restore.
    model.punchRestoreAttempted = true;
  }

  render() {
    this.draw(template(this));
  }

  /**
   * A view that goes before its page was shown must not ask about a restore any more.
   */
  override remove() {
    pages.off('shown', undefined, this);
    super.remove();
  }

  currentlyWorking() {
    return Boolean(this.model.currentStartTime);
  }

  get workSeconds() {
    return workSeconds(this.model, this.model.currentStartTime ?? null, clock.now());
  }

  /** What is recorded, parted by its breaks, and what is running. */
  get periods(): WorkPeriod[] {
    const { model } = this;
    const periods: WorkPeriod[] = [];
    const begin = workBegin(model);
    const end = model.get('EndTime');
    if (begin && end) {
      let start = begin;
      // Each finished break closes one period and opens the next: 08:00 to 11:30 with a break from
      // 10:00 to 10:30 gives 08:00 to 10:00 and 10:30 to 11:30.
      for (const pause of finishedBreaks(model, begin)) {
        periods.push({ start, stop: pause.begin });
        start = pause.end;
      }
      periods.push({ start, stop: placeAfter(begin, end) });
    }
    return model.currentStartTime ? [...periods, { start: model.currentStartTime }] : periods;
  }

  startWork() {
    reportButton('StartStopWorkTime', 'Start Work');
    if (!this.StartStopAllowed) return;
    const now = clock.now();
    planPeriodicPunch(this.model, now);
    // Kept to the second for the timer; rounding waits until #record.
    this.model.currentStartTime = dayjs(now);
    // Not awaited, so the view turns to working at once while the position is still being sought.
    void punchWithAlert(this, 'Start', now);
    this.render();
    this.trigger('workToggled');
  }

  stopWork() {
    reportButton('StartStopWorkTime', 'Stop Work');
    const { currentStartTime } = this.model;
    // Without a running start there is no period to record, and no punch is made.
    if (!currentStartTime) return;
    const now = clock.now();
    void punchWithAlert(this, 'Stop', now);
    this.#record(currentStartTime, now);
    this.model.currentStartTime = null;
    this.render();
    this.trigger('workToggled');
  }

  /** Adds a period of work; the time since the last one becomes a break, unless it is too short for that. */
  #record(from: ConfigType, to: ConfigType) {
    const { model } = this;
    const begin = FormatOffsetDateTime(onGrid(from));
    const { BeginDate, BeginTime, EndTime } = model.attributes;
    // The break starts at the old EndTime, so it has to be added before EndTime moves on below.
    // BeginTime is written for the first period only.
    if (BeginDate && BeginTime && EndTime) this.#addBreak(EndTime, begin);
    else model.set({ BeginDate: begin, BeginTime: begin });
    model.set('EndTime', FormatOffsetDateTime(onGrid(to)));
  }

  #addBreak(BeginTime: string, EndTime: string) {
    const breaks = this.model.get('BreakTimes');
    const minutes = dayjs(EndTime).diff(BeginTime, 'minute');
    const isKnown = breaks.models.some(each => each.get('BeginTime') === BeginTime && each.get('EndTime') === EndTime);
    // With a minimum of 15 minutes, a gap from 10:00 to 10:30 becomes a break. A gap of 10 minutes
    // does not and so counts as work; an overlap or a break already listed adds nothing.
    if (minutes <= 0 || minutes < shortestBreakMinutes() || isKnown) return;
    breaks.add(new BreakTimeModel({ PK: breaks.newKey(), BeginTime, EndTime }));
  }

  /** Starts and stops in their order; what they were made for does not matter here. */
  get #punches() {
    // filter and map build new arrays, so sorting leaves the order of the model's collection
    // alone.
    return this.model
      .get('Punches')
      .models.filter(punch => punch.get('Type') !== 'Periodic')
      .map(punch => ({ type: punch.get('Type'), time: punchTime(punch), punch }))
      .sort((a, b) => a.time.diff(b.time));
  }

  #isRestoreDue({ SuppressPunchRestore, LastAllowedStartStopBeginDateTime }: StartStopOptions) {
    const { model } = this;
    if (SuppressPunchRestore || model.punchRestoreAttempted || !this.StartStopAllowed) return false;
    // Cause is cleared on clones, as the check must not alter the recorded punches.
    const punches = this.#punches.map(({ punch }) => punch.clone().set('Cause', null));
    return punchesAreEligibleForRestore(model, punches, clock.now(), LastAllowedStartStopBeginDateTime);
  }

  async #offerRestore() {
    const texts = LocalizedStrings.MobileClient_Views;
    const { StartStopWorkTimeView_RestorePunchesPromptHeader: header } = texts;
    const text = texts.StartStopWorkTimeView_RestorePunchesPrompt;
    if (await MessageBox.confirm(header, text, { UseYesNoLabels: true })) this.#restore();
  }

  #restore() {
    const { model } = this;
    // Old times and breaks must go first; otherwise #record would take the first restored period
    // for a later one and add to what is there.
    model.set({ BeginDate: '', BeginTime: '', EndTime: '' });
    model.get('BreakTimes').reset();
    let started: Dayjs | null = null;
    // A Stop without a Start before it is passed over, and of two Starts in a row the later
    // counts. Start 08:00, Stop 10:00 and Start 11:00:20 record one period and leave 11:00:20
    // running.
    for (const { type, time } of this.#punches) {
      if (type === 'Stop' && started) this.#record(started, time);
      started = type === 'Start' ? time : null;
    }
    model.currentStartTime = started;
    // Raised by hand once the running start is set too, so listeners find the recorded and the
    // running work together.
    model.trigger('change', model);
    this.render();
  }
}
