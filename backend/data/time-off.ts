import { at, type LocalTime, plusDays } from '../local-time.ts';
import { FIELD_EMPLOYEE } from './employees.ts';
import { occurrencesOf, type Period } from './weekly-periods.ts';
import { table } from './world.ts';

/** Days on which one employee, a team or the whole firm does not work: once, or every week. */
export interface TimeOff {
  PK: number;
  EmployeeNo: number | null;
  TeamNo: number | null;
  CompanyNo: number | null;
  /** "" when it comes every week. The end is the day after the last one when no times are given. */
  BeginDate: LocalTime;
  EndDate: LocalTime;
  /** "" for whole days. */
  BeginTime: LocalTime;
  EndTime: LocalTime;
  /** 1 is Sunday. */
  BeginDay: number | null;
  EndDay: number | null;
  Reason: string;
  isApproved: boolean;
}

const MIDNIGHT = '1900-01-01T00:00:00';
const [TUESDAY, WEDNESDAY] = [3, 4];

export const isAllDay = ({ BeginTime, EndTime }: TimeOff) =>
  [BeginTime, EndTime].every(time => !time || time.endsWith('T00:00:00'));

export const timeOff = table<TimeOff>(
  'Time off',
  ({ PK }) => PK,
  ({ madeAt }) => {
    const day = (days: number) => at(plusDays(madeAt, days), '00:00');
    const days = (PK: number, from: number, until: number, Reason: string, more?: Partial<TimeOff>): TimeOff => ({
      PK,
      EmployeeNo: FIELD_EMPLOYEE,
      TeamNo: null,
      CompanyNo: null,
      BeginDate: day(from),
      EndDate: day(until),
      BeginTime: '',
      EndTime: '',
      BeginDay: null,
      EndDay: null,
      Reason,
      isApproved: true,
      ...more,
    });
    return [
      days(701, 9, 10, 'Moving house'),
      days(702, 16, 19, 'Long weekend at the lake', { isApproved: false }),
      days(703, 0, 0, 'Choir', {
        BeginDate: '',
        EndDate: '',
        BeginDay: TUESDAY,
        EndDay: TUESDAY,
        BeginTime: '1900-01-01T18:00:00',
        EndTime: '1900-01-01T20:00:00',
      }),
      days(704, 12, 13, 'Team day', { EmployeeNo: null, TeamNo: 1 }),
      days(705, 0, 0, 'Exam course', {
        EmployeeNo: 71,
        BeginDate: '',
        EndDate: '',
        BeginDay: WEDNESDAY,
        EndDay: WEDNESDAY + 1,
      }),
    ];
  },
);

/** When it falls within a period. */
export function absencesOf(row: TimeOff, period: Period): Period[] {
  const { PK, BeginDay, EndDay } = row;
  const BeginTime = row.BeginTime || MIDNIGHT;
  const EndTime = row.EndTime || MIDNIGHT;
  if (BeginDay && EndDay) return occurrencesOf({ PK, BeginDay, EndDay, BeginTime, EndTime }, period);
  return row.BeginDate ? [{ from: at(row.BeginDate, BeginTime), until: at(row.EndDate, EndTime) }] : [];
}
