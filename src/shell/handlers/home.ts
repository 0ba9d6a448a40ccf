import { UserModel } from '../../models/user';
import { hideLoadingPrompt, showLoadingPrompt } from '../../services/loading-prompt';
import { pages } from '../../services/screen';
import type { AppRouter } from '../app-router';
import { logout } from '../logout';
import { checkDownLoadApp } from './download-app';

/** Where a user lands: the page that was asked for, the calendar, or the inbox. */
async function home(shell: AppRouter) {
  pages.routeLocker = undefined;
  UserModel.ownEmployee();
  if (!(await checkDownLoadApp())) return;
  const first = UserModel.HasPermission('SL_View_MyCalendar') ? '#calendar' : '#inbox';
  const target = shell.previousPageRoute ?? first;
  shell.previousPageRoute = undefined;
  shell.navigate(target, { trigger: true, replace: true });
}

async function login(shell: AppRouter, suppressautofocus: string | null) {
  const { LoginPage } = await import('../../views/shell/login');
  shell.changePage(new LoginPage({ suppressautofocus: suppressautofocus === '1' }));
}

async function leave(shell: AppRouter, suppressautofocus: string | null) {
  pages.routeLocker = undefined;
  showLoadingPrompt();
  await logout();
  hideLoadingPrompt();
  shell.forgetRecords();
  const target = suppressautofocus === '1' ? '#login?suppressautofocus=1' : '#login';
  shell.navigate(target, { trigger: true, replace: true });
}

export const homeHandlers = { home, login, logout: leave };
