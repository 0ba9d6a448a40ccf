import type { AdminTimeCollection } from './admin-time';
import type { SJAModel } from './assignment';
import type { AttributeCollection } from './attribute';
import type { BreakTimeCollection } from './break-time';
import type { CardActivationModel } from './card-activation';
import type { CardTransactionsCollection } from './card-transactions';
import type { EmployeeInfoModel, JobInfoModel, StoreInfoModel } from './information';
import type { PunchCollection, PunchModel } from './punch';
import type { TimeRecord } from './time';
import type { ValidationMessage } from './validation-message';

export const WEEK_DAYS = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'] as const;
type WeekDay = (typeof WEEK_DAYS)[number];

export interface StoreJobAssignment extends TimeRecord, Record<WeekDay, boolean> {
  /** Key of the call report. */
  StoreJobNo: number;
  JobNo: number;
  StoreNo: number;
  /** -1 without a reason. */
  StatusReasonNo: number | string;
  StatusReason: string;

  /** The schedule as the web service sent it. */
  OriginalBeginDate: string | null;
  OriginalBeginTime: string | null;
  OriginalEndTime: string | null;
  DefaultBeginTime: string;
  /** First day on which the work may be completed. */
  EarliestCompletionBeginDate: string;
  CompletedDateTime: string | null;

  /** The work time is locked, and with it the store manager's signature. */
  Locked: boolean;
  /** Either makes the assignment read-only. */
  IsHourglass: boolean;
  IsBlue: boolean;
  IsIncrementalTask: boolean;
  HasSignature: boolean;
  HasEvidence: boolean;
  EvidenceCount: number;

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
  /** The same list once more, from the first changed receipt on. */
  cardTransactions?: CardTransactionsCollection;

  /** Edits that the web service does not have yet. */
  IsDirty: boolean;
  IsBreakTimesDirty: boolean;
  IsAdminTimesDirty: boolean;
  /** Saved offline, and waiting for its upload. */
  IsBeingSaved: boolean;
  ValidationMessages: ValidationMessage[];
  /** Neither its visit nor its admin times wait for an upload. */
  IsVisitSettled: boolean;
  /** The hours that the web service has, once others were entered here. */
  SavedWork: Record<string, unknown>;
  /** Hours that it may have, the last ones at the end: they were sent without an answer, with warnings ignored or not. */
  SentWork: Record<string, unknown>[];
  /** Files on the device whose loss the user has accepted. */
  AcceptedFiles: string[];
  Justifications: object[];
  /** Ticked in a list. */
  selected: boolean;
  /** The notice at the start of the work was shown. */
  AssignmentInfoShown: boolean;
  /** The employee was told once what is known of the location. */
  hasShownFirstLocationGatherAlert: boolean;
  WorkBeginTimePunch: PunchModel | null;
  WorkEndTimePunch: PunchModel | null;
}
