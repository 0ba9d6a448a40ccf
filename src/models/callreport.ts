import dayjs, { type Dayjs } from 'dayjs';
import { hasInternetConnection } from '../device/network';
import { path, sameKey } from '../lib/address';
import { connection } from '../lib/connection';
import { type Json, toPlain } from '../lib/plain';
import { type Children, DataRecord } from '../lib/record';
import { RecordList } from '../lib/record-list';
import type { Key } from '../lib/record-store';
import { mayCompleteWithoutAnswers } from './answer';
import type { SKU } from './assembly-item';
import { AssemblyItemCollection } from './assembly-item-collection';
import { SJACollection, SJAModel } from './assignment';
import { checkReceipts, checkSurveys } from './callreport-checks';
import { EvidenceCollection } from './evidence';
import { IncrementalTaskCollection } from './incremental-survey';
import type { SaveReply } from './save-reply';
import type { SignatureModel } from './signature';
import { SurveyModel } from './survey';

/** What a store would like to have assembled. */
export interface StoreRequest {
  SKUCategory: string;
  SKUDescription: string;
  SKU: string;
  OnHand: number;
  Assembled: number;
  Requested: number;
  Built: number;
}

/** What the web service sends. */
interface ServerAttributes {
  StoreJobNo: number;
  Assignments: SJACollection;
  Survey: SurveyModel;
  /** Audit jobs: the assignment under audit. */
  AuditedAssignment: SJAModel | null;
  AuditScore: number | null;
  AssemblyItems: AssemblyItemCollection;
  AssemblyItemRequests: StoreRequest[];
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
  /** Some incremental survey of the open assignment has questions. */
  IncrementalQandAVisible: boolean;
  SKUs: SKU[];
  EvidenceItems: EvidenceCollection;
  Signature: SignatureModel;
  OriginalAssemblyItems: object[];
  HasKeyRecPOChanges: boolean;
  InvoiceDate: string;
  Assy_Total: number;
}

/** Marks of offline work: `offline/waiting.ts` tells who sets and ends them. */
interface OfflineAttributes {
  IsDirty: boolean;
  /** The answers were saved alone, from the page of `SaveAnswersSourceSJAid`. */
  SavingAnswers: boolean;
  SaveAnswersSourceSJAid: Key;
  /** The work order on the device was refused and discarded. */
  IsOrderGivenUp: boolean;
  /** The visit that carries the retailer's numbers was refused and discarded. */
  AreNumbersGivenUp: boolean;
  AssemblyItemsIsDirty: boolean;
  AssemblyItemsOriginalSJA: object;
  IsSavingAssemblyItemsFromOffline: boolean;
  IgnoreWarnings: boolean;
}

export type CallReport = ServerAttributes & WorkingAttributes & OfflineAttributes & SaveReply;

type Saved = Readonly<Partial<Record<(typeof EDITED)[number], unknown>>>;

/** View state that survives a crash beside the record. */
export interface CallReportState {
  /** Latest end of the user's other assignments; work may not start or stop before it. */
  lastAllowedStartStopBeginDateTime?: string | null;
  punchRestoreAttempted?: boolean;
  assemblyChangedAfterFetch: boolean;
  backToCalendar?: boolean;
  startStopMode?: 'time' | 'edit';
  /** Null while nobody works. */
  currentStartTime: Dayjs | null;
  saved: Saved;
}

type Stored<T> = { [K in keyof T]: T[K] extends Dayjs | null ? T[K] | string : T[K] };

/** What the open pages edit besides the assignment. */
const EDITED = ['Survey', 'IncrementalCallReportSurveysToSave', 'AssemblyItems', 'AuditScore'] as const;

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
    Survey: SurveyModel,
    AssemblyItems: AssemblyItemCollection,
    EvidenceItems: EvidenceCollection,
    IncrementalCallReportSurveysToSave: IncrementalTaskCollection,
  };

  /** The user changed the call report since it was loaded. */
  changedAfterFetch = false;
  assemblyChangedAfterFetch = false;
  lastAllowedStartStopBeginDateTime?: string | null;
  punchRestoreAttempted?: boolean;
  /** Where to go after a save. */
  backToCalendar?: boolean;
  closeWhenDone?: boolean;
  startStopMode?: CallReportState['startStopMode'];
  currentStartTime: Dayjs | null = null;
  /** What the web service or the device has of the answers and items that are edited here. */
  saved: Saved = {};
  readonly allowSJACompletionWOAnswers = mayCompleteWithoutAnswers();

  getModelState(): CallReportState {
    return {
      lastAllowedStartStopBeginDateTime: this.lastAllowedStartStopBeginDateTime,
      punchRestoreAttempted: this.punchRestoreAttempted,
      assemblyChangedAfterFetch: this.assemblyChangedAfterFetch,
      backToCalendar: this.backToCalendar,
      startStopMode: this.startStopMode,
      currentStartTime: this.currentStartTime,
      saved: this.saved,
    };
  }

  /** The state may come from the store, with the time as text. */
  setModelState({ currentStartTime, saved, ...state }: Stored<CallReportState>) {
    Object.assign(this, state);
    // What was missing is named too: it has not come through the store, and what was edited since would count as saved.
    if (saved) this.keepSaved(Object.fromEntries(EDITED.map(name => [name, saved[name]])));
    this.currentStartTime = currentStartTime ? dayjs(currentStartTime) : null;
  }

  /** Called once the call report is loaded, before anybody edits it. */
  keepAsSaved() {
    this.keepSaved(Object.fromEntries(EDITED.map(name => [name, toPlain(this.get(name))])));
  }

  /** Replaced, never changed, and without a prototype: `toPlain` takes it as it is, where each edit would copy it. */
  keepSaved(parts: Saved) {
    this.saved = Object.assign(Object.create(null), this.saved, parts);
  }

  /** For whoever saves a part of the work: none of the edits that are not saved yet. */
  withoutEdits(): Json {
    const { Signature, EvidenceItems, OriginalAssemblyItems, HasKeyRecPOChanges, ...report } = this.toJSON();
    const loaded = this.get('OriginalSJA');
    const Assignments = this.get('Assignments')?.models.map(each =>
      sameKey(each.id, loaded?.id) ? each.withoutEdits(loaded) : each.toJSON(),
    );
    return { ...report, ...this.saved, Assignments };
  }

  /** The user goes on without this file of the device, should it fail again. */
  isLossAccepted(file: string) {
    return this.get('Assignments').models.some(each => each.get('AcceptedFiles')?.includes(file));
  }

  /** An upload has found something that the user must resolve before the rest is sent. */
  hasFindings() {
    return Boolean(this.get('Assignments')?.models.some(each => each.get('ValidationMessages')?.length));
  }

  fetchByAssignment(assignment: Key) {
    return this.fetch({ url: connection.serviceRoot + path`callreportsbyassignment/${assignment}` });
  }

  /** With everything that offline work needs. */
  fetchOffline() {
    return this.fetch({ url: `${this.url()}/offline` });
  }

  getSJAByID(assignment: Key) {
    return this.get('Assignments')?.get(assignment) ?? null;
  }

  /** Makes an attribute that only some pages use a child record, and follows it. */
  listenToAttribute(name: keyof CallReport, ChildClass: Children[string]) {
    const data = this.get(name);
    if (!data) return;
    const child = data instanceof ChildClass ? data : new ChildClass(data);
    this.stopListening(child);
    this.listenTo(child, 'change add remove reset', () => this.triggerBaseChange());
    this.set({ [name]: child });
  }

  /** Grouped, the unanswered required questions become one finding, with a link to them. */
  validateSurveysLocal(isGrouped: boolean, link: string, assignment: Key) {
    return checkSurveys(this, isGrouped, link, assignment);
  }

  /** Nothing when the transactions cannot be read, which the user has been told. */
  async validateCardTransactionsLocal(link: string, assignment: SJAModel) {
    const cards = assignment.get('CardActivation');
    // Without a connection the receipts at hand must do: the save itself then offers to go on offline.
    const isAsked = connection.isOnline() && hasInternetConnection() && cards?.cardManagementAllowed();
    if (isAsked && !(await cards.fetchCardTransactions({ showLoadingPrompt: true }))) return undefined;
    return checkReceipts(assignment, link);
  }

  /** Answers of a visit that was saved offline travel with it. */
  showDraftButton() {
    return connection.isOnline() || !this.get('Assignments')?.models.some(each => each.isDoneOffline());
  }

  /** The answers may be saved without ending the visit. */
  maySaveAnswersAlone(assignment: SJAModel) {
    return Boolean(
      this.get('QandAVisible') &&
        assignment.get('Status') !== 'Completed' &&
        this.showDraftButton() &&
        !this.hasIncrCallReportQandA(assignment.id as Key),
    );
  }

  /** The extra tasks that are answered with an assignment. */
  tasksOf(assignment: Key) {
    const tasks = this.get('IncrementalCallReportSurveysToSave')?.models ?? [];
    return tasks.filter(task => sameKey(task.get('PrimaryStoreJobAssignmentNo'), assignment));
  }

  hasIncrCallReportQandA(assignment: Key) {
    return this.tasksOf(assignment).some(task => task.get('QandA')?.length > 0);
  }
}

/** Call reports; from the local store, all that were taken along. */
export class CallReportCollection extends RecordList<CallReportModel> {
  static override readonly record = CallReportModel;
  static override readonly path = 'callreports/';
  static override readonly storeName = 'CallReport';

  fetchAssignments() {
    return this.models.flatMap(report => report.get('Assignments')?.models ?? []);
  }

  fetchCallReportAndAssignment(key: Key): [CallReportModel, SJAModel] | null {
    for (const report of this.models) {
      const assignment = report.getSJAByID(key);
      if (assignment) return [report, assignment];
    }
    return null;
  }

  fetchAssignmentByID(key: Key) {
    return this.fetchCallReportAndAssignment(key)?.[1] ?? null;
  }

  /** Those that the firm marks for offline work. */
  async fetchOffline() {
    if (!connection.isOnline()) return undefined;
    return this.fetch({ url: `${this.url()}offline/`, reset: true });
  }
}
