import dayjs, { type ConfigType } from 'dayjs';
import { AppModel } from '../../models/app';
import type { SJAModel } from '../../models/assignment';
import { LocalizedStrings } from '../../nls/localized-strings';
import { formatNumber } from '../../services/format';
import type { IconName } from '../common/icon';
import { type CandidateOptions, isTicked } from './candidate-options';

/** An employee who could do an assignment, as the web service ranks them. */
export interface Candidate {
  EmployeeNo: number;
  EmployeeNameLFMN: string;
  /** 0 outside the job's team, 1 in the team, 2 also in the store's district. */
  EmployeeTeamRelationship: 0 | 1 | 2;
  /** What speaks against the employee, in words of its own. */
  ConflictText: string;
  Distance: number;
  SkillPercentage: number;
  /** Hours; below 0 the employee has too much work already. */
  AvailableHoursRemaining: number;
}

export type SortField = 'EmployeeNameLFMN' | 'Distance' | 'SkillPercentage' | 'AvailableHoursRemaining';

export interface SortOrder {
  field: SortField;
  isAscending: boolean;
}

const FIELD_OF_OPTION: Record<string, SortField> = {
  Employee: 'EmployeeNameLFMN',
  Capacity: 'AvailableHoursRemaining',
  Distance: 'Distance',
};

/** None keeps the ranking of the web service. */
export function orderOf({ SortBy, SortAscending }: CandidateOptions): SortOrder | undefined {
  const field = FIELD_OF_OPTION[String(SortBy)];
  return field && { field, isAscending: isTicked(SortAscending) };
}

/** Equals keep their order, whatever the direction. */
export function sortCandidates(rows: readonly Candidate[], { field, isAscending }: SortOrder) {
  const { compare } = new Intl.Collator();
  const sign = isAscending ? 1 : -1;
  return rows.toSorted((a, b) =>
    field === 'EmployeeNameLFMN' ? sign * compare(a[field], b[field]) : sign * (a[field] - b[field]),
  );
}

export const candidateRequest = (sja: SJAModel, options: CandidateOptions) => ({
  ManagerEmployeeNo: 0,
  StoreJobAssignmentNo: sja.id,
  BeginDateTime: sja.BeginDateTime() || null,
  Duration: sja.get('Duration'),
  EmployeeNo: 0,
  FirstDayOfWeek: AppModel.get('Features')?.First_Day_Of_Week,
  DistanceFromStore: options.MaxDistanceFromStore,
  RankingCap: options.CandidatesToShow,
  TeamDistrictFilter: options.TeamDistrict,
  ActiveEmployeesOnly: !isTicked(options.ShowInactive),
  AvailableEmployeesOnly: !isTicked(options.IgnoreAvailability),
  CheckSkills: !isTicked(options.IgnoreSkills),
  ReturnEmployeeTeams: false,
});

/** The latest first day of a week on or before the date. */
function workWeekBegin(date: ConfigType) {
  const firstdayofweek = AppModel.featureNumber('First_Day_Of_Week', 1) - 1;
  const day = dayjs(date);
  const offset = firstdayofweek > day.day() ? firstdayofweek - 7 : firstdayofweek;
  return day.add(offset - day.day(), 'day').format('YYYY-MM-DD');
}

/** What somebody has left of a week is known only when the work falls into one. */
export function showAvailableCapacity(sja: SJAModel) {
  if (sja.get('BeginDate')) return true;
  const { EarliestBeginDate, LatestEndDate } = sja.get('JobInfo')?.attributes ?? {};
  return workWeekBegin(EarliestBeginDate || null) === workWeekBegin(LatestEndDate || null);
}

/** As the web service names them. */
const CONFLICTS = [
  ['Previously Declined', 'Declined', 'declined'],
  ['Distance Limit', 'TooFar', 'tooFar'],
  ['Overlap', 'Overlap', 'overlap'],
  ['Unavailable', 'Unavailable', 'unavailable'],
] as const satisfies [conflict: string, text: string, icon: IconName][];

export const conflictsIn = (found?: string) =>
  CONFLICTS.filter(([conflict]) => found?.includes(conflict)).map(([, name, picture]) => ({
    text: LocalizedStrings.MobileClient_Views[`EmployeePickerListView_Conflict_${name}`],
    picture,
  }));

const write = (value: number, digits: number) =>
  formatNumber(value, { minimumFractionDigits: digits, maximumFractionDigits: digits });

export function distanceText(miles: number) {
  if (miles >= 100) return '>99';
  return write(miles, miles < 10 ? 1 : 0);
}

/** Less than an hour counts as half of one, and less than that as nothing. */
function roundHours(hours: number) {
  if (Math.abs(hours) >= 1) return hours;
  if (hours >= 0.5) return 0.5;
  return hours <= -0.5 ? -0.5 : 0;
}

export function capacity(hours: number) {
  const rounded = roundHours(hours);
  return { text: rounded < 99 ? write(rounded, 1) : '>99', isOver: rounded < 0 };
}
