import { DataRecord } from '../lib/record';
import { RecordList } from '../lib/record-list';

export interface AppSession {
  PK: number;
  /** The user's number, which the login answer names `RDUserNo`. */
  RdUserNo: number;
  AppUserName: string;
  OSUserName: string;
  OSDomainName: string;
  LoginDateTime: string;
  ServerLoginDateTime: string;
  LogoutDateTime: string;
  ClosedDateTime: string;
  OSMachineName: string;
  AppEXEName: string;
  OSVersion: string;
  MDACVersion: string;
  AppInfo: string;
  UserHostAddress: string;
  UrlReferrer: string;
  UserAgent: string;
}

/** One login of a user. */
export class AppSessionModel extends DataRecord<AppSession> {
  static override readonly path = 'appsession/';
}

/** The logins of one employee. */
export class AppSessionCollection extends RecordList<AppSessionModel> {
  static override readonly record = AppSessionModel;
  static override readonly path = 'appsession/';
}
