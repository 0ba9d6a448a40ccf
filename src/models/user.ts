import { FailedResponse } from '../lib/http';
import type { Json } from '../lib/plain';
import { application } from '../services/application';
import { displayServerError, type ErrorResponse } from '../services/server-errors';
import type { EmployeeModel } from './employee';
import { StoredState } from './stored-state';

export interface User {
  Employee: EmployeeModel;
  Permissions: Record<string, string | number>;
  UserSettings: Record<string, string | number | boolean>;
  /** Keys of assignments whose call reports open right after the login. */
  RequiredCallReportsOnLogin: number[];
  RDUserNo: number;
  TurnOffSignatureNag: boolean;
  IgnoreWarnings: boolean;
}

const EDIT_EMPLOYEE = [
  'EditEmployeeInfo',
  'EditEmployeeProfile',
  'EditHomeStore',
  'EditHRInfo',
  'EditOtherFields',
  'EditPayrollInfo',
  'EditPayrollInfoAndADP',
  'EditPersonAddress',
  'EditPersonEAddress',
  'EditPersonPhone',
  'EditPersonTax',
];
const VIEW_EMPLOYEE = [
  'ViewPayrollInfo',
  'ViewHRInfo',
  'ViewPersonAddress',
  'ViewPersonEAddress',
  'ViewPersonPhone',
  'ViewOtherFields',
  'ViewPersonTax',
  'ViewEmployeeInfo',
  'ViewHomeStore',
  'ViewEmployeeProfile',
];

/** A right is granted by a value that begins with a whole number other than 0. */
export const isGranted = (value: unknown) => Boolean(Number.parseInt(String(value), 10));

/** The user of the last login, with the rights that came with it. */
class UserRecord extends StoredState<User> {
  protected readonly place = { store: 'User', key: 'current' };

  protected override async revive({ Employee, ...others }: Json) {
    if (!Employee) return others;
    const { EmployeeModel } = await import('./employee');
    return { ...others, Employee: new EmployeeModel(Employee) };
  }

  /** For pages that work for the user's own employee: without one their route asks for a login, and then runs again. */
  ownEmployee() {
    const employee = this.get('Employee');
    if (!employee) throw new FailedResponse(401, 'No employee is logged in');
    return employee;
  }

  HasPermission(name: string) {
    return isGranted(this.get('Permissions')?.[name]);
  }

  IsThirdPartyEmployee() {
    return this.get('Employee')?.IsThirdPartyEmployee() ?? false;
  }

  HasPermissionToEditEmployee() {
    return EDIT_EMPLOYEE.some(name => this.HasPermission(name));
  }

  HasPermissionToViewEmployee() {
    return this.HasPermissionToEditEmployee() || VIEW_EMPLOYEE.some(name => this.HasPermission(name));
  }

  requestHeaders() {
    return { PXRDUserNo: String(this.get('RDUserNo') ?? 0) };
  }

  override toJSON() {
    return { ...super.toJSON(), IgnoreWarnings: false };
  }

  protected override writeFailed(error: unknown) {
    const errorResponse = error as ErrorResponse;
    if (errorResponse.status === 401) application.Authenticator.authenticate();
    else void displayServerError({ errorResponse, objectName: 'User' });
  }
}

export const UserModel = new UserRecord();
export type UserModel = typeof UserModel;
