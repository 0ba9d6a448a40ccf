import { appSessions } from '../data/app-sessions.ts';
import { featureSettings } from '../data/feature-settings.ts';
import { permissionsOf } from '../data/permissions.ts';
import { OTHER_USER_IN_BROWSER, type User, users } from '../data/users.ts';
import type { World } from '../data/world.ts';
import { error, refused, saved } from '../saving.ts';
import type { Service } from '../service.ts';
import { cookieOf, SESSION_COOKIE, sessionIdOf, startSession } from '../sessions.ts';
import type { Standin } from '../standin.ts';

const WRONG_NAME_OR_PASSWORD = 105;
const SHORTEST_PASSWORD = 5;

interface Login {
  Username: string;
  Password: string;
}

const findUser = (world: World, name = '') => [...users(world).values()].find(user => user.name === name.toLowerCase());

function refusalOf(user: User | undefined, { Password }: Login): number | undefined {
  if (user?.password !== Password) return WRONG_NAME_OR_PASSWORD;
  return user.failureReason;
}

/** The settings keep their client names; the device reads them as texts. */
const settingsOf = ({ acknowledged, alerts }: User) => ({
  Login_Acknowledgement_Last_Accepted: acknowledged,
  ...alerts,
  dlg_Reassign_AssignmentEmployeePicker_ddlCandidatesToShow: '20',
  dlg_Reassign_AssignmentEmployeePicker_ddlDistanceFromStore: '50',
  dlg_Reassign_AssignmentEmployeePicker_ddlTeamDistrict: '0',
  dlg_Reassign_AssignmentEmployeePicker_chkIgnoreSkills: 'False',
  dlg_Reassign_AssignmentEmployeePicker_chkIgnoreAvailability: 'False',
  dlg_Reassign_AssignmentEmployeePicker_chkShowInactive: 'False',
  dlg_Reassign_AssignmentEmployeePicker_optSortBy: 'Default',
  dlg_Reassign_AssignmentEmployeePicker_chkSort: 'True',
});

export default function session(service: Service, standin: Standin) {
  service.open.post<Login>('auth/', call => {
    standin.beginDay(call.now);
    const user = findUser(call.world, call.body.Username);
    const FailureReason = refusalOf(user, call.body);
    if (!user || FailureReason) return { Authenticated: false, FailureReason };

    const AppSessionNo = call.world.newKey();
    appSessions(call.world).add({
      PK: AppSessionNo,
      RdUserNo: user.RDUserNo,
      AppUserName: user.name,
      LoginDateTime: call.now,
      LogoutDateTime: '',
      UserAgent: call.request.headers['user-agent'] ?? '',
    });
    const aheadMs = Date.parse(`${call.now}Z`) - Date.now();
    const { id } = startSession(standin.sessions, { RDUserNo: user.RDUserNo, AppSessionNo, aheadMs });
    call.reply.header('set-cookie', `${SESSION_COOKIE}=${id}; Path=/svc/; HttpOnly; SameSite=Strict`);
    return {
      Authenticated: true,
      FailureReason: 0,
      SessionID: id,
      EmployeeNo: user.EmployeeNo,
      RDUserNo: user.RDUserNo,
      AppSessionNo,
      TimeInterval: Number(featureSettings.TimeInterval),
      NewVersionAvailable: false,
      ShortDatePattern: 'M/d/yyyy',
      LongDatePattern: 'dddd, MMMM d, yyyy',
      RequiredCallReportsOnLogin: user.requiredAssignments,
      Features: JSON.stringify(featureSettings),
      Permissions: JSON.stringify(permissionsOf(user)),
      UserSettings: JSON.stringify(settingsOf(user)),
    };
  });

  /** Logs out; without a token it answers the question whether to end the browser's other login. */
  service.open.delete('auth/', call => {
    for (const id of [sessionIdOf(call.request), cookieOf(call.request)]) {
      const appSession = appSessions(call.world).get(standin.sessions.get(id ?? '')?.AppSessionNo ?? 0);
      if (appSession) appSession.LogoutDateTime = call.now;
      standin.sessions.delete(id ?? '');
    }
    if (call.request.url.includes('?')) return;
    for (const user of users(call.world).values())
      if (user.failureReason === OTHER_USER_IN_BROWSER) user.failureReason = undefined;
  });

  service.open.get('auth/', call => standin.sessions.has(sessionIdOf(call.request) ?? ''));
  service.put('registerToken/', () => {});
  service.open.post('errors_new/', () => {});
  service.open.post('appactions_new/', () => {});

  service.post<string>('loginacknowledgement/', call => {
    call.user.acknowledged = call.body;
  });

  service.post<{ name: string; value: string | number }>('inappalerts/', ({ user, body }) => {
    user.alerts[body.name] = String(body.value);
  });

  service.post<{ OldPassword: string; NewPassword: string; NewPasswordConfirm: string }>(
    'changepassword/',
    ({ user, body }) => {
      if (body.OldPassword !== user.password) return refused([error('The old password is not correct.')]);
      if (body.NewPassword.length < SHORTEST_PASSWORD)
        return refused([error(`The new password needs at least ${SHORTEST_PASSWORD} characters.`)]);
      if (body.NewPassword !== body.NewPasswordConfirm)
        return refused([error('The new password and its confirmation differ.')]);
      user.password = body.NewPassword;
      return saved();
    },
  );

  /** Tells nobody whether the name exists. */
  service.open.post('forgotpassword/', () => saved());
}
