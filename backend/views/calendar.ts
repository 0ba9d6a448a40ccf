import { type Assignment, assignments, isDated } from '../data/assignments.ts';
import type { Period } from '../data/weekly-periods.ts';
import type { LocalTime } from '../local-time.ts';
import { adminTimeRecord, assignmentRecord, isOverdue, type Viewer } from './assignment.ts';
import { timeOffOf } from './time-off.ts';
import { travelsOf } from './travel.ts';
import { unavailabilityOf } from './work-schedule.ts';

/** What every kind of calendar record has. */
export interface TimeRecord {
  Type: string;
  PK: number;
  BeginDate: LocalTime;
  BeginTime: LocalTime;
  EndTime: LocalTime;
  EndDate: LocalTime;
}

type Source = (viewer: Viewer, employeeNo: number, period: Period) => TimeRecord[];

const adminTimesOf = (assignment: Assignment) => assignment.AdminTimes.map(admin => adminTimeRecord(assignment, admin));

const worksFor = (employeeNo: number) => (assignment: Assignment) => assignment.EmployeeNo === employeeNo;

/** All kinds of time that an employee's calendar shows. */
const SOURCES: Source[] = [
  (viewer, employeeNo) =>
    assignments(viewer.world)
      .where(worksFor(employeeNo))
      .map(assignment => assignmentRecord(viewer, assignment)),
  ({ world }, employeeNo) => assignments(world).where(worksFor(employeeNo)).flatMap(adminTimesOf),
  unavailabilityOf,
  travelsOf,
  timeOffOf,
];

export const isWithin =
  ({ from, until }: Period) =>
  ({ BeginDate, EndTime, BeginTime }: TimeRecord) =>
    BeginDate !== '' && BeginDate < until && (EndTime || BeginTime || BeginDate) >= from;

export const timesOf = (viewer: Viewer, employeeNo: number, period: Period) =>
  SOURCES.flatMap(source => source(viewer, employeeNo, period)).filter(isWithin(period));

export function unscheduledOf(viewer: Viewer, employeeNo: number) {
  const unscheduled = assignments(viewer.world).where(
    assignment => assignment.EmployeeNo === employeeNo && !isDated(assignment),
  );
  return unscheduled.map(assignment => assignmentRecord(viewer, assignment));
}

export function overdueOf(viewer: Viewer, employeeNo: number) {
  const overdue = assignments(viewer.world).where(
    assignment => assignment.EmployeeNo === employeeNo && isOverdue(assignment, viewer.now),
  );
  return overdue.map(assignment => assignmentRecord(viewer, assignment));
}
