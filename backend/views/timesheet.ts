import { assignments, workMinutes } from '../data/assignments.ts';
import { featureSettings } from '../data/feature-settings.ts';
import { approvals, otherPay } from '../data/pay.ts';
import { travels } from '../data/travels.ts';
import { dayOf, type LocalTime, minutesBetween, plusDays, weekday } from '../local-time.ts';
import type { Viewer } from './assignment.ts';
import { travelFigures } from './travel.ts';

const DAYS_OF_A_WEEK = 7;

const sum = <Row>(rows: Row[], value: (row: Row) => number) => rows.reduce((total, row) => total + value(row), 0);

function dayTotals({ world, user }: Viewer, employeeNo: number, day: LocalTime) {
  const isOfDay = (row: { EmployeeNo: number | null }, date: LocalTime) =>
    row.EmployeeNo === employeeNo && dayOf(date) === day;
  const own = assignments(world).where(({ EmployeeNo }) => EmployeeNo === employeeNo);
  const planned = own.filter(
    ({ OriginalBeginDate, Status }) => OriginalBeginDate === day && Status !== 'Skip Approved',
  );
  const work = own.filter(({ BeginDate, Status }) => BeginDate === day && Status === 'Completed');
  const admin = own.flatMap(({ AdminTimes }) => AdminTimes).filter(({ BeginDate }) => BeginDate === day);
  const trips = travels(world).where(travel => isOfDay(travel, travel.BeginDate));
  const figures = trips.map(travel => travelFigures(world, travel));

  const WorkDuration = sum(work, workMinutes);
  const TravelDuration = sum(figures, ({ netMinutes }) => netMinutes);
  const AdminDuration = sum(admin, ({ BeginTime, EndTime }) => minutesBetween(BeginTime, EndTime));
  const paid = trips.filter(({ isPaid }) => isPaid).length + work.filter(({ Locked }) => Locked).length;
  const open = user.role === 'manager' ? work.length + admin.length + trips.length - paid : 0;
  const isApproved = approvals(world).where(approval => isOfDay(approval, approval.day)).length > 0;
  return {
    PlannedDuration: sum(planned, ({ OriginalBeginTime, OriginalEndTime }) =>
      OriginalEndTime ? minutesBetween(OriginalBeginTime, OriginalEndTime) : 0,
    ),
    WorkDuration,
    TravelDuration,
    AdminDuration,
    TotalDuration: WorkDuration + TravelDuration + AdminDuration,
    Miles: sum(figures, ({ netMiles }) => netMiles),
    Mileage: sum(figures, ({ mileage }) => mileage),
    OtherPay: sum(
      otherPay(world).where(item => isOfDay(item, item.ExpenseDate)),
      ({ Quantity, Rate }) => Quantity * Rate,
    ),
    PiecePay: 0,
    ProjectPay: 0,
    ApproveableCount: open,
    ApprovedCount: isApproved ? open : 0,
    SubmittedCount: paid,
    SubmittedApprovedCount: paid,
  };
}

type Totals = ReturnType<typeof dayTotals>;

function weekRecord(viewer: Viewer, employeeNo: number, firstDay: LocalTime) {
  const TimeSheetSummaryDays = Array.from({ length: DAYS_OF_A_WEEK }, (_, index) => {
    const Day = plusDays(firstDay, index);
    return { Day, ...dayTotals(viewer, employeeNo, Day) };
  });
  const names = Object.keys(TimeSheetSummaryDays[0]).filter(name => name !== 'Day') as (keyof Totals)[];
  const totals = Object.fromEntries(names.map(name => [name, sum(TimeSheetSummaryDays, day => day[name])]));
  return { ...(totals as Totals), TimeSheetSummaryDays };
}

/** The first day of the week that a day belongs to. */
export function weekBegin(day: LocalTime): LocalTime {
  const firstWeekday = Number(featureSettings.First_Day_Of_Week) - 1;
  return plusDays(dayOf(day), -((weekday(day) - firstWeekday + DAYS_OF_A_WEEK) % DAYS_OF_A_WEEK));
}

export function weeksOf(viewer: Viewer, employeeNo: number, from: LocalTime, until: LocalTime) {
  const weeks: ReturnType<typeof weekRecord>[] = [];
  for (let day = weekBegin(from); day < until; day = plusDays(day, DAYS_OF_A_WEEK))
    weeks.push(weekRecord(viewer, employeeNo, day));
  return weeks;
}
