import type { ConfigType } from 'dayjs';
import { clock } from '../lib/clock';
import { type Json, toPlain } from '../lib/plain';
import { DataRecord } from '../lib/record';
import { LocalizedStrings, textOf } from '../nls/localized-strings';
import {
  durationToHourMinutes,
  FormatDate,
  FormatSystemDate,
  FormatTime,
  readDay,
  readTimeOfDay,
} from '../services/format';
import { AppModel } from './app';
import type { BreakTime, BreakTimeCollection } from './break-time';
import {
  alignOffsets,
  endAfter,
  isOffGrid,
  MINUTES_PER_DAY,
  minutesOfDay,
  placeTime,
  tellHere,
  toText,
} from './clock-time';
import { checkTimes } from './time-checks';
import type { ValidationMessage } from './validation-message';

export type TimeType = 'Assignment' | 'Travel' | 'Time' | 'TimeOff' | 'Unavailability';

/** What the user may do with a record, as the web service decides. */
type ActionFlags = Record<
  | 'AllowEdit'
  | 'AllowAcceptDecline'
  | 'AllowPrint'
  | 'AllowReschedule'
  | 'AllowSkipCancel'
  | 'AllowSkipRequest'
  | 'AllowSkipApprove'
  | 'AllowSkipDeny'
  | 'AllowReset'
  | 'AllowReassign'
  | 'AllowAudit'
  | 'AllowDelete'
  | 'AllowMoreInfo'
  | 'AllowTravelWithAssignment'
  | 'AllowApprove'
  | 'AllowUnApprove'
  | 'AllowApproveMileage'
  | 'AllowUnApproveMileage',
  boolean
>;

export type AssignmentStatus =
  'Scheduled' | 'Projected' | 'Completed' | 'Skip Requested' | 'Skip Denied' | 'Skip Approved';

/** What lists read of any time record, though only assignments have it. */
interface AssignmentFields {
  Status: AssignmentStatus;
  Overdue: boolean;
  /** "Offer Outstanding" while it is offered to the employee. */
  ProvisionalStatus: string | null;
  StoreNo: number;
  StoreLongName: string;
  /** The window in which the work may be scheduled. */
  EarliestBeginDate: string;
  EarliestBeginTime: string;
  LatestEndDate: string;
  LatestEndTime: string;
}

export interface TimeRecord extends ActionFlags, AssignmentFields {
  PK: number;
  Type: TimeType;
  /** Only its day counts; "" while there is none. */
  BeginDate: string | null;
  /** Only the time of day counts; an end before the begin lies on the next day. */
  BeginTime: string | null;
  EndTime: string | null;
  EndDate: string;
  /** The web service's minutes, good while a time is missing. */
  Duration: number;
  /** The web service's minutes of breaks, good while there are no break entries. */
  BreakDuration: number;
  BreakTimes: BreakTimeCollection;
  Activity: string;
  /** The employee drove; only travel tells it. */
  Drove: boolean;
  Description: string;
  DisplayPay: string;
  DisplayPayrollDate: string;
  DisplayDate: string;
  DisplayTime: string;
  DisplayDuration: string;
  BitmapName: string;
  BitmapPriorityLevel: number;
  EmployeeNo: number | null;
  /** The assignment that an admin time or a travel belongs to. */
  ParentTimeNo: number | null;
  TeamNo: number | null;
  Distance: number | null;
  IgnoreWarnings: boolean;
  DeleteMe: boolean;
}

const UNSCHEDULED_STATES: (AssignmentStatus | undefined)[] = ['Projected', 'Skip Requested', 'Skip Denied'];

/** A record, or the data for one. */
interface TimeAttributes {
  attributes: Partial<TimeRecord>;
}

/** Minutes as the clock shows them, so that a full meal break counts in full; one without both times has not lasted yet. */
export function minutesOfBreak({ BeginTime, EndTime }: Partial<BreakTime>) {
  if (!BeginTime || !EndTime) return 0;
  const begin = minutesOfDay(BeginTime);
  return endAfter(begin, minutesOfDay(EndTime)) - begin;
}

/** More than a day in words, since only stored durations are that long. */
function daysText(minutes: number) {
  const texts = LocalizedStrings.Strings_Time;
  const days = minutes / MINUTES_PER_DAY;
  const withDays = (text: string) => text.replace('0', String(Math.trunc(days)));
  if (days === 1) return texts.Time_Activity_StringFormatTo_SingleDay_Text;
  if (Number.isInteger(days)) return withDays(texts.Time_Activity_StringFormatTo_MultipleDays_Text);
  if (days > 2) return withDays(texts.Time_Activity_StringFormatTo_MultipleDaysPlus_Text);
  return texts.Time_Activity_StringFormatTo_SingleDayPlus_Text;
}

/** A record of the employee's calendar: work, travel, admin time or time off. */
export class timeBase<A extends TimeRecord = TimeRecord> extends DataRecord<A> {
  /** The work is saved before the job is complete. */
  savingPartiallyCompletedTime = false;

  static IsOverdueAssignment({ attributes }: TimeAttributes) {
    return attributes.Type === 'Assignment' && Boolean(attributes.Overdue);
  }

  static IsUnscheduledAssignment({ attributes }: TimeAttributes) {
    const { Type, Status, BeginDate, BeginTime, EndTime } = attributes;
    return (
      Type === 'Assignment' &&
      UNSCHEDULED_STATES.includes(Status) &&
      [BeginDate, BeginTime, EndTime].every(value => value === '')
    );
  }

  protected override defaults(): object {
    const DisplayPay = textOf('Strings_JobInfo', 'DisplayPay_unknowncompensationText');
    return { DisplayPay, DisplayPayrollDate: '' };
  }

  override parse(data: object) {
    return super.parse(tellHere(data));
  }

  DisplayDate() {
    const begin = this.get('BeginDate');
    if (!begin) return '';
    const end = this.EndDate();
    return end && end !== begin ? `${FormatDate(begin)} - ${FormatDate(end)}` : FormatDate(begin);
  }

  DisplayDuration() {
    const minutes = this.Duration();
    return minutes < MINUTES_PER_DAY ? durationToHourMinutes(minutes) : daysText(minutes);
  }

  DisplayTime() {
    const begin = this.get('BeginTime');
    const end = this.get('EndTime');
    if (!begin) return '';
    return FormatTime(begin) + (end ? LocalizedStrings.Strings_Time.DisplayTime_ToText + FormatTime(end) : '');
  }

  /** Minutes; the web service's total counts only while no break is known. */
  breakDuration() {
    const breaks = (toPlain(this.get('BreakTimes')) ?? []) as BreakTime[];
    if (!breaks.length) return this.get('BreakDuration') ?? 0;
    return breaks.reduce((sum, each) => sum + minutesOfBreak(each), 0);
  }

  /** Minutes worked. */
  Duration(): number {
    const begin = this.get('BeginTime');
    const end = this.get('EndTime');
    if (begin == null) return 0;
    if (!begin || !end) return this.get('Duration') || 0;
    const span = this.MinutesofDay(end) - this.MinutesofDay(begin);
    return Math.max(0, (span < 0 ? span + MINUTES_PER_DAY : span) - this.breakDuration());
  }

  MinutesofDay(time: string) {
    return minutesOfDay(time);
  }

  BeginDateTime() {
    const day = this.get('BeginDate');
    const begin = this.get('BeginTime');
    return day && begin ? toText(placeTime(day, begin)) : '';
  }

  /** The day on which the record ends: its own, also for one and the same time, else the next. */
  EndDate() {
    const day = this.get('BeginDate');
    const begin = this.get('BeginTime');
    const end = this.get('EndTime');
    if (!day || !begin || !end) return '';
    const [from, to] = [begin, end].map(time => readTimeOfDay(time).format('HHmmss'));
    const isSameDay = begin === end || to > from;
    return isSameDay ? day : FormatSystemDate(readDay(day).add(1, 'day'));
  }

  EndDateTime() {
    const day = this.EndDate();
    return day ? toText(placeTime(day, this.get('EndTime'))) : null;
  }

  isTimeIntervalValid(time: ConfigType) {
    return !isOffGrid(time, AppModel.get('TimeInterval'));
  }

  override toJSON() {
    return alignOffsets(super.toJSON());
  }

  /** Appends what is wrong with the day and the times. */
  beforeUpdate(messages: ValidationMessage[]) {
    messages.push(...checkTimes(this, clock.now()));
  }

  getTemplateData(): Json {
    return {
      ...this.toJSON(),
      DisplayDate: this.DisplayDate(),
      DisplayDuration: this.DisplayDuration(),
      DisplayTime: this.DisplayTime(),
    };
  }
}
