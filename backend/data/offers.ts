import type { LocalTime } from '../local-time.ts';
import { FIELD_EMPLOYEE } from './employees.ts';
import { assignmentNoOf, OFFERED_VISITS, PROVISIONAL_VISIT } from './visits.ts';
import { table } from './world.ts';

/** Work that an employee may take or turn down. */
export interface Offer {
  OpportunityNo: number;
  EmployeeNo: number;
  assignmentNo: number;
  /** Accepted, declined, or still open. */
  Response: 'A' | 'D' | '';
  EmpCompRate: number | null;
  EmpCompRateBasis: string;
  /** When the employee could do it, as a time of day. */
  proposedTime: LocalTime;
}

const RATES = [
  { EmpCompRate: 25, EmpCompRateBasis: 'Amount per Store Job', proposedTime: '' },
  { EmpCompRate: 18.5, EmpCompRateBasis: 'Amount per Hour', proposedTime: '' },
  { EmpCompRate: null, EmpCompRateBasis: 'Piece Pay', proposedTime: '09:00' },
  { EmpCompRate: 21, EmpCompRateBasis: 'Amount per Hour Rate 1', proposedTime: '' },
];

const FIRST_OFFER = 4001;

export const offers = table<Offer>(
  'Offer',
  offer => offer.OpportunityNo,
  () =>
    [...OFFERED_VISITS, PROVISIONAL_VISIT].map((visit, index) => ({
      ...(RATES[index] ?? RATES[0]),
      OpportunityNo: FIRST_OFFER + index,
      EmployeeNo: FIELD_EMPLOYEE,
      assignmentNo: assignmentNoOf(visit),
      // Somebody was faster with the last of the visits.
      Response: index === OFFERED_VISITS.length - 1 ? 'A' : '',
    })),
);
