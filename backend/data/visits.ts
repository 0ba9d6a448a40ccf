import { at, dayOf, type LocalTime, plusDays, plusMinutes, weekday } from '../local-time.ts';
import type { AssemblyStage } from './assembly-items.ts';
import { type Assignment, NO_REASON } from './assignments.ts';
import { COLLEAGUES, FIELD_EMPLOYEE, MANAGER, NEWCOMER, THIRD_PARTY } from './employees.ts';
import { PHOTOS } from './files.ts';
import { JOBS, jobs } from './jobs.ts';
import { FIRST_STORE } from './stores.ts';
import { table, type World } from './world.ts';

/** One job at one store with the people who do it, and how far they are. Others make their records from this. */
export interface Visit {
  StoreJobNo: number;
  JobNo: number;
  StoreNo: number;
  assignments: Assignment[];
  assembly: AssemblyStage;
  /** The store manager has signed the work. */
  signed: boolean;
}

type Details = Partial<Assignment & Pick<Visit, 'assembly' | 'signed'>>;

/** [job, store, begin, details]; a visit without a begin has no day yet. */
type Plan = [job: number, store: number, begin: LocalTime, details?: Details];

const FIRST_STORE_JOB = 5001;
const FIRST_ASSIGNMENT = 8001;
const FIRST_PART = 20_001;
/** Places in `namedVisits` that others build on. */
export const VISIT_WITH_TASKS = 1;
const VISIT_WITH_PUNCH = 7;
const AUDITED_VISIT = 21;
export const REQUIRED_VISIT = 30;
export const PROVISIONAL_VISIT = 20;
export const OFFERED_VISITS = [31, 32, 33, 34];

const GRID_MINUTES = 15;

/** The numbers of a visit by its place in `namedVisits`. */
export const storeJobNoOf = (place: number) => FIRST_STORE_JOB + place;
export const assignmentNoOf = (place: number) => FIRST_ASSIGNMENT + place;

/** The last quarter of an hour that began at least so long ago, and no later than that. */
function hoursAgo({ madeAt }: World, hours: number): LocalTime {
  const time = plusMinutes(madeAt, -60 * hours);
  return `${plusMinutes(time, -(Number(time.slice(14, 16)) % GRID_MINUTES)).slice(0, 17)}00`;
}

const PURCHASES = [
  { PurchaseAmount: 14.21, time: '07:35', ReceiptPhotoNo: PHOTOS['receipt-supplies'] },
  { PurchaseAmount: 19.3, time: '07:50', ReceiptPhotoNo: PHOTOS['receipt-table'] },
  { PurchaseAmount: 6.48, time: '08:10', ReceiptPhotoNo: null },
];

/** Of today: an older purchase would close the card. One receipt is still missing. */
const purchases = ({ madeAt }: World) =>
  PURCHASES.map(({ time, ...purchase }, index) => ({
    ...purchase,
    PK: FIRST_PART + 10 + index,
    TransactionID: `T-66${index + 1}0`,
    PurchaseDateTime: at(madeAt, time),
  }));

/** Every state that a visit can be in, all of the field employee unless told otherwise. */
function namedVisits(world: World): Plan[] {
  const on = (days: number, time: string) => at(plusDays(world.madeAt, days), time);
  const startedAt = hoursAgo(world, 2);
  return [
    [JOBS.shelfReset, 0, on(0, '13:00')],
    [JOBS.priceCheck, 1, on(0, '15:00')],
    [JOBS.promotionTask, 1, on(0, '15:00'), { parentNo: assignmentNoOf(VISIT_WITH_TASKS) }],
    [JOBS.supplyRun, 2, on(0, '16:00'), { CardTransactions: purchases(world) }],
    [JOBS.rampRun, 3, on(0, '17:00'), { hasRampAccount: true }],
    [JOBS.priceCheck, 4, hoursAgo(world, 5), { Status: 'Completed' }],
    [JOBS.displayBuild, 4, hoursAgo(world, 4), { Status: 'Completed', EndTime: hoursAgo(world, 3) }],
    [
      JOBS.displayBuild,
      5,
      startedAt,
      {
        Punches: [
          {
            PK: FIRST_PART,
            TimeNo: assignmentNoOf(VISIT_WITH_PUNCH),
            Type: 'Start',
            Cause: 'Start Work Punch',
            Location: { PK: FIRST_PART + 1, ClientDateTime: startedAt, OptedIn: false, LocationCompliance: 'Unknown' },
          },
        ],
      },
    ],
    [JOBS.priceCheck, 6, on(-7, '07:00'), { Status: 'Completed', Locked: true, signed: true }],
    [JOBS.sampling, 7, on(1, '10:00')],
    [JOBS.priceCheck, 8, on(1, '14:00'), { EarliestCompletionBeginDate: on(3, '00:00') }],
    [JOBS.seasonChange, 9, on(2, '09:00'), { IsHourglass: true }],
    [JOBS.priceCheck, 10, on(2, '11:00'), { IsBlue: true }],
    [JOBS.shelfReset, 11, ''],
    [JOBS.shelfReset, 12, ''],
    [JOBS.priceCheck, 13, ''],
    [JOBS.displayBuild, 14, on(-6, '15:00')],
    [
      JOBS.priceCheck,
      15,
      on(2, '13:00'),
      { Status: 'Skip Requested', StatusReasonNo: 401, StatusReason: 'The store closes early for its stocktaking.' },
    ],
    [JOBS.priceCheck, 16, on(2, '15:00'), { Status: 'Skip Denied', StatusReasonNo: 402 }],
    [JOBS.priceCheck, 17, on(-1, '16:00'), { Status: 'Skip Approved', StatusReasonNo: 401 }],
    [JOBS.sampling, 18, on(4, '10:00'), { isOffered: true }],
    [JOBS.shelfReset, 19, on(-3, '09:00'), { EmployeeNo: COLLEAGUES[0], Status: 'Completed', signed: true }],
    [JOBS.audit, 19, on(3, '09:00'), { auditedNo: assignmentNoOf(AUDITED_VISIT) }],
    [JOBS.grillAssembly, 30, on(1, '16:00'), { assembly: 'empty' }],
    [JOBS.grillAssembly, 56, on(0, '18:00'), { assembly: 'begun' }],
    [JOBS.grillAssembly, 82, on(3, '10:30'), { assembly: 'complete' }],
    [JOBS.grillAssembly, 12, on(3, '14:00'), { assembly: 'signed' }],
    [JOBS.grillAssembly, 38, on(-1, '12:00'), { assembly: 'billed', Status: 'Completed', signed: true }],
    [
      JOBS.freezerCount,
      24,
      on(-2, '22:00'),
      {
        Status: 'Completed',
        BreakTimes: [{ PK: FIRST_PART + 2, BeginTime: on(-1, '00:00'), EndTime: on(-1, '00:30') }],
        AdminTimes: [
          {
            PK: FIRST_PART + 3,
            BeginDate: on(-1, '00:00'),
            BeginTime: on(-1, '10:00'),
            EndTime: on(-1, '10:30'),
            Description: 'Sent the count to the office',
          },
        ],
      },
    ],
    [JOBS.shelfReset, 25, on(1, '09:00'), { EmployeeNo: null, Status: 'Projected' }],
    [JOBS.priceCheck, 26, on(-1, '09:00'), { EmployeeNo: NEWCOMER }],
    [JOBS.freezerCount, 27, on(5, '20:00'), { EmployeeNo: null, Status: 'Projected' }],
    [JOBS.sampling, 28, '', { EmployeeNo: null }],
    [JOBS.seasonChange, 29, '', { EmployeeNo: null }],
    [JOBS.displayBuild, 16, on(6, '10:00'), { EmployeeNo: null, Status: 'Projected' }],
  ];
}

const DAYS_AROUND = 21;
const OTHERS = [MANAGER, THIRD_PARTY, NEWCOMER, ...COLLEAGUES];
const ROUTINE_JOBS = [JOBS.priceCheck, JOBS.shelfReset, JOBS.displayBuild];
const ROUTINE_BEGINS = ['08:30', '13:15'];

/** The working days before and after, so that no month looks deserted. */
function routineVisits({ madeAt }: World): Plan[] {
  const days = Array.from({ length: 2 * DAYS_AROUND + 1 }, (_, index) => index - DAYS_AROUND);
  return days.flatMap(day => {
    const date = plusDays(madeAt, day);
    if ([0, 6].includes(weekday(date))) return [];
    const isToldInFull = day > -8 && day < 5;
    const people = isToldInFull ? OTHERS : [FIELD_EMPLOYEE, ...OTHERS];
    return people.flatMap((EmployeeNo, person) =>
      ROUTINE_BEGINS.slice(person % 2).map((time, index): Plan => {
        const job = ROUTINE_JOBS[(day + DAYS_AROUND + index) % ROUTINE_JOBS.length];
        const store = 30 + ((person * 17 + index * 7 + (day + DAYS_AROUND)) % 60);
        return [job, store, at(date, time), { EmployeeNo, Status: day < 0 ? 'Completed' : 'Scheduled' }];
      }),
    );
  });
}

export function newAssignment(PK: number, StoreJobNo: number, begin: LocalTime, minutes: number): Assignment {
  const end = begin && plusMinutes(begin, minutes);
  return {
    PK,
    StoreJobNo,
    EmployeeNo: FIELD_EMPLOYEE,
    Status: begin ? 'Scheduled' : 'Projected',
    StatusReasonNo: NO_REASON,
    StatusReason: '',
    BeginDate: dayOf(begin),
    BeginTime: begin,
    EndTime: end,
    OriginalBeginDate: dayOf(begin),
    OriginalBeginTime: begin,
    OriginalEndTime: end,
    EarliestCompletionBeginDate: '',
    CompletedDateTime: null,
    Locked: false,
    IsHourglass: false,
    IsBlue: false,
    isOffered: false,
    parentNo: null,
    auditedNo: null,
    hasRampAccount: false,
    ReimbursementRate: null,
    Assy_Amount: 0,
    BreakTimes: [],
    AdminTimes: [],
    Punches: [],
    Justifications: [],
    CardActivation: null,
    CardTransactions: [],
  };
}

export const visits = table<Visit>(
  'Visit',
  visit => visit.StoreJobNo,
  world =>
    [...namedVisits(world), ...routineVisits(world)].map(([JobNo, store, begin, details], place): Visit => {
      const { assembly = 'empty', signed = false, ...own } = details ?? {};
      const StoreJobNo = storeJobNoOf(place);
      const plain = newAssignment(assignmentNoOf(place), StoreJobNo, begin, jobs(world).need(JobNo).Duration);
      const assignment = { ...plain, ...own };
      if (assignment.Status === 'Completed') assignment.CompletedDateTime = assignment.EndTime;
      return { StoreJobNo, JobNo, StoreNo: FIRST_STORE + store, assignments: [assignment], assembly, signed };
    }),
);
