import { closeWindow } from '../../device/lifecycle';
import { isApp } from '../../device/platform';
import { path } from '../../lib/address';
import { connection } from '../../lib/connection';
import type { FailedResponse } from '../../lib/http';
import { CallReportCollection, CallReportModel } from '../../models/callreport';
import { UserModel } from '../../models/user';
import { LocalizedStrings } from '../../nls/localized-strings';
import { resetAppBrowserHistory } from '../../services/browser-history';
import { FormatOffsetDateTime } from '../../services/format';
import { load } from '../../services/load';
import { MessageBox } from '../../services/message-box';
import { displayAuthorizationError } from '../../services/server-errors';
import { callService } from '../../services/web-service';
import { openVisit } from '../../views/callreport/guard';
import { tellNotStored } from '../../views/common/fetch-call-report';
import type { AppRouter } from '../app-router';
import { strikeRequired } from '../login-checks';
import { showPage } from '../page-loading';
import type { RouteRun } from '../route-run';
import { parseQueryString } from '../routes';
import { fetchCode, reportHandler } from './common';
import { handleInvalidDeepLink } from './launch';

/** How the call report behaves when it was not opened from the calendar. */
interface CallReportFlags {
  showValidationMessages?: boolean;
  /** Another application has opened the window. */
  closeWhenDone?: boolean;
  backToCalendar?: boolean;
  showPunchesDialog?: boolean;
}

interface CallReportData {
  /** Latest end of the user's other work. */
  viewData?: string | null;
}

/** Puts the proper fragment in place of one that led here. */
export const replaceFragment = (run: RouteRun, fragment: string) => run.shell.navigate(fragment, { replace: true });

export async function tellMissingAssignment() {
  const text = LocalizedStrings.MobileClient_Views.CallReportView_AssignmentNotExistOrNoPermissions;
  await MessageBox.tell(LocalizedStrings.MobileClient_Main.ExitApp_Title, text);
}

/** The call report at hand, while its visit is open: what a page that never came has left may be out of date. */
export function heldReport({ currentCallReport, openWork }: AppRouter, crid: string, sjaid: string) {
  return openWork?.goesOnAt(path`callreport/${crid}/${sjaid}`) ? currentCallReport : undefined;
}

async function openCallReport(run: RouteRun, crid: string, sjaid: string, flags: CallReportFlags = {}) {
  UserModel.ownEmployee();
  strikeRequired(sjaid);
  reportHandler('callreport', { crno: crid, sjano: sjaid });
  const { CallReportView, ...loaders } = await fetchCode(import('../../views/callreport/callreport'));
  await showPage(run, {
    loaders,
    options: { crid, sjaid, ...flags },
    rebuild: data => new CallReportModel(data),
    currentModel: heldReport(run.shell, crid, sjaid),
    async initView(model: CallReportModel, data?: CallReportData) {
      const sja = model.getSJAByID(sjaid);
      if (!sja) {
        await tellMissingAssignment();
        closeWindow();
        run.back(); // where the window stays
        return undefined;
      }
      run.shell.currentCallReport = model;
      run.shell.openWork = openVisit({ model, sja });
      model.lastAllowedStartStopBeginDateTime = data?.viewData ? FormatOffsetDateTime(data.viewData) : null;
      return new CallReportView({ model, selectedSJA: sjaid, ...flags });
    },
  });
}

/** A way into the call report that leaves no entry of its own in the history. */
const entryWith = (flags: CallReportFlags) => (run: RouteRun, crid: string, sjaid: string) => {
  replaceFragment(run, path`#callreport/${crid}/${sjaid}`);
  return openCallReport(run, crid, sjaid, flags);
};

const opennewcallreport = entryWith({ showValidationMessages: true, closeWhenDone: false, backToCalendar: true });

export const callreportpunches = entryWith({
  showValidationMessages: false,
  closeWhenDone: false,
  backToCalendar: true,
  showPunchesDialog: true,
});

async function askForCallReport(sjaid: string) {
  return (await callService('GET', path`checkcallreport/${sjaid}`)) as { StoreJobNo: number };
}

const AUTHORIZATION = 'An error occurred while fetching Authorization for Call Report.';

/** The call report that holds an assignment, if the user may open it. */
export async function findCallReport(sjaid: string) {
  const answer = await load(() => askForCallReport(sjaid), {
    objectName: 'Main (Check Authorization CallReport)',
    whatHappened: AUTHORIZATION,
  });
  return answer && String(answer.StoreJobNo);
}

async function mobilecallreport(run: RouteRun, queryString: string | null) {
  const { assignmentid } = parseQueryString(queryString, 'callreport');
  if (!(Number(assignmentid) > 0)) return handleInvalidDeepLink(run);
  const crid = await findCallReport(assignmentid as string);
  if (crid) await opennewcallreport(run, crid, assignmentid as string);
}

/** The call reports that were taken along for offline work. */
export async function fetchStored(objectName: string) {
  const reports = new CallReportCollection([], { online: false });
  const whatHappened = 'An error occurred while fetching CallReports.';
  const answer = await load(() => reports.fetch(), { objectName, whatHappened, stays: true });
  return answer ? reports : undefined;
}

/** Leaves the first page as the only way back. */
async function startAfresh(run: RouteRun) {
  await resetAppBrowserHistory();
  run.shell.navigate('#home', { replace: true });
}

async function tellRefusal(run: RouteRun, response: FailedResponse) {
  const message = response.headers.get('reasonforforbidden');
  const header = LocalizedStrings.MobileClient_Main.Authorization_Title;
  if (message) await displayAuthorizationError({ header, message });
  await startAfresh(run);
  run.shell.navigate('#unauthorized', { trigger: true, replace: true });
}

/** The installed application was opened for this assignment alone, so a refusal leaves nothing to go back to. */
async function checkAssignment(run: RouteRun, sjaid: string) {
  try {
    return await askForCallReport(sjaid);
  } catch (error) {
    const response = error as FailedResponse;
    if (response.status === 403 && isApp()) {
      response.forbiddenResponseHandled = true;
      void tellRefusal(run, response);
    }
    throw error;
  }
}

async function findOffline(run: RouteRun, sjaid: string) {
  const reports = await fetchStored('Call Reports (assignmentcallreport - Offline)');
  const assignment = reports?.fetchAssignmentByID(sjaid);
  if (!reports || assignment) return assignment?.get('StoreJobNo');
  await tellNotStored();
  await startAfresh(run);
  run.shell.goHome();
  return undefined;
}

/** The way in from outside with nothing but an assignment. */
async function assignmentcallreport(run: RouteRun, sjaid: string) {
  const failure = {
    objectName: 'AssignmentCallReport (Check Authorization CallReport)',
    whatHappened: AUTHORIZATION,
  };
  const crid = connection.isOnline()
    ? (await load(() => checkAssignment(run, sjaid), failure))?.StoreJobNo
    : await findOffline(run, sjaid);
  if (!crid) return;
  await startAfresh(run);
  run.shell.navigate(path`#callreport/${crid}/${sjaid}`, { trigger: true });
}

async function findByAssignment(run: RouteRun, parentno: string) {
  const objectName = 'Call Report (admintime - Offline)';
  if (connection.isOnline()) {
    const report = new CallReportModel();
    const whatHappened = 'An error occurred while fetching CallReports.';
    const answer = await load(() => report.fetchByAssignment(parentno), { objectName, whatHappened });
    return answer ? report : undefined;
  }
  const reports = await fetchStored(objectName);
  const report = reports?.fetchCallReportAndAssignment(parentno)?.[0];
  if (reports && !report) {
    await tellNotStored();
    run.back();
  }
  return report;
}

async function admintime(run: RouteRun, parentno: string) {
  reportHandler('admintime', { parentno });
  const report = await findByAssignment(run, parentno);
  if (!report) return;
  run.shell.currentCallReport = report;
  run.shell.navigate(path`#admin/${report.id}/${parentno}`, { trigger: true, replace: true });
}

async function admin(run: RouteRun, crid: string, sjaid: string) {
  reportHandler('admin', { crno: crid, sjano: sjaid });
  const { getLoadData } = await fetchCode(import('../../views/callreport/callreport'));
  const { adminView } = await fetchCode(import('../../views/callreport/admin'));
  await showPage(run, {
    loaders: { getLoadData },
    options: { crid, sjaid },
    rebuild: data => new CallReportModel(data),
    async initView(model: CallReportModel) {
      if (!model.getSJAByID(sjaid)) {
        await tellMissingAssignment();
        run.back();
        return undefined;
      }
      run.shell.currentCallReport = model;
      return new adminView({ model, selectedSJA: sjaid });
    },
  });
}

export const callReportHandlers = {
  callreport: (run: RouteRun, crid: string, sjaid: string) => openCallReport(run, crid, sjaid),
  callreportvalidation: entryWith({ showValidationMessages: true }),
  callreportexternal: entryWith({ showValidationMessages: true, closeWhenDone: true }),
  opennewcallreport,
  mobilecallreport,
  assignmentcallreport,
  admintime,
  admin,
};
