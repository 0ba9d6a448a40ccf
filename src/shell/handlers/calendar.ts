import { path, sameKey } from '../../lib/address';
import { connection } from '../../lib/connection';
import type { FailedResponse } from '../../lib/http';
import { AppModel } from '../../models/app';
import { StoreInfoModel } from '../../models/information';
import { UserModel } from '../../models/user';
import { disposeAddAssignmentData, releaseLocks } from '../../services/abandoned-work';
import { ActionLevel, reportAppActionLog } from '../../services/app-action-log';
import { load } from '../../services/load';
import { callService } from '../../services/web-service';
import { warnOfManyOpportunities } from '../../views/shell/calendar-warnings';
import type { RouteRun } from '../route-run';
import { parseQueryString, type QueryValues, validateCalendarTab } from '../routes';
import { fetchCode, reportHandler } from './common';
import { checkDownLoadApp } from './download-app';

const SWITCH_TEXTS = new Map([
  ['true', true],
  ['1', true],
  ['false', false],
  ['0', false],
]);

const toOptions = ({ tab, expandtimesheetsummary = '', ...others }: QueryValues<'calendar'>) => ({
  ...others,
  tab: tab && validateCalendarTab(tab),
  expandtimesheetsummary: SWITCH_TEXTS.get(expandtimesheetsummary.toLowerCase()),
});

/** Whether the user may see that employee; undefined when nobody could tell. */
async function hasAuthority(employeeno: string) {
  const answer = await load(() => callService('GET', path`checkemployee/${employeeno}`), {
    objectName: 'Check Authority Employee',
    data: `Employee: ${employeeno}`,
    whatHappened: 'An error occurred while checking authority over employee.',
  });
  return (answer as { HasAuthority: boolean } | undefined)?.HasAuthority;
}

/** Learns afresh whose calendar it is, and whether the user may look at those of others. */
async function CheckEmployeeAllowedToSeeOthers(EmployeeNo: string | number, refused: () => void) {
  const request = async () => {
    try {
      return await callService('GET', 'employee/allowedtoseeothersforemp/', { query: { EmployeeNo } });
    } catch (error) {
      if ((error as FailedResponse).status === 403) refused();
      throw error;
    }
  };
  const answer = await load(request, {
    objectName: 'Main (CheckEmployeeAllowedToSeeOthers - allowedtoseeothersforemp)',
    whatHappened: 'An error occurred while fetching EmployeeAllowedToSeeOthers.',
  });
  if (!answer) return false;
  const { IsAllowedToSeeOtherEmployees, EmployeeName } = answer as {
    IsAllowedToSeeOtherEmployees: boolean;
    EmployeeName: string;
  };
  AppModel.set({ IsAllowedToSeeOtherEmployees, calendarEmployeeName: EmployeeName });
  return true;
}

/** What the user should know once the calendar is on screen. */
async function showNews() {
  if (!AppModel.get('PromptForNewVersion')) return warnOfManyOpportunities(AppModel.get('calendarEmployeeNo'));
  AppModel.set('PromptForNewVersion', false);
  reportAppActionLog(ActionLevel.dialog, ['Dialog', 'main', 'NewVersionDialog']);
  const { NewVersionDialog } = await fetchCode(import('../../views/shell/new-version'));
  new NewVersionDialog().show();
}

async function calendar(run: RouteRun, queryString: string | null) {
  const options = toOptions(parseQueryString(queryString, 'calendar'));
  if (!(await checkDownLoadApp())) return;
  void releaseLocks();
  void disposeAddAssignmentData();
  const { employeeno } = options;
  const EmployeeNo = employeeno || AppModel.get('calendarEmployeeNo');
  reportHandler('calendar', { queryString, EmployeeNo });

  run.shell.currentTravel = undefined;
  run.shell.currentOpportunity = undefined;

  const { CalendarPage, forgetEmployee, keepEmployee } = await fetchCode(import('../../views/calendar/calendar-page'));
  if (!run.isCurrent()) return; // a failure would be told on the page opened since
  if (!connection.isOnline()) return run.show(new CalendarPage({ ...options, DisplayEmployeeSelector: false }));
  const { id: ownNumber } = UserModel.ownEmployee();
  if (employeeno && !sameKey(employeeno, ownNumber)) {
    const isAllowed = await hasAuthority(employeeno);
    if (isAllowed === false) run.shell.navigate('#unauthorized', { trigger: true, replace: true });
    if (!isAllowed) return;
  }
  if (!(await CheckEmployeeAllowedToSeeOthers(EmployeeNo ?? '', forgetEmployee))) return;
  const shownEmployee = AppModel.get('calendarEmployeeNo') || ownNumber;
  if (employeeno && !sameKey(employeeno, shownEmployee)) {
    keepEmployee({ calendarEmployeeNo: Number(employeeno), calendarEmployeeID: null, isThirdParty: null });
  }
  const page = new CalendarPage({
    ...options,
    DisplayEmployeeSelector: AppModel.get('IsAllowedToSeeOtherEmployees'),
    EmployeeName: AppModel.get('calendarEmployeeName'),
    EmployeeID: AppModel.get('calendarEmployeeID'),
    isThirdParty: AppModel.get('isThirdParty'),
  });
  run.show(page);
  if (run.isCurrent()) await showNews();
}

/** Its name stands over its calendar; nothing when it could not be fetched, which the user has been told. */
async function fetchStoreName(storeno: string) {
  if (sameKey(UserModel.get('Employee')?.get('HomeStore')?.PK, storeno)) return '';
  const store = new StoreInfoModel({ PK: Number(storeno) });
  const answer = await load(() => store.fetch(), {
    objectName: 'StoreCalendar (storeModel)',
    data: `Store: ${storeno}`,
    whatHappened: 'An error occurred while fetching StoreInfo.',
  });
  return answer ? store.get('LongName') : undefined;
}

async function storecalendar(run: RouteRun, queryString: string | null) {
  const options = parseQueryString(queryString, 'storecalendar');
  const { storeno } = options;
  const shownStore = AppModel.get('storeCalendarStoreNo');
  reportHandler('storecalendar', { queryString, StoreNo: storeno || shownStore });
  const { StoreCalendarPage, keepStore } = await fetchCode(import('../../views/calendar/store-calendar-page'));
  if (!run.isCurrent()) return;
  UserModel.ownEmployee();
  if (storeno && !sameKey(storeno, shownStore)) {
    const name = await fetchStoreName(storeno);
    if (name === undefined) return;
    keepStore(Number(storeno), name);
  }
  run.show(new StoreCalendarPage(options));
}

export const calendarHandlers = { calendar, storecalendar };
