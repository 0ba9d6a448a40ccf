import { isApp } from '../device/platform';
import { AppStateModel } from '../models/appstate';
import { LocalizedStrings } from '../nls/localized-strings';
import { application } from '../services/application';
import { MessageBox } from '../services/message-box';
import { pages } from '../services/screen';
import { ModelListener } from './model-listener';
import { parseRoute, preservedLocalDataRoutes, savedLocalDataRoutes } from './routes';

const EDITED_WORK = [
  'CurrentView',
  'OriginalModelDirty',
  'CurrentModelDirty',
  'EditViewHistory',
  'CurrentViewModel',
  'CurrentViewData',
] as const;

const editViewHistory = () => (AppStateModel.get('EditViewHistory') || '').split(',').filter(Boolean);

function setEditViewHistory(fragments: string[]) {
  if (fragments.length) AppStateModel.set('EditViewHistory', fragments.join());
  else AppStateModel.unset('EditViewHistory');
}

let offer: Promise<boolean> | undefined;
/** The page that is being brought back, until its work is at hand. */
let awaited: string | undefined;

async function offerPreviousRoute() {
  const { RecoverView_Title, RecoverView_Text } = LocalizedStrings.MobileClient_Main;
  const isWanted = await MessageBox.confirm(RecoverView_Title, RecoverView_Text);
  if (isWanted) HistoryLog.loadPreviousRoute();
  else HistoryLog.clearLocalData();
  return isWanted;
}

/** Remembers the edit pages on the way to the present one, so that unsaved work can be offered after a crash. */
export const HistoryLog = {
  /** Runs after every route that was let through. */
  record() {
    const fragment = location.hash;
    const routeName = parseRoute(fragment);
    if (!savedLocalDataRoutes.includes(routeName)) {
      const isKept = preservedLocalDataRoutes.includes(routeName) || HistoryLog.hasPreviousRoute();
      if (!isKept) HistoryLog.clearLocalData();
      return;
    }
    // From here on there is work of this very run, and nothing older to offer.
    AppStateModel.unset('AllowPreviousView');
    if (fragment !== awaited) awaited = undefined;
    const previous = AppStateModel.get('CurrentView');
    if (previous && previous !== fragment) {
      const passed = editViewHistory();
      if (passed.at(-1) === fragment) HistoryLog.removeLastHistory();
      else setEditViewHistory([...passed, previous]);
    }
    AppStateModel.set('CurrentView', fragment);
  },

  clearLocalData() {
    ModelListener.forgetChanges();
    for (const name of EDITED_WORK) AppStateModel.unset(name);
  },

  removeLastHistory() {
    setEditViewHistory(editViewHistory().slice(0, -1));
  },

  /** Whether work from before a crash waits for the user's answer. */
  hasPreviousRoute: () =>
    isApp() &&
    (AppStateModel.get('AllowPreviousView') === true || (awaited !== undefined && awaited !== location.hash)) &&
    Boolean(AppStateModel.get('CurrentView')),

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
    AppStateModel.unset('AllowPreviousView');
    // Whatever started the application is not asked for any more, and may be this very page.
    application.VUVeruda.navigate('#home', { replace: true });
    for (const fragment of editViewHistory()) application.VUVeruda.navigate(fragment);
    awaited = AppStateModel.get('CurrentView');
    pages.once('shown', HistoryLog.hasReturned);
    location.hash = awaited;
  },

  /** From here on the page guards its work itself. */
  hasReturned() {
    awaited = undefined;
  },

  isReturningToLastVisited: () => location.hash === AppStateModel.get('CurrentView'),
};
