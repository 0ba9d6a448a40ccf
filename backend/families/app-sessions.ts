import { type AppSession, appSessions } from '../data/app-sessions.ts';
import { requirePermission } from '../data/permissions.ts';
import { users } from '../data/users.ts';
import { dayOf, localTime, plusDays } from '../local-time.ts';
import { type Call, collection, type Service } from '../service.ts';

const sessionRecord = (session: AppSession) => ({
  ...session,
  ServerLoginDateTime: session.LoginDateTime,
  ClosedDateTime: session.LogoutDateTime,
  OSUserName: session.AppUserName,
  OSDomainName: '',
  OSMachineName: 'Demo phone',
  AppEXEName: 'Mobile client',
  OSVersion: 'Android 14',
  MDACVersion: '',
  AppInfo: '5.2408.0.1826',
  UserHostAddress: '192.0.2.17',
  UrlReferrer: '',
});

/** The client writes a day as its language does, and only English puts the month first. */
function dayIn({ query, request }: Call, name: string) {
  const isDayFirst = /^(es|fr)/.test(request.headers['accept-language'] ?? '');
  return localTime(isDayFirst ? query(name).replace(/^(\d\d)\/(\d\d)\//, '$2/$1/') : query(name));
}

function requireOwn({ user }: Call, rdUserNo: number | undefined) {
  if (rdUserNo !== user.RDUserNo) requirePermission(user, 'ViewEmployeeInfo');
}

export default function appSessionFamily(service: Service) {
  service.get('appsession/', call => {
    const employeeNo = Number(call.query('employeeno')) || call.user.EmployeeNo;
    const [user] = users(call.world).where(({ EmployeeNo }) => EmployeeNo === employeeNo);
    requireOwn(call, user?.RDUserNo);
    const from = dayIn(call, 'fromdate');
    const to = dayIn(call, 'todate');
    const sessions = appSessions(call.world).where(
      ({ RdUserNo, LoginDateTime }) =>
        RdUserNo === user?.RDUserNo && LoginDateTime >= from && (!to || LoginDateTime < plusDays(dayOf(to), 1)),
    );
    const newestFirst = sessions.sort((one, other) => other.LoginDateTime.localeCompare(one.LoginDateTime));
    return collection(newestFirst.map(sessionRecord));
  });

  service.get('appsession/:session', call => {
    const session = appSessions(call.world).need(call.number('session'));
    requireOwn(call, session.RdUserNo);
    return sessionRecord(session);
  });
}
