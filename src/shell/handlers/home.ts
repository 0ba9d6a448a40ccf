import { UserModel } from '../../models/user';
import { application } from '../../services/application';
import { hideLoadingPrompt, showLoadingPrompt } from '../../services/loading-prompt';
import { pages } from '../../services/screen';
import { logout } from '../logout';
import type { RouteRun } from '../route-run';
import { fetchCode } from './common';
import { checkDownLoadApp } from './download-app';

/** Where a user lands: the page that was asked for, the calendar, or the inbox. */
async function home(run: RouteRun) {
  pages.routeLocker = undefined;
  UserModel.ownEmployee();
  if (!(await checkDownLoadApp())) return;
  const first = UserModel.HasPermission('SL_View_MyCalendar') ? '#calendar' : '#inbox';
  const target = run.shell.previousPageRoute ?? first;
  run.shell.previousPageRoute = undefined;
  run.shell.navigate(target, { trigger: true, replace: true });
}

async function login(run: RouteRun, suppressautofocus: string | null) {
  const { LoginPage } = await fetchCode(import('../../views/shell/login'));
  const isAskedAlready = application.Authenticator.authenticating && run.shell.currentPageView?.isLogin;
  if (isAskedAlready) return; // for a request that was refused at the same moment; what is typed there stays
  run.show(new LoginPage({ suppressautofocus: suppressautofocus === '1' }));
}

async function leave(run: RouteRun, suppressautofocus: string | null) {
  pages.routeLocker = undefined;
  showLoadingPrompt();
  await logout();
  hideLoadingPrompt();
  pages.forgetAuthenticateView(); // left behind an earlier login page, it would come back with the next login
  run.shell.forgetRecords();
  const target = suppressautofocus === '1' ? '#login?suppressautofocus=1' : '#login';
  run.shell.navigate(target, { trigger: true, replace: true });
}

export const homeHandlers = { home, login, logout: leave };
