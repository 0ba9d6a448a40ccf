import { at, type LocalTime, plusDays, weekday } from '../local-time.ts';
import { FIELD_EMPLOYEE } from './employees.ts';
import { assignmentNoOf } from './visits.ts';
import { table } from './world.ts';

/** Pay that is neither time nor miles. */
export interface OtherPay {
  No: number;
  EmployeeNo: number;
  AssignmentNo: number | null;
  BitmapName: string;
  ExpenseType: string;
  Description: string;
  ExpenseDate: LocalTime;
  /** "" while unpaid. */
  PaidDate: LocalTime;
  Quantity: number;
  Rate: number;
}

const WEEKS = 4;
const DAYS_OF_A_WEEK = 7;
const MONDAY = 1;

export const otherPay = table<OtherPay>(
  'Other pay',
  ({ No }) => No,
  ({ madeAt }) => {
    const monday = plusDays(at(madeAt, '00:00'), MONDAY - weekday(madeAt));
    return Array.from({ length: WEEKS }, (_, week): OtherPay[] => {
      const ExpenseDate = plusDays(monday, -week * DAYS_OF_A_WEEK);
      const item = { EmployeeNo: FIELD_EMPLOYEE, ExpenseDate, PaidDate: week ? plusDays(ExpenseDate, 11) : '' };
      return [
        {
          ...item,
          No: 900 + week * 2,
          AssignmentNo: null,
          BitmapName: 'IconTime',
          ExpenseType: 'Phone',
          Description: 'Weekly phone allowance',
          Quantity: 1,
          Rate: 5,
        },
        {
          ...item,
          No: 901 + week * 2,
          AssignmentNo: assignmentNoOf(0),
          BitmapName: 'IconCallReportScheduled',
          ExpenseType: 'Material',
          Description: 'Amount per assignment',
          Quantity: 2,
          Rate: 3.5,
        },
      ];
    }).flat();
  },
);

/** A day of an employee whose time a manager has approved. */
interface Approval {
  No: number;
  EmployeeNo: number;
  day: LocalTime;
}

export const approvals = table<Approval>('Approval', ({ No }) => No);
