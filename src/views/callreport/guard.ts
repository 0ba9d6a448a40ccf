import { removeFolder } from '../../device/files';
import { closeWindow } from '../../device/lifecycle';
import { isApp } from '../../device/platform';
import { path } from '../../lib/address';
import { clock } from '../../lib/clock';
import { connection } from '../../lib/connection';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { promptDiscardChanges as promptUser } from '../common/leave-unsaved';
import type { CallReportView } from './callreport';

export const changesPending = ({ model }: CallReportView) => model.changedAfterFetch;

export const surveyChangesPending = ({ model }: CallReportView) => Boolean(model.get('Survey')?.hasPendingChanges());

export const onlyAdminTimesChangesPending = ({ model, sja }: Pick<CallReportView, 'model' | 'sja'>) =>
  sja.IsOnlyAdminTimesDirty() && !model.get('Survey')?.get('IsQandADirty');

/** The pages below the call report work on the same record. */
function isBelow({ address, sja }: CallReportView, fragment: string) {
  const pages = [
    '',
    '/survey',
    '/surveyrequiredquestions',
    '/cardmanagement',
    '/evidencelist',
    '/0/docs',
    '/assemblywork',
    '/assemblywork/add',
    '/storemanagersignature',
    '/keyrecpo',
    path`/signature/${sja.get('StoreNo')}`,
    '/signature',
  ];
  return pages.some(page => fragment === address + page);
}

export function mayLeave(page: CallReportView, fragment: string) {
  if (!isBelow(page, fragment)) {
    if (promptDiscardChanges(page)) {
      page.requestedRoute = fragment;
      return false;
    }
    if (isApp() && connection.isOnline()) void removeFolder('QandAPhoto');
    application.VUVeruda.currentCallReport = undefined;
  }
  page.startstopView.stopPendingLocationRetry();
  return true;
}

/** Periodic punches go on below the call report, and end with it. */
export function removeOnCallReportExit({ sja }: CallReportView) {
  clock.clear(sja.periodicPunchDurationInterval);
  sja.periodicPunchDurationInterval = undefined;
}

/** True when there is something to lose, and the user is asked. */
export function promptDiscardChanges(page: CallReportView) {
  const isPending = changesPending(page) || surveyChangesPending(page) || page.startstopView.currentlyWorking();
  if (page.ignorePendingChanges || !isPending) {
    removeOnCallReportExit(page);
    return false;
  }
  void askToDiscard(page);
  return true;
}

async function askToDiscard(page: CallReportView) {
  const texts = LocalizedStrings.MobileClient_Views;
  const message = page.startstopView.currentlyWorking()
    ? texts.CallReportView_DiscardWorkPeriodAndChangesPrompt
    : texts.CallReportView_DiscardChangesPrompt;
  const { CallReportView_DiscardChangesHeader: header } = texts;
  const isDiscarded = await promptUser('CallReport', 'Cancel Changes', message, header);
  if (isDiscarded === false) page.requestedRoute = undefined;
  if (!isDiscarded) return;
  page.ignorePendingChanges = true;
  onBack(page);
}

/** Leaves in the way in which the page was opened. */
export function onBack(page: CallReportView) {
  const { VUVeruda } = application;
  if (VUVeruda.currentCallReport?.closeWhenDone) {
    if (promptDiscardChanges(page)) return;
    closeWindow(); // many a browser keeps it, and the page is left all the same
  }
  if (VUVeruda.currentCallReport?.backToCalendar) {
    return VUVeruda.navigate('#calendar', { trigger: true, replace: true });
  }
  if (!page.ignorePendingChanges) reportButton('CallReport', 'Cancel CallReport');
  if (page.requestedRoute) VUVeruda.navigate(page.requestedRoute, { trigger: true, replace: true });
  else VUVeruda.back();
}

/** After a save nothing is left to lose. */
export function closeView(page: CallReportView) {
  const { VUVeruda } = application;
  page.ignorePendingChanges = true;
  if (VUVeruda.currentCallReport?.closeWhenDone) closeWindow();
  if (VUVeruda.currentCallReport?.backToCalendar) {
    VUVeruda.navigate('#calendar', { trigger: true, replace: true });
  } else VUVeruda.back();
}
