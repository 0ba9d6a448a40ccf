import { LocalizedStrings } from '../nls/localized-strings';
import { FormatDate, FormatTime, format } from '../services/format';
import type { SJAModel } from './assignment';
import type { Attribute } from './attribute';

/** The work day, or the window in which it may lie. */
export function assignmentDate(sja: SJAModel) {
  const begin = sja.get('BeginDate') || sja.get('EarliestBeginDate');
  const end = sja.EndDate() || sja.get('LatestEndDate');
  if (!begin && !end) return LocalizedStrings.Strings_Assignment.DisplayDate_AnyDateText_Mobile;
  const [first, last] = [begin, end].map(day => (day ? FormatDate(day) : ''));
  return first === last ? first : `${first} - ${last}`;
}

export function assignmentTime(sja: SJAModel) {
  const begin = sja.get('BeginTime') || sja.get('EarliestBeginTime');
  const end = sja.get('EndTime') || sja.get('LatestEndTime');
  if (!begin) return '';
  return FormatTime(begin) + (end ? LocalizedStrings.Strings_Assignment.DisplayTime_ToText + FormatTime(end) : '');
}

/** What evidence the work wants; changes in the course of the day. */
export function evidenceText(sja: SJAModel) {
  const texts = LocalizedStrings.Strings_Assignment;
  const job = sja.get('JobInfo');
  if (!job?.get('EvidenceAllowed') || sja.get('HasEvidence')) return '';
  const isRequired = job.get('EvidenceRequired');
  const withSignature = (text: string) => `${text} - ${texts.EvidenceText_CaptureSignature}`;
  if (sja.isCompleted()) {
    const missing = isRequired ? texts.EvidenceText_RequiredAndMissing : '';
    return sja.isInTheLast24Hours() ? withSignature(missing || texts.EvidenceText_Allowed) : missing;
  }
  if (!sja.isScheduledToday()) return '';
  return withSignature(isRequired ? texts.EvidenceText_Required : texts.EvidenceText_Allowed);
}

const ORDER = ['SequenceNo', 'Entity', 'Attribute'] as const satisfies (keyof Attribute)[];

const isMissing = (value: unknown) => value == null || value === '';

/** What is missing comes last. */
function compare(a: string | number, b: string | number) {
  if (isMissing(a) || isMissing(b)) return Number(isMissing(a)) - Number(isMissing(b));
  if (a === b) return 0;
  return a < b ? -1 : 1;
}

/** The values of the job, the employee, the store job and the assignment, as they are shown. */
export function attributesInOrder(sja: SJAModel) {
  const lists = [
    sja.get('JobInfo')?.get('JobAttributes'),
    sja.get('EmployeeInfo')?.get('EmployeeAttributes'),
    sja.get('StoreJobAttributes'),
    sja.get('AssignmentAttributes'),
  ];
  return lists
    .flatMap(list => list?.models ?? [])
    .sort((a, b) => ORDER.map(name => compare(a.get(name), b.get(name))).find(Boolean) ?? 0);
}

export function attributeLine(sja: SJAModel) {
  const text = LocalizedStrings.Strings_Assignment.DisplayTCCAttributes_Text;
  return sja
    .getAttributeModels()
    .filter(value => value.get('AllowView') && value.get('DisplayOnTCC') && value.get('ValueString')?.trim())
    .map(value => format(text, value.get('Attribute'), value.get('ValueString')))
    .join(' | ');
}
