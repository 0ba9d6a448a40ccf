import { DataRecord } from '../lib/record';
import { type TimeRecord, timeBase } from './time';

/** How a blackout is shown; the user switches both. */
export interface PeriodBoxes {
  isAllDay: boolean;
  /** None where it can't recur. */
  isRecurring?: boolean;
}

export interface Blackout {
  PK: number;
  /** Nothing on a recurring blackout of whole days; the end of whole days is the day after the last. */
  BeginDate: string | null;
  EndDate: string | null;
  /** Empty, or both midnight, for whole days. */
  BeginTime: string | null;
  EndTime: string | null;
  /** 1 for Sunday to 7 for Saturday, when it recurs. */
  BeginDay: number | null;
  EndDay: number | null;
  Reason: string;
  /** One of the three names whom the blackout covers. */
  EmployeeNo: number | null;
  TeamNo: number | null;
  CompanyNo: number | null;
  chkallDay: boolean;
  /** Only on the device, while whole days end with the last one and not with the day after. */
  boxes?: PeriodBoxes;
  IgnoreWarnings: boolean;
  DeleteMe: boolean;
}

/** Days, times or weekdays on which an employee is not available. */
export class BlackoutModel extends DataRecord<Blackout> {
  static override readonly path = 'blackout';
}

export interface TimeOff extends TimeRecord {
  BlackOut: BlackoutModel;
  DaysofWeekList: { Items: { DayNo: number; Description: string; IsSelected: boolean }[] };
}

/** Time off or unavailability in the calendar; the web service writes its texts. */
export class TimeOffModel extends timeBase<TimeOff> {
  static override readonly path = 'time/timeoff/';
  static override readonly children = { BlackOut: BlackoutModel };
  /** The user changed the record since it was loaded. */
  changedAfterFetch = false;

  override DisplayDate() {
    return this.get('DisplayDate');
  }

  override DisplayTime() {
    return this.get('DisplayTime');
  }

  override DisplayDuration() {
    return this.get('DisplayDuration');
  }
}
