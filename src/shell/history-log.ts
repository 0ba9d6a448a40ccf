import { isApp } from '../device/platform';
import { AppStateModel, type Kept } from '../models/appstate';
import { LocalizedStrings } from '../nls/localized-strings';
import { application } from '../services/application';
import { MessageBox } from '../services/message-box';
import { pages } from '../services/screen';
import { ModelListener } from './model-listener';
import { parseRoute, preservedLocalDataRoutes, savedLocalDataRoutes } from './routes';

const editViewHistory = () => (AppStateModel.get('EditViewHistory') || '').split(',').filter(Boolean);

/** The edit pages on the way to the next one, as the record has them; a step back shortens it. */
function wayTo(fragment: string) {
  const passed = editViewHistory();
  const last = AppStateModel.get('CurrentView');
  if (passed.at(-1) === fragment) passed.pop();
  else if (last && last !== fragment) passed.push(last);
  return passed.join() || undefined;
}

/** Whether there is work that no page of this run holds. */
const isWaiting = () =>
  isApp() && AppStateModel.get('AllowPreviousView') === true && Boolean(AppStateModel.get('CurrentView'));

function forget(EditViewHistory?: string) {
  ModelListener.forgetChanges();
  AppStateModel.replacePage({ EditViewHistory });
}

let offer: Promise<boolean> | undefined;
/** The user has asked for the work that waits, and its page is on its way. */
let isAskedBack = false;

async function offerPreviousRoute() {
  isAskedBack = false;
  const { RecoverView_Title, RecoverView_Text } = LocalizedStrings.MobileClient_Main;
  const isWanted = await MessageBox.confirm(RecoverView_Title, RecoverView_Text);
  if (isWanted) HistoryLog.loadPreviousRoute();
  else HistoryLog.clearLocalData();
  return isWanted;
}

/**
 * Keeps the edit page on screen with its work, and the edit pages on the way there, so that they can be offered after a
 * crash. A page on its way changes nothing: until it is there, the one before is what a restart brings back.
 */
export const HistoryLog = {
  /** Runs after every route that was let through: what the last page has agreed to lose is not offered any more. */
  record() {
    const fragment = location.hash;
    const routeName = parseRoute(fragment);
    if (isWaiting() || preservedLocalDataRoutes.includes(routeName)) return;
    const isEditPage = savedLocalDataRoutes.includes(routeName);
    const goesOn = fragment === AppStateModel.get('CurrentView') || application.VUVeruda.openWork;
    if (!isEditPage) HistoryLog.clearLocalData();
    else if (!goesOn) forget(wayTo(fragment));
  },

  /** An edit page comes on screen, and holds its work from here on. */
  keep(work: Kept) {
    const CurrentView = location.hash;
    if (!isApp() || !savedLocalDataRoutes.includes(parseRoute(CurrentView))) return;
    const way = { CurrentView, EditViewHistory: wayTo(CurrentView), AllowPreviousView: undefined };
    AppStateModel.replacePage({ ...work, ...way });
    isAskedBack = false;
  },

  /** The work was saved, or the user has given it up. */
  clearLocalData: () => forget(),

  /** Whether work waits for the user's answer. */
  hasPreviousRoute: () => isWaiting() && !HistoryLog.isReturningToLastVisited(),

  /** Offers the page from before the crash, once to all who ask meanwhile; true when the user goes back to it. */
  goToPreviousRoute() {
    offer ??= offerPreviousRoute().finally(() => {
      offer = undefined;
    });
    return offer;
  },

  /** Lets the page on screen go without a question: its work is offered by whatever comes next, in this run or later. */
  setAside() {
    if (!isApp() || !AppStateModel.get('CurrentView')) return false;
    AppStateModel.set('AllowPreviousView', true);
    pages.routeLocker = undefined;
    application.VUVeruda.forgetRecords();
    return true;
  },

  /** Rebuilds the way to the page in the browser's history, then opens it. */
  loadPreviousRoute() {
    // Whatever started the application is not asked for any more, and may be this very page.
    application.VUVeruda.navigate('#home', { replace: true });
    for (const fragment of editViewHistory()) application.VUVeruda.navigate(fragment);
    isAskedBack = true;
    location.hash = AppStateModel.get('CurrentView');
  },

  isReturningToLastVisited: () => isAskedBack && isWaiting() && location.hash === AppStateModel.get('CurrentView'),
};
