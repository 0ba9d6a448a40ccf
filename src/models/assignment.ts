import dayjs, { type ConfigType, type Dayjs } from 'dayjs';
import { path } from '../lib/address';
import { clock } from '../lib/clock';
import { connection } from '../lib/connection';
import type { Json } from '../lib/plain';
import type { Children, SetOptions, Transfer } from '../lib/record';
import { RecordList } from '../lib/record-list';
import type { Key } from '../lib/record-store';
import { Time } from '../services/format';
import { AdminTimeCollection } from './admin-time';
import { checkAdminTimes, checkBreakTimes, hasEndedSince, mayAccept } from './assignment-checks';
import { type StoreJobAssignment, WEEK_DAYS } from './assignment-data';
import { AssignmentHours } from './assignment-hours';
import { assignmentDate, assignmentTime, attributeLine, attributesInOrder, evidenceText } from './assignment-texts';
import { AttributeCollection } from './attribute';
import { BreakTimeCollection, BreakTimeModel } from './break-time';
import { CardActivationModel } from './card-activation';
import { CardTransactionsCollection } from './card-transactions';
import { isSameDay, toText } from './clock-time';
import { EmployeeInfoModel, JobInfoModel, StoreInfoModel } from './information';
import { PunchCollection } from './punch';
import { isPunchedBreak, matchPunches } from './push-pins';
import type { ValidationMessage } from './validation-message';

export type { StoreJobAssignment };

/** What the client notes on an assignment, which is no edit of it. */
const BOOKKEEPING = [
  'IsDirty',
  'IsAdminTimesDirty',
  'IsBreakTimesDirty',
  'IsBeingSaved',
  'IsVisitSettled',
  'SavedWork',
  'SentWork',
  'AcceptedFiles',
  'StoreMgrSigned',
  'EndSortDate',
  'BeginSortDate',
  'DisplayTime',
  'DisplayDuration',
  'ValidationMessages',
  'IgnoreWarnings',
  'HasEvidence',
  'selected',
  'WorkBeginTimePunch',
  'WorkEndTimePunch',
  'CardTransactions',
  'CardActivation',
  'Justifications',
];

/** These hold at once, whether or not the work is saved. */
const FACTS = ['HasSignature', 'HasEvidence', 'CardActivation', 'CardTransactions', 'Punches', 'Assy_Amount'];

/** One piece of work: a job done at one store on one day. */
export class SJAModel extends AssignmentHours {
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
  /** Its times were found wrong since it was opened, by the web service or here: they can be typed now. */
  areTimesRefused = false;
  /** The assignment as it was loaded, for its summary card. */
  original?: SJAModel;
  /** Kept here, so that periodic punches outlast the page that started them. */
  minutesBetweenPeriod?: number;
  nextPeriodicPunchTime?: string;
  periodicPunchDurationInterval?: number;
  /** Of work that runs without a call report. */
  currentStartTime?: Dayjs | null;
  punchRestoreAttempted?: boolean;

  constructor(...args: ConstructorParameters<typeof AssignmentHours>) {
    super(...args);
    this.on('change', this.onChange);
  }

  /** There are always cards, and they know their assignment. */
  override parse(data: { CardActivation?: CardActivationModel | object | null }) {
    const isBuilt = this.has('CardActivation');
    const cards = data.CardActivation || {};
    const isRecord = cards instanceof CardActivationModel;
    const CardActivation = isBuilt || isRecord ? cards : CardActivationModel.parse(cards);
    const attributes = super.parse({ ...data, CardActivation });
    if (attributes.CardActivation) attributes.CardActivation.sjaModel = this;
    return attributes;
  }

  /** An answer never replaces what the user started from. */
  override merge(data: object, options?: SetOptions) {
    const { OriginalSJA, ...answer } = data as Json;
    return super.merge(answer, options);
  }

  override clone() {
    const copy = super.clone();
    copy.get('CardActivation').sjaModel = copy;
    return copy;
  }

  /** As it is now, for good: no edit reaches it. */
  snapshot() {
    return new SJAModel(this.toJSON());
  }

  /** As it was loaded, with what has become a fact since. */
  withoutEdits(loaded: SJAModel): Json {
    const now = this.toJSON();
    const facts = FACTS.filter(name => name in now).map(name => [name, now[name]]);
    return { ...loaded.toJSON(), ...Object.fromEntries(facts) };
  }

  /** Ends findings of an upload. */
  dropFindings(isMeant: (finding: ValidationMessage) => boolean = () => true) {
    const kept = (this.get('ValidationMessages') ?? []).filter(finding => !isMeant(finding));
    if (kept.length) this.set('ValidationMessages', kept);
    else this.unset('ValidationMessages');
  }

  /** A signature proves the work, as other evidence does, and is no edit of it. */
  markSigned(isSigned: boolean) {
    this.set({ HasSignature: isSigned, HasEvidence: isSigned || this.get('EvidenceCount') > 0 }, { received: true });
  }

  /** The next upload tries everything again, a refused signature included, which counts until then. */
  submitAgain(IgnoreWarnings: boolean) {
    if (this.get('ValidationMessages')?.some(({ Piece }) => Piece === 'signature')) this.markSigned(true);
    this.dropFindings();
    this.set('IgnoreWarnings', IgnoreWarnings);
  }

  /** Reads the assignment that a travel belongs to; its key stays without value when there is none. */
  fetchByTravel(travelNo: Key, options?: Transfer) {
    return this.fetch({ ...options, url: connection.serviceRoot + path`travel/assignment/${travelNo}` });
  }

  fetchWithPunches(timeNo: Key, options?: Transfer) {
    return this.fetch({ ...options, url: connection.serviceRoot + path`time/assignmentwithpunch/${timeNo}` });
  }

  /** Also runs for a change in a child, and then goes by the assignment's own last update. */
  onChange() {
    if (this.lastChanged.some(name => !BOOKKEEPING.includes(name))) this.set('IsDirty', true);
  }

  protected override childChanged(name: string, source?: unknown, list?: unknown) {
    if (name === 'BreakTimes') this.breakTimesChange(source, list);
    else if (name === 'AdminTimes') this.adminTimesChange();
    else this.triggerBaseChange();
  }

  /** The web service's total of breaks is out of date once a break changes. */
  breakTimesChange(source?: unknown, list?: unknown) {
    const hasMoved = list instanceof BreakTimeCollection;
    if (!hasMoved && source instanceof BreakTimeModel && source.isBookkeeping()) return;
    this.unset('BreakDuration');
    this.set('IsBreakTimesDirty', true);
    this.triggerBaseChange();
  }

  adminTimesChange() {
    this.set('IsAdminTimesDirty', true);
    this.triggerBaseChange();
  }

  IsOnlyAdminTimesDirty() {
    return Boolean(this.get('IsAdminTimesDirty') && !this.get('IsBreakTimesDirty') && !this.get('IsDirty'));
  }

  isScheduled() {
    const status = this.get('Status');
    if (status === 'Scheduled') return true;
    const keepsSchedule = status === 'Skip Requested' || status === 'Skip Denied';
    return Boolean(keepsSchedule && this.get('OriginalBeginDate') && this.get('OriginalBeginTime'));
  }

  /** Work reported offline counts as completed until it is uploaded. */
  isCompleted() {
    return this.get('Status') === 'Completed' || (!connection.isOnline() && Boolean(this.get('IsDirty')));
  }

  /** Its visit was saved on this device; receipts or admin times alone complete nothing. */
  isDoneOffline() {
    return Boolean(this.get('IsBeingSaved') && this.get('IsDirty'));
  }

  isInTheLast24Hours() {
    return hasEndedSince(this, new Date(clock.now().getTime() - Time.MILLISECS_PER_DAY));
  }

  isScheduledToday() {
    return this.isScheduled() && isSameDay(this.get('BeginDate'), clock.now());
  }

  jobPropertiesAllowSignature() {
    const job = this.get('JobInfo');
    return Boolean(job?.get('EvidenceAllowed') || job?.get('EvidenceRequired'));
  }

  propertiesAllowSignature() {
    return this.jobPropertiesAllowSignature() && !this.get('HasSignature') && !this.get('Locked');
  }

  /** For the assignment that is being edited. */
  isOpenSJAReadyForSignature() {
    return this.propertiesAllowSignature() && (!this.isCompleted() || this.isInTheLast24Hours());
  }

  /** For an assignment in a list to sign. */
  isUnopenSJAReadyForSignature() {
    return this.isCompleted() && this.propertiesAllowSignature() && this.isInTheLast24Hours();
  }

  skipRequest(StatusReasonNo: number | string, StatusReason: string) {
    this.set({ Status: 'Skip Requested', StatusReasonNo, StatusReason });
  }

  skipApprove(StatusReasonNo: number | string, StatusReason: string) {
    this.set({ Status: 'Skip Approved', StatusReasonNo, StatusReason });
  }

  skipCancel() {
    this.set({ Status: this.get('BeginDate') ? 'Scheduled' : 'Projected', StatusReasonNo: -1, StatusReason: '' });
  }

  EvidenceAllowedText() {
    return evidenceText(this);
  }

  override DisplayDate() {
    return assignmentDate(this);
  }

  override DisplayTime() {
    return assignmentTime(this);
  }

  getAttributeModels() {
    return attributesInOrder(this);
  }

  DisplayTCCAttributes() {
    return attributeLine(this);
  }

  override getTemplateData() {
    return {
      ...super.getTemplateData(),
      HasReimbursementRate: this.has('ReimbursementRate'),
      EvidenceAllowedText: this.EvidenceAllowedText(),
      isCompleted: this.isCompleted(),
      JobInfo: this.get('JobInfo')?.getTemplateData(),
      EmployeeInfo: this.get('EmployeeInfo')?.getTemplateData(),
      AttributeCollection: this.getAttributeModels().map(attribute => attribute.toJSON()),
      DisplayTCCAttributes: this.DisplayTCCAttributes(),
    };
  }

  preparePushPinIcons() {
    return matchPunches(this);
  }

  /** Appends everything that stops a save, in the order in which the user is told. */
  override beforeUpdate(messages: ValidationMessage[]) {
    const isBreakEdited = this.get('IsBreakTimesDirty');
    if (this.get('IsDirty') || isBreakEdited) super.beforeUpdate(messages);
    if (isBreakEdited) this.get('BreakTimes')?.beforeUpdate(messages, false, time => isPunchedBreak(this, time));
    if (this.get('IsAdminTimesDirty')) this.get('AdminTimes')?.beforeUpdate(messages);
    this.validateBreakTimes(messages);
    messages.push(...checkAdminTimes(this));
  }

  validateBreakTimes(messages: ValidationMessage[]) {
    messages.push(...checkBreakTimes(this));
  }

  /** Gives the admin times their real dates, as the local store needs them. */
  adjustAdminTimes() {
    for (const time of this.get('AdminTimes') ?? []) {
      if (!time.hasTimes()) continue;
      const { begin, end } = time.period();
      time.set({ BeginTime: toText(begin), EndTime: toText(end) });
    }
  }

  /** Work may not be started today. What was begun on its day can still be ended after midnight. */
  isRestrictWorkStart(loaded: SJAModel = this) {
    const scheduledDay = this.get('OriginalBeginDate');
    const isBegun = this.get('Status') === 'Completed' || this.hasNewHours(loaded);
    if (!this.get('JobInfo')?.get('RestrictWorkStart') || isBegun || !scheduledDay) return false;
    return !(this.isScheduled() && isSameDay(scheduledDay, clock.now()));
  }

  /** True while the assignment may be completed, whatever its name says. */
  isBeforeEarliestCompletionDate() {
    const firstDay = this.get('EarliestCompletionBeginDate');
    return !firstDay || this.get('Status') === 'Completed' || !dayjs(firstDay).isAfter(clock.now(), 'day');
  }

  isProvisionalAssignmentAcceptable() {
    return mayAccept(this, ['MgrWhoWhen']);
  }

  /** Whether the work may be scheduled on the week day of the date. */
  isValidDayOfWeek(date?: ConfigType) {
    return date ? this.get(WEEK_DAYS[dayjs(date).day()]) : null;
  }
}

export class SJACollection extends RecordList<SJAModel> {
  static override readonly record = SJAModel;
}
