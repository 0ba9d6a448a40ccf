import { at, type LocalTime, plusDays, plusMinutes, weekday } from '../local-time.ts';
import { storeAddressNo } from './address-book.ts';
import { assignments, type Break, isDated } from './assignments.ts';
import { homeNoOf } from './contact-addresses.ts';
import { employees, FIELD_EMPLOYEE } from './employees.ts';
import { storeJobs } from './store-jobs.ts';
import { table, type World } from './world.ts';

export interface Travel {
  PK: number;
  EmployeeNo: number;
  /** The assignment that it belongs to. */
  ParentTimeNo: number | null;
  BeginDate: LocalTime;
  BeginTime: LocalTime;
  EndTime: LocalTime;
  BreakTimes: Break[];
  fromNo: number;
  toNo: number;
  Drove: boolean;
  Commute: boolean;
  IsFromMyHome: boolean;
  IsToMyHome: boolean;
  CommuteOverrideReasonNo: number | null;
  isPaid: boolean;
  createdAt: LocalTime;
}

export const commuteOverrideReasons = [
  { PK: 601, Description: 'Carried heavy material', Active: true },
  { PK: 602, Description: 'Picked up a colleague', Active: true },
  { PK: 603, Description: 'Old rule', Active: false },
];

const FIRST_TRAVEL = 50_001;
const MINUTES_ON_THE_ROAD = 30;
const DAYS_BACK = 21;
const DAYS_PAID = 7;

/** On each working day from home to the first store, as far as the days are over. */
export const travels = table<Travel>(
  'Travel',
  ({ PK }) => PK,
  world => {
    const home = homeNoOf(employees(world).need(FIELD_EMPLOYEE));
    const days = Array.from({ length: DAYS_BACK + 1 }, (_, index) => -index).filter(
      day => ![0, 6].includes(weekday(plusDays(world.madeAt, day))),
    );
    return days.flatMap((day, index): Travel[] => {
      const first = firstWork(world, plusDays(world.madeAt, day));
      if (!first || first.BeginTime > world.madeAt) return [];
      const EndTime = first.BeginTime;
      const BeginTime = plusMinutes(EndTime, -MINUTES_ON_THE_ROAD);
      return [
        {
          PK: FIRST_TRAVEL + index,
          EmployeeNo: FIELD_EMPLOYEE,
          ParentTimeNo: index === 0 ? first.PK : null,
          BeginDate: at(BeginTime, '00:00'),
          BeginTime,
          EndTime,
          BreakTimes: [],
          fromNo: home,
          toNo: storeAddressNo(storeJobs(world).need(first.StoreJobNo).StoreNo),
          Drove: true,
          Commute: true,
          IsFromMyHome: true,
          IsToMyHome: false,
          CommuteOverrideReasonNo: null,
          isPaid: day < -DAYS_PAID,
          // The last but one was entered late, so its figures are still being computed.
          createdAt: index === 1 ? world.madeAt : EndTime,
        },
      ];
    });
  },
);

const firstWork = (world: World, day: LocalTime) =>
  assignments(world)
    .where(
      assignment =>
        assignment.EmployeeNo === FIELD_EMPLOYEE &&
        isDated(assignment) &&
        assignment.BeginDate.slice(0, 10) === day.slice(0, 10),
    )
    .sort((one, other) => one.BeginTime.localeCompare(other.BeginTime))[0];
