import { type LocalTime, plusDays, plusMinutes } from '../local-time.ts';
import { users } from './users.ts';
import { table } from './world.ts';

/** One use of the application, from login to logout. */
export interface AppSession {
  PK: number;
  RdUserNo: number;
  AppUserName: string;
  LoginDateTime: LocalTime;
  LogoutDateTime: LocalTime;
  UserAgent: string;
}

const SESSIONS_OF_A_USER = 12;
const DAYS_BETWEEN = 4;
const PHONE = 'Mozilla/5.0 (Linux; Android 14; Demo phone)';

export const appSessions = table<AppSession>(
  'Session',
  ({ PK }) => PK,
  world =>
    [...users(world).values()].flatMap(({ RDUserNo, name }, user) =>
      Array.from({ length: SESSIONS_OF_A_USER }, (_, index) => {
        const LoginDateTime = plusMinutes(plusDays(world.madeAt, -index * DAYS_BETWEEN - 1), -7 * index);
        return {
          PK: 77_001 + user * SESSIONS_OF_A_USER + index,
          RdUserNo: RDUserNo,
          AppUserName: name,
          LoginDateTime,
          LogoutDateTime: plusMinutes(LoginDateTime, 480),
          UserAgent: PHONE,
        };
      }),
    ),
);
