import { clock } from '../../lib/clock';
import { LocalizedStrings } from '../../nls/localized-strings';
import { ActionLevel, reportAppActionLog, reportButton } from '../../services/app-action-log';
import { application, type OpenWork } from '../../services/application';
import { MessageBox } from '../../services/message-box';
import { pages, popups } from '../../services/screen';

/** The router first writes the refused fragment again, and a popup that opens meanwhile would not stay. */
const HISTORY_SETTLES_MS = 200;

let isAsking = false;

/** The pages that answer a refused request; a save in their way would only be refused again. */
export const isRefusalPage = (fragment: string) => ['unauthorized', 'outdated'].includes(fragment);

/** Whether the user gives up the changes; nothing while that is being asked already. */
export async function confirmDiscard(
  prompt = LocalizedStrings.MobileClient_Literals.DiscardChangesPrompt,
  header = LocalizedStrings.MobileClient_Literals.DiscardChangesHeader,
) {
  if (isAsking) return undefined;
  isAsking = true;
  const page = pages.currentPageView;
  const isRefused = page?.isSaving; // nothing else leads away from a save
  await clock.wait(HISTORY_SETTLES_MS);
  const { open } = popups;
  const parentPopup = open?.isMessage ? undefined : open; // behind a form the user would wait for ever
  const options = { ShowDiscardChangesButton: true, IsAboutPage: true, parentPopup };
  // A save that was under way may have ended, and the page with it. One that has begun meanwhile is settled first.
  const mayAsk = page === pages.currentPageView && (isRefused || !page?.isSaving);
  const isDiscarded = mayAsk && (await MessageBox.confirm(header, prompt, options));
  isAsking = false;
  return isDiscarded;
}

/** The same for pages that refuse to be left with unsaved changes. The names are for the log. */
export async function promptDiscardChanges(
  place: string,
  cancelButton = 'Cancel Discard',
  prompt = LocalizedStrings.MobileClient_Literals.DiscardChangesPrompt,
  header?: string,
) {
  const detail = `message=${prompt}.`;
  if (!isAsking) reportAppActionLog(ActionLevel.dialog, ['Dialog', place, 'promptDiscardChanges'], detail);
  const isDiscarded = await confirmDiscard(prompt, header);
  if (isDiscarded !== undefined) reportButton(place, isDiscarded ? 'Discard Changes' : cancelButton, detail);
  return isDiscarded;
}

/** Nothing of the open work is left to lose. */
export function endOpenWork() {
  const { VUVeruda } = application;
  VUVeruda.openWork?.end();
  VUVeruda.openWork = undefined;
}

/** Leaves open work for where the user was heading, if it is given up; with it go the edits of the page on screen. */
export async function askToLeave(work: OpenWork) {
  if (!(await work.confirmDiscard())) return;
  endOpenWork();
  pages.routeLocker = undefined;
  const goOn = () => application.VUVeruda.goOn();
  if (work.leave) work.leave(goOn);
  else goOn();
}

/** Edits of the open work, or of the page that the user is on: a login may cover it. */
export const hasEdits = (work?: OpenWork) =>
  Boolean(work?.isUnsaved() || (pages.authenticateView ?? pages.currentPageView)?.isUnsaved?.());

/** Whether the page on screen is left for another, and with it some open work; if not, the user has been asked. */
export function mayLeave(fragment: string, work?: OpenWork) {
  const { currentPageView: page } = pages;
  if (page?.isSaving && !isRefusalPage(fragment)) return false;
  if (work && hasEdits(work)) {
    void askToLeave(work);
    return false;
  }
  if (pages.routeLocker?.(fragment) === false) return false;
  if (work) endOpenWork();
  return true;
}
