import dayjs from 'dayjs';
import { path } from '../lib/address';
import { clock } from '../lib/clock';
import { connection } from '../lib/connection';
import type { FailedResponse } from '../lib/http';
import { AppModel } from '../models/app';
import { UserModel } from '../models/user';
import { application } from '../services/application';
import { reportErrorEx } from '../services/error-log';
import { checkUnreadUrgent } from '../services/inbox-check';
import { hideLoadingPrompt, showLoadingPrompt } from '../services/loading-prompt';
import { displayServerError } from '../services/server-errors';
import { callService } from '../services/web-service';
import { HistoryLog } from './history-log';

/** Hears true when the route under way must not go on. */
type CheckAnswer = (isCancelled: boolean) => void;

/** What is due after a login; a stored login from an earlier run asks for neither. */
export const loginState = {
  acknowledgementChecked: true,
  inboxCountChecked: true,
  /** While the checks decide, every route passes. */
  processing: false,
};

/** The last acceptance holds until the same time on the next day. */
const isAcknowledgementOutdated = (lastAccepted: unknown) =>
  !lastAccepted || !dayjs(String(lastAccepted)).add(1, 'day').isAfter(clock.now());

const isAcknowledgementDue = () =>
  AppModel.featureNumber('LoginAck') === 1 &&
  isAcknowledgementOutdated(UserModel.get('UserSettings')?.Login_Acknowledgement_Last_Accepted) &&
  !UserModel.IsThirdPartyEmployee();

/** Each check tells whether it has taken over; it then has answered, and led the user elsewhere. */
type Check = (answer: CheckAnswer) => boolean | Promise<boolean>;

function recoverWork(answer: CheckAnswer) {
  if (!HistoryLog.hasPreviousRoute()) return false;
  answer(true);
  void HistoryLog.goToPreviousRoute();
  loginState.processing = false;
  return true;
}

function askForAcknowledgement(answer: CheckAnswer) {
  if (loginState.acknowledgementChecked) return false;
  loginState.acknowledgementChecked = true;
  if (!isAcknowledgementDue()) return false;
  answer(true);
  const { VUVeruda } = application;
  const employee = UserModel.get('Employee');
  const isTracked = employee?.get('GeoLocOptInMethod') === 'Admin Opt In' && employee.GeoLocCollectionAllowed();
  VUVeruda.previousPageRoute = location.hash || undefined;
  VUVeruda.navigate(`#acknowledge/${isTracked}`, { trigger: true, replace: true });
  loginState.processing = false;
  return true;
}

async function openUrgentInbox(answer: CheckAnswer) {
  if (loginState.inboxCountChecked) return false;
  const { hasUrgentMessages } = await checkUnreadUrgent();
  loginState.inboxCountChecked = true;
  if (!hasUrgentMessages) return false;
  answer(true);
  application.VUVeruda.navigate('#inbox', { trigger: true });
  loginState.processing = false;
  return true;
}

async function openRequiredCallReport(answer: CheckAnswer) {
  const required = UserModel.get('RequiredCallReportsOnLogin')?.[0];
  if (!required) return false;
  const { VUVeruda, Authenticator } = application;
  showLoadingPrompt();
  try {
    const callReport = await callService('GET', path`callreportsbyassignment/${required}`);
    hideLoadingPrompt();
    loginState.processing = false;
    answer(true);
    VUVeruda.navigate('#home'); // so that the call report has a page to go back to
    const { StoreJobNo } = callReport as { StoreJobNo: number };
    VUVeruda.navigate(`#callreport/${StoreJobNo}/${required}`, { trigger: true });
  } catch (error) {
    hideLoadingPrompt();
    const errorResponse = error as FailedResponse;
    if (errorResponse.status === 401) {
      Authenticator.authenticate(() => void processOnLoginChecks(answer));
      return true;
    }
    answer(true); // the checks stay under way: the fetch is not repeated on every route
    const isShown = await displayServerError({
      errorResponse,
      objectName: 'Call Report (processOnLoginChecks)',
      data: `SJA: ${required}`,
      whatHappened: 'An error occurred while fetching CallReport.',
    });
    if (isShown) VUVeruda.back();
  }
  return true;
}

const checks: Check[] = [recoverWork, askForAcknowledgement, openUrgentInbox, openRequiredCallReport];

export const pendingOnLoginChecks = () =>
  HistoryLog.hasPreviousRoute(true) ||
  !loginState.acknowledgementChecked ||
  !loginState.inboxCountChecked ||
  Boolean(UserModel.get('RequiredCallReportsOnLogin')?.length);

/** Runs what is due, one check after the other, until one leads the user elsewhere. Offline everything waits. */
export async function processOnLoginChecks(answer: CheckAnswer) {
  loginState.processing = true;
  try {
    for (const check of checks) {
      if (!connection.isOnline()) break;
      if (await check(answer)) return;
    }
  } catch (error) {
    reportErrorEx(error, 'processOnLoginChecks', '', 'An error occurred in the processOnLoginChecks function.');
  }
  loginState.processing = false;
  answer(false);
}
