import { DataRecord } from '../lib/record';
import type { BreakTimeCollection } from './break-time';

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

export interface TimeRecord extends ActionFlags {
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

/** A record of the employee's calendar: work, travel, admin time or time off. */
export class timeBase<A extends TimeRecord = TimeRecord> extends DataRecord<A> {}
