import { Refusal } from '../refusal.ts';
import type { User } from './users.ts';

const EVERYBODY = [
  'SL_View_MyCalendar',
  'SL_View_StoreCalendar',
  'EditCallReport',
  'SL_View_Opportunities',
  'SL_Allow_RepWhoWhereWhen_Scheduling',
  'AllowAddTimeOffEmployee',
  'Edit_Schedule_Availability',
  'ViewEmployeeExpenses',
  'Manage_EmployeeSkills',
  'ViewPayrollInfo',
  'ViewPersonAddress',
  'ViewPersonPhone',
  'ViewPersonEAddress',
  'ViewOtherFields',
  'ViewHomeStore',
  'ViewOwnPerformanceMetrics',
  'AllowDisableLocationServicesAlert',
  'AllowDisableLocationComplianceAlert',
  'RequestGeocodeRecalculate',
] as const;

const MANAGERS = [
  'Reassign',
  'OverrideMgrWhenDateTime',
  'Allow_Approve',
  'SL_View_Audit_History',
  'Survey_Allow_QandAEditLock',
  'Manage_ManagerAssigned_EmployeeSkills',
  'ViewContactNote',
  'EditContactNote',
  'ViewEmployeeInfo',
  'ViewAnothersPerformanceMetrics',
  'EditAddressCarrierRouteRegion',
  'EditAddressLatitudeLongitude',
] as const;

export type Permission = (typeof EVERYBODY)[number] | (typeof MANAGERS)[number];

const granted = (user: User): readonly Permission[] =>
  user.role === 'manager' ? [...EVERYBODY, ...MANAGERS] : EVERYBODY;

export const permissionsOf = (user: User) => Object.fromEntries(granted(user).map(name => [name, '1']));

export function requirePermission(user: User, permission: Permission) {
  if (!granted(user).includes(permission)) throw new Refusal(403, 'You are not allowed to do this.');
}

/** A manager's word counts for everybody here; others look after themselves. */
export const hasAuthority = (user: User, employeeNo: number | null) =>
  user.role === 'manager' || employeeNo === user.EmployeeNo;

export function requireAuthority(user: User, employeeNo: number | null) {
  if (!hasAuthority(user, employeeNo)) throw new Refusal(403, 'You may not see the data of this employee.');
}

/** Requests name an employee only when it is not the user. */
export function chosenEmployee(user: User, employeeNo?: number | string | null): number {
  const chosen = Number(employeeNo) || user.EmployeeNo;
  requireAuthority(user, chosen);
  return chosen;
}
