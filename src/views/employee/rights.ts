import { sameKey } from '../../lib/address';
import type { AppSessionModel } from '../../models/app-session';
import { UserModel } from '../../models/user';

const isOwn = (employeeNo: unknown) => sameKey(employeeNo, UserModel.get('Employee')?.id);
const mayViewOthers = () => UserModel.HasPermission('ViewEmployeeInfo');

export const mayViewEmployee = (employeeNo: unknown) => isOwn(employeeNo) || mayViewOthers();

export const mayViewSession = (session: AppSessionModel) =>
  sameKey(session.get('RdUserNo'), UserModel.get('RDUserNo')) || mayViewOthers();

const managesAllSkills = (employeeNo: unknown) => isOwn(employeeNo) || UserModel.HasPermission('Manage_EmployeeSkills');
const managesSomeSkills = () => UserModel.HasPermission('Manage_ManagerAssigned_EmployeeSkills');

/** There are skills that the user may give to the employee. */
export const mayManageSkills = (employeeNo: unknown) => managesAllSkills(employeeNo) || managesSomeSkills();

/** The user may give, change and take this one. */
export const mayManageSkill = (employeeNo: unknown, { ManagerAssigned }: { ManagerAssigned?: boolean }) =>
  managesAllSkills(employeeNo) || (managesSomeSkills() && ManagerAssigned === true);
