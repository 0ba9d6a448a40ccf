import { type WeeklyPeriod, type WorkSchedule, workSchedules } from '../data/work-schedules.ts';
import { at, dayOf, type LocalTime, minutesBetween, plusDays, weekday } from '../local-time.ts';
import type { Viewer } from './assignment.ts';
import type { Period, TimeRecord } from './calendar.ts';

const DAYS_OF_A_WEEK = 7;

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

function occurrence(EmployeeNo: number, period: WeeklyPeriod, day: LocalTime) {
  const BeginTime = at(day, period.BeginTime);
  const days = (period.EndDay - period.BeginDay + DAYS_OF_A_WEEK) % DAYS_OF_A_WEEK;
  const end = at(plusDays(day, days), period.EndTime);
  const EndTime = end > BeginTime ? end : plusDays(end, DAYS_OF_A_WEEK);
  return {
    Type: 'Unavailability',
    PK: period.PK,
    EmployeeNo,
    BeginDate: day,
    BeginTime,
    EndTime,
    EndDate: dayOf(EndTime),
    Duration: minutesBetween(BeginTime, EndTime),
    BreakDuration: 0,
    Activity: 'Unavailable',
    Description: '',
    BitmapName: 'IconUnavailability',
    BitmapPriorityLevel: 1,
    DisplayPay: '',
    DisplayPayrollDate: '',
  };
}

/** The weekly times without work, on every day of the period on which they begin. */
export function unavailabilityOf({ world }: Viewer, employeeNo: number, { from, until }: Period): TimeRecord[] {
  const days: LocalTime[] = [];
  for (let day = dayOf(from); day < until; day = plusDays(day, 1)) days.push(day);
  return workSchedules(world)
    .where(({ EmployeeNo }) => EmployeeNo === employeeNo)
    .flatMap(({ periods, BeginDate, EndDate }) =>
      days
        .filter(day => day >= BeginDate && (!EndDate || day <= EndDate))
        .flatMap(day =>
          periods
            .filter(({ BeginDay }) => BeginDay === weekday(day) + 1)
            .map(period => occurrence(employeeNo, period, day)),
        ),
    );
}
