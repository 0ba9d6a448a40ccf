import dayjs from 'dayjs';
import { path, sameKey } from '../lib/address';
import { clock } from '../lib/clock';
import { connection } from '../lib/connection';
import { AppModel } from '../models/app';
import { UserModel } from '../models/user';
import { application } from '../services/application';
import { ask } from '../services/ask';
import { reportErrorEx } from '../services/error-log';
import { checkUnreadUrgent } from '../services/inbox-check';
import { hideLoadingPrompt, showLoadingPrompt } from '../services/loading-prompt';
import { callService } from '../services/web-service';
import { parseRoute } from './routes';

/** What is due after a login; a stored login from an earlier run asks for neither. */
export const loginState = {
  acknowledgementChecked: true,
  inboxCountChecked: true,
};

/** The last acceptance holds until the same time on the next day. */
const isAcknowledgementOutdated = (lastAccepted: unknown) =>
  !lastAccepted || !dayjs(String(lastAccepted)).add(1, 'day').isAfter(clock.now());

const isAcknowledgementDue = () =>
  AppModel.featureNumber('LoginAck') === 1 &&
  isAcknowledgementOutdated(UserModel.get('UserSettings')?.Login_Acknowledgement_Last_Accepted) &&
  !UserModel.IsThirdPartyEmployee();

function askForAcknowledgement() {
  if (loginState.acknowledgementChecked) return false;
  loginState.acknowledgementChecked = true;
  if (!isAcknowledgementDue()) return false;
  const { VUVeruda } = application;
  const employee = UserModel.get('Employee');
  const isTracked = employee?.get('GeoLocOptInMethod') === 'Admin Opt In' && employee.GeoLocCollectionAllowed();
  VUVeruda.previousPageRoute = location.hash || undefined;
  VUVeruda.navigate(`#acknowledge/${isTracked}`, { trigger: true, replace: true });
  return true;
}

async function openUrgentInbox() {
  if (loginState.inboxCountChecked) return false;
  showLoadingPrompt();
  const { hasUrgentMessages } = await checkUnreadUrgent().finally(hideLoadingPrompt);
  loginState.inboxCountChecked = true;
  if (hasUrgentMessages) application.VUVeruda.navigate('#inbox', { trigger: true });
  return hasUrgentMessages;
}

/** Visits that the firm asks for right after a login; who may open none is not sent there. */
const requiredVisits = () =>
  (UserModel.HasPermission('EditCallReport') && UserModel.get('RequiredCallReportsOnLogin')) || [];

/** The user has been led to a required visit: nobody is sent there twice, whatever comes of it. */
export function strikeRequired(sjaid?: string | number) {
  const required = requiredVisits();
  const index = required.findIndex(assignment => sameKey(assignment, sjaid));
  if (index >= 0) UserModel.set('RequiredCallReportsOnLogin', required.toSpliced(index, 1));
}

/** The visit that is open counts as well, also when its page stays over a login. */
export const strikeOpenVisit = () => {
  const [, , sjaid] = location.hash.split('/');
  if (parseRoute(location.hash) === 'callreport') strikeRequired(sjaid);
};

async function openRequiredCallReport() {
  const [required] = requiredVisits();
  if (!required) return false;
  strikeRequired(required);
  const { VUVeruda } = application;
  const callReport = await ask(() => callService('GET', path`callreportsbyassignment/${required}`), {
    objectName: 'Call Report (processOnLoginChecks)',
    data: `SJA: ${required}`,
    whatHappened: 'An error occurred while fetching CallReport.',
    goesBack: true,
  });
  if (!callReport) return true;
  VUVeruda.navigate('#home'); // so that the call report has a page to go back to
  const { StoreJobNo } = callReport as { StoreJobNo: number };
  VUVeruda.navigate(`#callreport/${StoreJobNo}/${required}`, { trigger: true });
  return true;
}

/** Each tells whether it has led the user elsewhere. */
const checks = [askForAcknowledgement, openUrgentInbox, openRequiredCallReport];

/** Offline everything waits. */
export const pendingOnLoginChecks = () =>
  connection.isOnline() &&
  !(loginState.acknowledgementChecked && loginState.inboxCountChecked && !requiredVisits().length);

/** Runs what is due, one check after the other; true when one has led the user elsewhere. */
export async function processOnLoginChecks() {
  try {
    for (const check of checks) if (await check()) return true;
  } catch (error) {
    reportErrorEx(error, 'processOnLoginChecks', '', 'An error occurred in the processOnLoginChecks function.');
  }
  return false;
}
