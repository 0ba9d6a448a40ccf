import dayjs from 'dayjs';
import { withQuery } from '../lib/address';
import { clock } from '../lib/clock';
import { DataRecord, type Transfer } from '../lib/record';
import { RecordList } from '../lib/record-list';
import { FormatOffsetDateTime } from '../services/format';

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
  /** The range that is read, the last two months unless a page names another. */
  fromDate = FormatOffsetDateTime(dayjs(clock.now()).subtract(2, 'month'));
  toDate = FormatOffsetDateTime(clock.now());

  fetchWithDateRange(options?: Transfer) {
    const url = withQuery(this.url(), { FromDate: this.fromDate, ToDate: this.toDate });
    return this.fetch({ ...options, url, reset: true });
  }
}
