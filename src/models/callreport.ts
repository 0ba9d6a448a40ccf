import type { Dayjs } from 'dayjs';
import { type Children, DataRecord } from '../lib/record';
import { RecordList } from '../lib/record-list';
import type { Key } from '../lib/record-store';
import { AssemblyItemCollection } from './assembly-item-collection';
import { SJACollection, SJAModel } from './assignment';
import { EvidenceCollection } from './evidence';
import { IncrementalTaskCollection } from './incremental-survey';
import type { SaveReply } from './save-reply';
import type { SignatureModel } from './signature';
import { SurveyModel } from './survey';

/** What the web service sends. */
interface ServerAttributes {
  StoreJobNo: number;
  Assignments: SJACollection;
  Survey: SurveyModel;
  /** Audit jobs: the assignment under audit. */
  AuditedAssignment: SJAModel | null;
  AuditScore: number | null;
  AssemblyItems: AssemblyItemCollection;
  AssemblyItemRequests: object[];
  IncrementalCallReportSurveysToSave: IncrementalTaskCollection;
  IncrementalJobNoList: number[];
  JobInfo: { SystemActivityID: string; CompanyCompPlanNo: number; Description: string; ID: string };
  StoreInfo: { PK: number; RetailerNo: number };
  DocumentCount: number;
  EvidenceRequired: boolean;
  EvidenceAllowed: boolean;
  /** The questions may be answered. */
  QandAVisible: boolean;
  QALocked: boolean;
  OverrideQALocked: boolean;
  /** The assembly work is signed for, so it can no longer be edited. */
  HasManagerSignature: boolean;
}

/** What the pages keep on the record while they work on it. */
interface WorkingAttributes {
  /** The open assignment as it was loaded. */
  OriginalSJA: SJAModel;
  EditableSurvey: SurveyModel;
  EditableSurveys: IncrementalTaskCollection;
  /** Some incremental survey of the open assignment has questions. */
  IncrementalQandAVisible: boolean;
  SKUs: object[];
  EvidenceItems: EvidenceCollection;
  Signature: SignatureModel;
  OriginalAssemblyItems: object[];
  HasKeyRecPOChanges: boolean;
  InvoiceDate: string;
  Assy_Total: number;
}

/** Marks of offline work, by which the synchroniser finds what to upload. */
interface OfflineAttributes {
  IsDirty: boolean;
  /** Some assignment carries findings of its upload. */
  ResolutionRequired: boolean;
  /** The answers were saved alone, from the page of `SaveAnswersSourceSJAid`. */
  SavingAnswers: boolean;
  SaveAnswersSourceSJAid: Key;
  AssemblyItemsIsDirty: boolean;
  AssemblyItemsOriginalSJA: object;
  IsSavingAssemblyItemsFromOffline: boolean;
  IgnoreWarnings: boolean;
  online: boolean;
}

export type CallReport = ServerAttributes & WorkingAttributes & OfflineAttributes & SaveReply;

/** View state that survives a crash beside the record. */
export interface CallReportState {
  /** Latest end of the user's other assignments; work may not start or stop before it. */
  lastAllowedStartStopBeginDateTime?: string;
  punchRestoreAttempted?: boolean;
  assemblyChangedAfterFetch: boolean;
  backToCalendar?: boolean;
  startStopMode?: 'time' | 'edit';
  /** Null while nobody works. */
  currentStartTime: Dayjs | null;
}

/** One store job as the employee works it. */
export class CallReportModel extends DataRecord<CallReport> {
  static override readonly key = 'StoreJobNo';
  static override readonly path = 'callreports/';
  static override readonly storeName = 'CallReport';
  static override readonly shared = ['OriginalSJA', 'EvidenceItems'];
  static override readonly children: Children = {
    OriginalSJA: SJAModel,
    Assignments: SJACollection,
    AuditedAssignment: SJAModel,
    EditableSurvey: SurveyModel,
    Survey: SurveyModel,
    AssemblyItems: AssemblyItemCollection,
    EvidenceItems: EvidenceCollection,
    IncrementalCallReportSurveysToSave: IncrementalTaskCollection,
    EditableSurveys: IncrementalTaskCollection,
  };
}

/** Call reports; from the local store, all that were taken along. */
export class CallReportCollection extends RecordList<CallReportModel> {
  static override readonly record = CallReportModel;
  static override readonly path = 'callreports/';
  static override readonly storeName = 'CallReport';
}
