import { dayOf, type LocalTime, minutesBetween, plusDays } from '../local-time.ts';
import { type Assignment, assignments, workMinutes } from './assignments.ts';
import { type Employee, employees, nameLast } from './employees.ts';
import { JOBS, jobs } from './jobs.ts';
import { offers } from './offers.ts';
import { areaOf, milesBetween } from './places.ts';
import { employeeSkills } from './skills.ts';
import { storeJobs } from './store-jobs.ts';
import { stores } from './stores.ts';
import { occurrencesOf, overlap, type Period } from './weekly-periods.ts';
import { workSchedules } from './work-schedules.ts';
import type { World } from './world.ts';

const DAYS_OF_A_WEEK = 7;
const MINUTES_OF_AN_HOUR = 60;
const COMPLETE = 100;
const SKILL_OF_JOB: Record<number, number> = { [JOBS.grillAssembly]: 822 };

export function hasSkill(world: World, employeeNo: number, jobNo: number): boolean {
  const needed = SKILL_OF_JOB[jobNo];
  return (
    !needed ||
    employeeSkills(world).where(({ EmployeeNo, SkillNo }) => EmployeeNo === employeeNo && SkillNo === needed).length > 0
  );
}

/** 0 outside the job's team, 1 in the team, 2 in the store's district too. */
function relationOf(world: World, employee: Employee, assignment: Assignment) {
  const { JobNo, StoreNo } = storeJobs(world).need(assignment.StoreJobNo);
  if (employee.TeamNo !== jobs(world).need(JobNo).TeamNo) return 0;
  const district = areaOf(stores(world).need(StoreNo).Address).district;
  return areaOf(employee.home).district === district ? 2 : 1;
}

/** Why an employee should not get the work, in the words that the clients look for. */
function conflictsOf(world: World, employee: Employee, assignment: Assignment, miles: number, work: Period) {
  const own = assignments(world).where(
    ({ EmployeeNo, PK, BeginTime }) => EmployeeNo === employee.PK && PK !== assignment.PK && BeginTime !== '',
  );
  const absences = workSchedules(world)
    .where(({ EmployeeNo }) => EmployeeNo === employee.PK)
    .flatMap(({ periods }) => periods.flatMap(period => occurrencesOf(period, work)));
  const declined = offers(world).where(
    ({ EmployeeNo, assignmentNo, Response }) =>
      EmployeeNo === employee.PK && assignmentNo === assignment.PK && Response === 'D',
  );
  return [
    declined.length && 'Previously Declined',
    employee.MaxTravelDistance !== null && miles > employee.MaxTravelDistance && 'Distance Limit',
    own.some(({ BeginTime, EndTime }) => overlap(work, { from: BeginTime, until: EndTime })) && 'Overlap',
    absences.some(absence => overlap(work, absence)) && 'Unavailable',
  ].filter(Boolean);
}

function hoursLeft(world: World, employee: Employee, time: LocalTime): number {
  const from = dayOf(time);
  const until = plusDays(from, DAYS_OF_A_WEEK);
  const planned = assignments(world).where(
    ({ EmployeeNo, BeginTime }) => EmployeeNo === employee.PK && BeginTime >= from && BeginTime < until,
  );
  const minutes = planned.reduce((left, work) => left - workMinutes(work), employee.standardMinutes ?? 0);
  return Math.round((minutes / MINUTES_OF_AN_HOUR) * 10) / 10;
}

export function candidatesFor(world: World, assignment: Assignment, work: Period) {
  const { JobNo, StoreNo } = storeJobs(world).need(assignment.StoreJobNo);
  const store = stores(world).need(StoreNo);
  return [...employees(world).values()].map(employee => {
    const Distance = milesBetween(employee.home, store.Address);
    return {
      employee,
      EmployeeNo: employee.PK,
      EmployeeNameLFMN: nameLast(employee),
      EmployeeTeamRelationship: relationOf(world, employee, assignment),
      ConflictText: conflictsOf(world, employee, assignment, Distance, work).join(', '),
      Distance,
      SkillPercentage: hasSkill(world, employee.PK, JobNo) ? COMPLETE : 0,
      AvailableHoursRemaining: hoursLeft(world, employee, work.from),
    };
  });
}

export const plannedPeriod = (from: LocalTime, until: LocalTime): Period =>
  minutesBetween(from, until) > 0 ? { from, until } : { from, until: plusDays(from, 1) };
