import { exitApp, onBackButton } from '../device/lifecycle';
import { clock } from '../lib/clock';
import { dismissOpenDialog } from '../lib/dialog';
import { UserModel } from '../models/user';
import { LocalizedStrings } from '../nls/localized-strings';
import type { Shell } from '../services/application';
import { hideLoadingPrompt, showLoadingPrompt } from '../services/loading-prompt';
import { MessageBox } from '../services/message-box';
import { logout } from './logout';

const LONGEST_STEP_MS = 300;
const DOUBLE_TAP_MS = 400;

/**
 * Whether another page of the client lies behind; one that repeats the present one is passed over. An older browser tells
 * only that there is something.
 */
export function canGoBack() {
  const { navigation } = window;
  if (!navigation) return history.length > 1;
  const passed = navigation.entries().slice(0, navigation.currentEntry?.index);
  return passed.some(({ url }) => url !== location.href);
}

/** A browser's Back takes away a menu or a photo that lies over the page; other boxes wait for their buttons. */
export const closeMenu = () => dismissOpenDialog()?.matches(':modal') === false;

let isStepping = false;

/** One step at a time: a second one would leave the page behind as well. */
export function stepBack() {
  if (isStepping) return;
  isStepping = true;
  const arrive = () => {
    isStepping = false;
  };
  addEventListener('popstate', arrive, { once: true });
  void clock.wait(LONGEST_STEP_MS).then(arrive); // the step may end on the same entry
  closeMenu(); // one that was opened while the page was saving would take the step for itself
  history.back();
}

/** Closes what lies over the page; leaves the application from its first pages, after a question where work may go on. */
async function leaveOrGoBack(shell: Shell) {
  if (dismissOpenDialog()) return;
  const isFirstPage =
    location.hash === '#calendar' || (location.hash === '#inbox' && !UserModel.HasPermission('SL_View_MyCalendar'));
  if (location.hash === '' || location.hash === '#login') return exitApp();
  if (!isFirstPage) return shell.back();
  const { ExitApp_Title, ExitApp_Text } = LocalizedStrings.MobileClient_Main;
  if (!(await MessageBox.confirm(ExitApp_Title, ExitApp_Text))) return;
  showLoadingPrompt(); // without a good connection it takes a while, and nobody should begin anything here
  await logout();
  await exitApp().finally(hideLoadingPrompt);
}

/** Hears the phone's own button, and every element of the class "back" unless its page has dealt with the tap. */
export function listenForWaysBack(shell: Shell) {
  onBackButton(() => void leaveOrGoBack(shell));

  let tapped: Element | undefined;
  document.addEventListener('click', event => {
    const button = event.defaultPrevented ? undefined : (event.target as Element).closest('.back');
    if (!button) return;
    event.preventDefault();
    if (button === tapped) return; // a double tap: the page stays in sight until the one before has come
    tapped = button;
    void clock.wait(DOUBLE_TAP_MS).then(() => {
      tapped = undefined;
    });
    shell.back();
  });
}
