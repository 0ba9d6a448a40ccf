import type { LocalTime } from '../local-time.ts';
import { demoPassword } from '../settings.ts';
import { assignmentNoOf, REQUIRED_VISIT } from './visits.ts';
import { table } from './world.ts';

type Role = 'employee' | 'manager';

export interface User {
  RDUserNo: number;
  name: string;
  password: string;
  role: Role;
  /** 0: an account without an employee. */
  EmployeeNo: number;
  /** Why this account cannot log in. */
  failureReason?: number;
  /** Assignments whose call reports must be seen to before anything else. */
  requiredAssignments: number[];
  acknowledged: LocalTime | string;
  alerts: Record<string, string>;
}

const ACCOUNT_LOCKED = 101;
/** This refusal ends as soon as the browser's other login is ended. */
export const OTHER_USER_IN_BROWSER = 108;

export const users = table<User>(
  'User',
  user => user.RDUserNo,
  () => {
    const user = (RDUserNo: number, name: string, EmployeeNo: number, more?: Partial<User>): User => ({
      RDUserNo,
      name,
      password: demoPassword(),
      role: 'employee',
      EmployeeNo,
      requiredAssignments: [],
      acknowledged: '',
      alerts: { ShowPXLocationServicesAlert: '1', ShowPXLocationComplianceAlert: '1' },
      ...more,
    });
    const refusedUsers = Array.from({ length: OTHER_USER_IN_BROWSER - ACCOUNT_LOCKED + 1 }, (_, index) => {
      const failureReason = ACCOUNT_LOCKED + index;
      return user(9200 + index, `refused${failureReason}`, 42, { failureReason });
    });
    return [
      user(9001, 'mara', 42),
      user(9002, 'ruth', 17, { role: 'manager' }),
      user(9003, 'toby', 58),
      user(9004, 'office', 0),
      user(9005, 'lea', 63, { requiredAssignments: [assignmentNoOf(REQUIRED_VISIT)] }),
      ...refusedUsers,
    ];
  },
);
