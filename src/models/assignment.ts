import type { Children } from '../lib/record';
import { RecordList } from '../lib/record-list';
import { AdminTimeCollection } from './admin-time';
import { AttributeCollection } from './attribute';
import { BreakTimeCollection } from './break-time';
import { CardActivationModel } from './card-activation';
import { CardTransactionsCollection } from './card-transactions';
import { EmployeeInfoModel, JobInfoModel, StoreInfoModel } from './information';
import { PunchCollection, type PunchModel } from './punch';
import { type TimeRecord, timeBase } from './time';
import type { ValidationMessage } from './validation-message';

export type AssignmentStatus =
  'Scheduled' | 'Projected' | 'Completed' | 'Skip Requested' | 'Skip Denied' | 'Skip Approved';

type WeekDay = 'Sunday' | 'Monday' | 'Tuesday' | 'Wednesday' | 'Thursday' | 'Friday' | 'Saturday';

export interface StoreJobAssignment extends TimeRecord, Record<WeekDay, boolean> {
  /** Key of the call report. */
  StoreJobNo: number;
  JobNo: number;
  StoreNo: number;
  Status: AssignmentStatus;
  /** -1 without a reason. */
  StatusReasonNo: number;
  StatusReason: string;
  /** "Offer Outstanding" while it is offered to the employee. */
  ProvisionalStatus: string | null;

  /** The schedule as the web service sent it. */
  OriginalBeginDate: string | null;
  OriginalBeginTime: string | null;
  OriginalEndTime: string | null;
  DefaultBeginTime: string;
  /** The window in which the work may be scheduled. */
  EarliestBeginDate: string;
  EarliestBeginTime: string;
  LatestEndDate: string;
  LatestEndTime: string;
  /** First day on which the work may be completed. */
  EarliestCompletionBeginDate: string;
  CompletedDateTime: string | null;

  Overdue: boolean;
  /** The work time is locked, and with it the store manager's signature. */
  Locked: boolean;
  /** Either makes the assignment read-only. */
  IsHourglass: boolean;
  IsBlue: boolean;
  IsIncrementalTask: boolean;
  HasSignature: boolean;
  HasEvidence: boolean;
  EvidenceCount: number;

  StoreLongName: string;
  StorePhoneNumber: string;
  Coworkers: string;
  Address: {
    FullAddressSingleLine: string;
    Address1: string;
    City: string;
    State: string;
    PostalCode: string;
    Latitude?: number | null;
    Longitude?: number | null;
  };
  DistanceText: string;
  DistrictInfo: Record<string, string>;
  ReimbursementRate: number | null;
  DisplayAdminPay: string;
  DisplayTravelPay: string;
  JobAllowsCardManagement: boolean;
  EmployeeHasActiveRampAccount: boolean;
  /** The sum of the assembly items. */
  Assy_Amount: number | null;
  SuppressMissingEndTimeError: boolean;
  Lead: boolean;
  Approvable: boolean;

  BreakTimes: BreakTimeCollection;
  AdminTimes: AdminTimeCollection;
  Punches: PunchCollection;
  JobInfo: JobInfoModel;
  EmployeeInfo: EmployeeInfoModel;
  StoreInfo: StoreInfoModel;
  StoreJobAttributes: AttributeCollection;
  AssignmentAttributes: AttributeCollection;
  /** The assignment as it was before the user's edits. */
  OriginalSJA: SJAModel;
  CardActivation: CardActivationModel;
  CardTransactions: CardTransactionsCollection;

  /** Edits that the web service does not have yet. */
  IsDirty: boolean;
  IsBreakTimesDirty: boolean;
  IsAdminTimesDirty: boolean;
  /** Saved offline, and waiting for its upload. */
  IsBeingSaved: boolean;
  /** These uploads have failed. */
  SurveyIsBeingSaved: boolean;
  SignatureIsBeingSaved: boolean;
  EvidenceIsBeingSaved: boolean;
  ValidationMessages: ValidationMessage[];
  Justifications: object[];
  /** Ticked in a list. */
  selected: boolean;
  /** The notice at the start of the work was shown. */
  AssignmentInfoShown: boolean;
  WorkBeginTimePunch: PunchModel | null;
  WorkEndTimePunch: PunchModel | null;
}

/** One piece of work: a job done at one store on one day. */
export class SJAModel extends timeBase<StoreJobAssignment> {
  static override readonly path = 'time/assignment/';
  static override readonly shared = ['OriginalSJA'];
  static override readonly children: Children = {
    BreakTimes: BreakTimeCollection,
    AdminTimes: AdminTimeCollection,
    Punches: PunchCollection,
    JobInfo: JobInfoModel,
    EmployeeInfo: EmployeeInfoModel,
    StoreInfo: StoreInfoModel,
    StoreJobAttributes: AttributeCollection,
    AssignmentAttributes: AttributeCollection,
    OriginalSJA: SJAModel,
    CardActivation: CardActivationModel,
    CardTransactions: CardTransactionsCollection,
  };
  /** The user changed the record since it was loaded. */
  changedAfterFetch = false;
  /** The assignment as it was loaded, for its summary card. */
  original?: SJAModel;
  /** Kept here, so that periodic punches outlast the page that started them. */
  minutesBetweenPeriod?: number;
  nextPeriodicPunchTime?: string;
  periodicPunchDurationInterval?: number;
}

export class SJACollection extends RecordList<SJAModel> {
  static override readonly record = SJAModel;
}
