import { occurrencesOf, type Period } from '../data/weekly-periods.ts';
import { type WorkSchedule, workSchedules } from '../data/work-schedules.ts';
import { dayOf, type LocalTime, minutesBetween, shown } from '../local-time.ts';
import type { Viewer } from './assignment.ts';

export function scheduleRecord(employeeNo: number, schedule?: WorkSchedule) {
  const shownDay = (day: LocalTime = '') => day.slice(0, 10) || null;
  return {
    PK: schedule?.PK ?? null,
    EmployeeNo: employeeNo,
    BeginDate: shownDay(schedule?.BeginDate),
    EndDate: shownDay(schedule?.EndDate),
    BlackOuts: (schedule?.periods ?? []).map(period => ({
      ...period,
      BeginDate: period.BeginTime,
      EndDate: period.EndTime,
    })),
  };
}

/** How an absence of hours reads. */
export function hourTexts({ from, until }: Period) {
  const minutes = minutesBetween(from, until);
  return {
    DisplayDate: shown(from, 'M/D/YYYY'),
    DisplayTime: `${shown(from, 'h:mm A')} to ${shown(until, 'h:mm A')}`,
    DisplayDuration: `${Math.floor(minutes / 60)}:${String(minutes % 60).padStart(2, '0')}`,
  };
}

/** Time in which somebody does not work, as the calendar shows it. */
export const absence = (PK: number, { from, until }: Period) => ({
  PK,
  BeginDate: dayOf(from),
  BeginTime: from,
  EndTime: until,
  EndDate: dayOf(until),
  Duration: from ? minutesBetween(from, until) : 0,
  BreakDuration: 0,
  DisplayPay: '',
  DisplayPayrollDate: '',
});

/** The weekly times without work, on every day of the period on which they begin. */
export const unavailabilityOf = ({ world }: Viewer, employeeNo: number, period: Period) =>
  workSchedules(world)
    .where(({ EmployeeNo }) => EmployeeNo === employeeNo)
    .flatMap(({ periods, BeginDate, EndDate }) =>
      periods.flatMap(weekly =>
        occurrencesOf(weekly, period)
          .filter(({ from }) => from >= BeginDate && (!EndDate || dayOf(from) <= EndDate))
          .map(occurrence => ({
            ...absence(weekly.PK, occurrence),
            ...hourTexts(occurrence),
            Type: 'Unavailability',
            EmployeeNo: employeeNo,
            Activity: 'Unavailable',
            Description: '',
            BitmapName: 'IconUnavailability',
            BitmapPriorityLevel: 1,
          })),
      ),
    );
