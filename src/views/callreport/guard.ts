import { removeFolder } from '../../device/files';
import { closeWindow } from '../../device/lifecycle';
import { isApp } from '../../device/platform';
import { path } from '../../lib/address';
import { clock } from '../../lib/clock';
import { connection } from '../../lib/connection';
import type { Key } from '../../lib/record-store';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { application, type OpenWork } from '../../services/application';
import { endOpenWork, promptDiscardChanges } from '../common/leave-unsaved';
import type { CallReportView } from './callreport';
import { isOrderChanged } from './work-order';

/** What a page of the call report works on. */
type Visit = Pick<CallReportView, 'model' | 'sja'>;

export const changesPending = ({ model }: Pick<Visit, 'model'>) => model.changedAfterFetch;

export const surveyChangesPending = ({ model }: Pick<Visit, 'model'>) =>
  Boolean(model.get('Survey')?.hasPendingChanges());

/** Nobody has worked here yet. Answers that wait with the call report may be those of another visit. */
export const onlyAdminTimesChangesPending = ({ model, sja }: Visit) =>
  sja.IsOnlyAdminTimesDirty() &&
  ![model.get('Survey'), ...model.tasksOf(sja.id as Key)].some(survey => survey?.hasPendingChanges());

const isWorking = ({ model }: Visit) => model.currentStartTime !== null;

/** Numbers or a signature that wait on their own page, or behind a look at the items. */
const isPageEdited = ({ model }: Visit) =>
  Boolean(model.get('HasKeyRecPOChanges') || model.get('Signature')?.changedAfterFetch);

const isUnsaved = (visit: Visit) =>
  [changesPending, surveyChangesPending, isWorking, isOrderChanged, isPageEdited].some(isPending => isPending(visit));

function confirmDiscard(visit: Visit) {
  const texts = LocalizedStrings.MobileClient_Views;
  const message = isWorking(visit)
    ? texts.CallReportView_DiscardWorkPeriodAndChangesPrompt
    : texts.CallReportView_DiscardChangesPrompt;
  return promptDiscardChanges('CallReport', 'Cancel Changes', message, texts.CallReportView_DiscardChangesHeader);
}

function end(visit: Visit) {
  removeOnCallReportExit(visit);
  if (isApp() && connection.isOnline()) void removeFolder('QandAPhoto');
  application.VUVeruda.currentCallReport = undefined;
}

/** Leaves in the way in which the page was opened. Many a browser keeps the window, so the page is left all the same. */
function leave({ model }: Pick<Visit, 'model'>, step: () => void) {
  if (model.closeWhenDone) closeWindow();
  if (model.backToCalendar) application.VUVeruda.navigate('#calendar', { trigger: true, replace: true });
  else step();
}

/** The visit, which its own page and those below share. */
export function openVisit(visit: Visit): OpenWork {
  const address = path`callreport/${visit.model.id}/${visit.sja.id}`;
  return {
    goesOnAt: fragment => fragment === address || fragment.startsWith(`${address}/`),
    isUnsaved: () => isUnsaved(visit),
    confirmDiscard: () => confirmDiscard(visit),
    end: () => end(visit),
    leave: goOn => leave(visit, goOn),
  };
}

/** Periodic punches go on below the call report, and end with it. */
export function removeOnCallReportExit({ sja }: Pick<Visit, 'sja'>) {
  clock.clear(sja.periodicPunchDurationInterval);
  sja.periodicPunchDurationInterval = undefined;
}

/** Who has something to lose is asked on the way. */
export function onBack(page: CallReportView) {
  const { VUVeruda } = application;
  const back = () => VUVeruda.back();
  if (!page.model.backToCalendar) reportButton('CallReport', 'Cancel CallReport');
  if (isUnsaved(page)) back();
  else leave(page, back);
}

/** After a save nothing is left to lose. */
export function closeView(page: CallReportView) {
  page.isSaving = false;
  endOpenWork();
  leave(page, () => application.VUVeruda.back());
}
