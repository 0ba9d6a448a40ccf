import { dayOf, type LocalTime, plusDays } from '../local-time.ts';
import { FIELD_EMPLOYEE } from './employees.ts';
import type { WeeklyPeriod } from './weekly-periods.ts';
import { table } from './world.ts';

export interface WorkSchedule {
  PK: number;
  EmployeeNo: number;
  BeginDate: LocalTime;
  /** "" for a schedule without an end. */
  EndDate: LocalTime;
  periods: WeeklyPeriod[];
}

const [SUNDAY, MONDAY, WEDNESDAY, FRIDAY] = [1, 2, 4, 6];
const NO_YEAR = '1900-01-01T';
const DAYS_UNTIL_CHANGE = 30;

const period = (PK: number, BeginDay: number, begin: string, EndDay: number, end: string): WeeklyPeriod => ({
  PK,
  BeginDay,
  EndDay,
  BeginTime: `${NO_YEAR}${begin}:00`,
  EndTime: `${NO_YEAR}${end}:00`,
});

export const workSchedules = table<WorkSchedule>(
  'Work schedule',
  ({ PK }) => PK,
  ({ madeAt }) => {
    const change = plusDays(dayOf(madeAt), DAYS_UNTIL_CHANGE);
    return [
      {
        PK: 61,
        EmployeeNo: FIELD_EMPLOYEE,
        BeginDate: plusDays(dayOf(madeAt), -200),
        EndDate: plusDays(change, -1),
        periods: [period(6101, SUNDAY, '00:00', MONDAY, '00:00'), period(6102, WEDNESDAY, '18:00', WEDNESDAY, '22:00')],
      },
      {
        PK: 62,
        EmployeeNo: FIELD_EMPLOYEE,
        BeginDate: change,
        EndDate: '',
        periods: [period(6201, SUNDAY, '00:00', MONDAY, '00:00'), period(6202, FRIDAY, '13:00', FRIDAY, '18:00')],
      },
    ];
  },
);

/** The schedule that holds on a day, and the next one. */
export function schedulesOf(all: Iterable<WorkSchedule>, employeeNo: number, today: LocalTime) {
  const own = [...all]
    .filter(({ EmployeeNo }) => EmployeeNo === employeeNo)
    .sort((one, other) => one.BeginDate.localeCompare(other.BeginDate));
  return {
    current: own.filter(({ BeginDate }) => BeginDate <= today).at(-1),
    future: own.find(({ BeginDate }) => BeginDate > today),
  };
}
