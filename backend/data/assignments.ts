import { type LocalTime, minutesBetween, type spanOf } from '../local-time.ts';
import type { Justification } from '../saving.ts';
import type { CardActivation, CardTransaction } from './cards.ts';
import type { Punch } from './punches.ts';
import { visits } from './visits.ts';
import { table } from './world.ts';

export type AssignmentStatus =
  'Scheduled' | 'Projected' | 'Completed' | 'Skip Requested' | 'Skip Denied' | 'Skip Approved';

export interface Break {
  PK: number;
  BeginTime: LocalTime;
  /** "" while the break runs. */
  EndTime: LocalTime;
}

export interface AdminTime {
  PK: number;
  BeginDate: LocalTime;
  BeginTime: LocalTime;
  EndTime: LocalTime;
  Description: string;
}

/** One person's work on a store job. What follows from other records is not held here. */
export interface Assignment {
  PK: number;
  StoreJobNo: number;
  /** null: nobody yet. */
  EmployeeNo: number | null;
  Status: AssignmentStatus;
  StatusReasonNo: number;
  StatusReason: string;
  /** Scheduled, and once the work is done the worked times; "" without a day. */
  BeginDate: LocalTime;
  BeginTime: LocalTime;
  EndTime: LocalTime;
  OriginalBeginDate: LocalTime;
  OriginalBeginTime: LocalTime;
  OriginalEndTime: LocalTime;
  EarliestCompletionBeginDate: LocalTime;
  CompletedDateTime: LocalTime | null;
  Locked: boolean;
  IsHourglass: boolean;
  IsBlue: boolean;
  isOffered: boolean;
  /** For an incremental task the assignment within which it is done. */
  parentNo: number | null;
  /** For an audit the assignment that is looked at. */
  auditedNo: number | null;
  hasRampAccount: boolean;
  ReimbursementRate: number | null;
  Assy_Amount: number;
  BreakTimes: Break[];
  AdminTimes: AdminTime[];
  Punches: Punch[];
  Justifications: Justification[];
  CardActivation: CardActivation | null;
  CardTransactions: CardTransaction[];
}

export const NO_REASON = -1;

export const assignments = table<Assignment>(
  'Assignment',
  ({ PK }) => PK,
  world => [...visits(world).values()].flatMap(visit => visit.assignments),
);

export const isDated = (assignment: Assignment) => assignment.BeginDate !== '';

/** Worked, or planned while the work is ahead, without the breaks. */
export function workMinutes({
  BeginTime,
  EndTime,
  BreakTimes,
}: Pick<Assignment, 'BeginTime' | 'EndTime' | 'BreakTimes'>): number {
  if (!BeginTime || !EndTime) return 0;
  const breaks = BreakTimes.filter(({ EndTime }) => EndTime);
  return breaks.reduce(
    (left, pause) => left - minutesBetween(pause.BeginTime, pause.EndTime),
    minutesBetween(BeginTime, EndTime),
  );
}

/** A new day and time become the schedule against which the work is held later. */
export function schedule(assignment: Assignment, { BeginDate, BeginTime, EndTime }: ReturnType<typeof spanOf>) {
  Object.assign(assignment, { BeginDate, BeginTime, EndTime });
  assignment.OriginalBeginDate = BeginDate;
  assignment.OriginalBeginTime = BeginTime;
  assignment.OriginalEndTime = EndTime;
}

/** Back to the plan: the hours and punches of whoever did the work go. */
export function resetWork(assignment: Assignment) {
  assignment.Status = assignment.OriginalBeginDate ? 'Scheduled' : 'Projected';
  assignment.BeginDate = assignment.OriginalBeginDate;
  assignment.BeginTime = assignment.OriginalBeginTime;
  assignment.EndTime = assignment.OriginalEndTime;
  assignment.CompletedDateTime = null;
  assignment.BreakTimes = [];
  assignment.Punches = [];
}
