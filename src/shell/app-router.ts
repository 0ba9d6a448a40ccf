import type { RestoredCapture } from '../device/lifecycle';
import { IsPrivateMode } from '../device/platform';
import { connection } from '../lib/connection';
import { FailedResponse } from '../lib/http';
import { Router } from '../lib/router';
import { AppModel } from '../models/app';
import { AppStateModel } from '../models/appstate';
import type { CallReportModel } from '../models/callreport';
import type { InboxItemCollection } from '../models/inbox';
import type { OpportunityModel } from '../models/opportunity';
import type { TravelModel } from '../models/travel';
import { UserModel } from '../models/user';
import { LocalizedStrings } from '../nls/localized-strings';
import { ActionLevel, reportAppActionLog } from '../services/app-action-log';
import { application, type FramedPage, type OpenWork, type Shell } from '../services/application';
import { BusyIndicator } from '../services/busy-indicator';
import { reportErrorEx } from '../services/error-log';
import type { PendingPhotoCapture } from '../services/photos';
import { pages } from '../services/screen';
import { renewSession } from '../services/session';
import { mayLeave } from '../views/common/leave-unsaved';
import { openMenu } from '../views/shell/menu';
import { frame } from './frame';
import { handle, whenHandled } from './handlers';
import { launchPage, showInvalidLocation } from './handlers/launch';
import { HistoryLog } from './history-log';
import { pendingOnLoginChecks, processOnLoginChecks } from './login-checks';
import { isMissingPage, tellMissingPage } from './missing-page';
import { listenForRefusals } from './refusals';
import { startRun } from './route-run';
import {
  hasValidKeys,
  mayOpenRoute,
  openRoutes,
  parseRoute,
  type RouteHandlerName,
  routes,
  routesImmunetoRedirect,
} from './routes';
import { canGoBack, closeMenu, listenForWaysBack, stepBack } from './way-back';

/** Names under which the firm knows two of the handlers. */
const reportedNames: Partial<Record<RouteHandlerName, string>> = {
  calendar: 'Calendar_New',
  storecalendar: 'Store Calendar',
};

/** Who has logged out is asked first who is there now. */
const isAnybodyThere = async () => !connection.isOnline() || AppModel.has('SessionID') || renewSession();

export interface AppRouterOptions {
  /** A photo that the device has delivered since the start. */
  takePendingResult?(): RestoredCapture | undefined;
}

/** The one router: routes and their gate, the page on screen, and the records that pages share. */
export class AppRouter implements Shell {
  currentCallReport?: CallReportModel;
  currentTravel?: TravelModel;
  currentOpportunity?: OpportunityModel;
  lastAllowedStartStopBeginDateTime?: string | null;
  inboxcollection?: InboxItemCollection;
  openWork?: OpenWork;
  previousPageRoute?: string;
  /** True while the history is being rewound. */
  cancelAllRoutes = false;
  isAwaitingPage = false;
  pendingPhotoCapture?: PendingPhotoCapture;
  pendingPluginResult?: RestoredCapture;

  /** The latest fragment that asked to be opened; one that was held up until after it is given up. */
  #requested = '';
  #openedRoutes = 0;
  /** Where the page on screen was shown, and what it worked on. */
  #shownAt = '';
  #shownWith?: OpenWork;

  readonly #router = new Router({
    routes: routes.map(([pattern, name]) => [pattern, (...args) => void this.#open(pattern, name, args)]),
    mayLeave: (fragment, isBack) => {
      if (isBack && closeMenu()) return false;
      const work = this.openWork?.goesOnAt(fragment) ? undefined : this.openWork;
      const isWorkLeft = isBack && work?.isUnsaved() && !this.currentPageView?.isLogin;
      if (isWorkLeft && this.#goUp()) return false;
      const isFree = mayLeave(fragment, work);
      application.Authenticator.hearGuard(isFree);
      return isFree;
    },
    cancelRoute: async (fragment, answer) => {
      const isCancelled = await this.cancelRoute(fragment);
      const goOn = () => answer(isCancelled || fragment !== this.#requested);
      if (isCancelled) goOn();
      else whenHandled(parseRoute(fragment), goOn).catch(goOn); // the route itself then tells what is missing
    },
    announce: HistoryLog.record,
  });

  constructor({ takePendingResult }: AppRouterOptions = {}) {
    pages.on('rendered', frame);
    document.title = LocalizedStrings.MobileClient_Literals.VarnholtTitle;
    if (!IsPrivateMode()) AppStateModel.set('AllowPreviousView', true);
    listenForWaysBack(this);
    listenForRefusals(this);
    this.#takePendingCapture(takePendingResult?.());
  }

  get currentPageView(): FramedPage | undefined {
    return pages.currentPageView;
  }

  start() {
    if (!this.#router.start()) this.goHome();
  }

  navigate(fragment: string, options: { trigger?: boolean; replace?: boolean } = {}) {
    const isAtPage = location.hash === this.#shownAt;
    this.#router.navigate(fragment, options);
    if (isAtPage && options.replace && !options.trigger) this.#shownAt = location.hash; // the page has a new address
  }

  goOn() {
    this.#router.goOn();
  }

  back() {
    if (canGoBack()) stepBack();
    else setTimeout(() => this.#startOver()); // as a step back comes: a page that calls it may still be saving
  }

  /** Nothing lies behind: the first page comes, or the menu alone when it is the page asked for that could not. */
  #startOver() {
    if (this.#goUp()) return;
    if (!this.isAwaitingPage) return void setTimeout(() => this.goHome()); // a page that stays has its address by then
    this.navigate('#home', { replace: true }); // so that each entry of the menu leads somewhere
    launchPage(this.#startRun());
    openMenu();
  }

  /** A page of a visit that was opened by itself leads to the visit, which has its answers; after a vain try it stays. */
  #goUp() {
    const visit = this.#shownAt.slice(1).split('/').slice(0, 3).join('/');
    if (`#${visit}` === this.#shownAt || !this.openWork?.goesOnAt(visit)) return false;
    const isTried = this.isAwaitingPage;
    if (isTried) this.#stay();
    else setTimeout(() => this.navigate(visit, { trigger: true, replace: true })); // the refused step is undone first
    return !isTried;
  }

  /** The page on screen had agreed to be left for one that cannot be had: it takes hold of its record again. */
  #stay() {
    this.#openedRoutes += 1; // what is still on its way is for nobody
    this.isAwaitingPage = false;
    BusyIndicator.forget();
    const page = this.currentPageView as FramedPage;
    setTimeout(() => {
      const { routeLocker } = pages;
      pages.routeLocker = undefined; // the page is not left for its own address
      this.navigate(this.#shownAt, { replace: true });
      pages.routeLocker = routeLocker;
      page.isDone = false;
      this.refreshPage(page);
    });
  }

  /** Opens the first page anew, also when its fragment is the present one. */
  goHome() {
    if (parseRoute(location.hash) === 'home') void this.run('home');
    else this.navigate('#home', { trigger: true, replace: true });
  }

  /**
   * The user turns back from a page that is slow, never came, or asks for a login, after which the one before is there
   * again. What agreed to be left has cleared its records.
   */
  #isStillShown() {
    if (location.hash !== this.#shownAt || this.openWork !== this.#shownWith) return false;
    const isCovered = this.currentPageView?.isLogin;
    const page = isCovered ? pages.authenticateView : this.currentPageView;
    return page && !page.onNavigate && (isCovered || this.isAwaitingPage); // a guard may have given its edits up
  }

  /** A link from outside may hold anything in place of a key. */
  #open(pattern: string, name: RouteHandlerName, args: (string | null)[]) {
    this.#openedRoutes += 1;
    BusyIndicator.forget();
    this.isAwaitingPage = !this.#isStillShown();
    if (!this.isAwaitingPage) return;
    return hasValidKeys(pattern, args) ? this.run(name, ...args) : showInvalidLocation(this.#startRun());
  }

  #startRun() {
    const turn = this.#openedRoutes;
    return startRun(this, () => turn === this.#openedRoutes);
  }

  /** Runs a route's handler without a change of the location; once more after a login, if the session has ended. */
  async run(name: RouteHandlerName, ...args: (string | null)[]) {
    const run = this.#startRun();
    const { isCurrent } = run;
    try {
      await handle(run, name, args);
    } catch (error) {
      const isRefused = error instanceof FailedResponse && error.status === 401;
      if (!isRefused)
        reportErrorEx(error, name, '', `An error occurred in the ${reportedNames[name] ?? name} function.`);
      else if (isCurrent()) {
        application.Authenticator.authenticate(() => void this.#runAgain(isCurrent, name, args));
      }
      if (isCurrent() && isMissingPage(error)) await tellMissingPage(this);
    }
  }

  async #runAgain(isCurrent: () => boolean, name: RouteHandlerName, args: (string | null)[]) {
    const isOver = !isCurrent() || (await this.cancelRoute(location.hash.slice(1))) || !isCurrent();
    if (isOver) return;
    this.isAwaitingPage = true; // the login has brought the one before
    await this.run(name, ...args);
  }

  changePage(page: FramedPage, suppressRender = false) {
    if (!page.isLogin && !suppressRender) {
      this.#shownAt = location.hash; // which it keeps when it comes back after a login
      this.#shownWith = this.openWork;
    }
    this.isAwaitingPage = false;
    const { routeLocker } = pages;
    try {
      pages.changePage(page, suppressRender);
      if (page.isLogin && pages.authenticateView) pages.routeLocker = routeLocker; // what lies behind it is not left yet
    } catch (error) {
      reportErrorEx(error, 'changePage', '', 'An error occurred in the changePage function.');
    }
  }

  refreshPage(page: FramedPage) {
    page.render();
    frame(page);
  }

  forgetRecords() {
    this.currentCallReport = undefined;
    this.currentTravel = undefined;
    this.currentOpportunity = undefined;
    this.inboxcollection = undefined;
    this.openWork = undefined;
    this.previousPageRoute = undefined;
  }

  /** The gate that every route passes; true cancels it. */
  async cancelRoute(fragment: string) {
    if (this.cancelAllRoutes) return true;
    this.#requested = fragment;
    const routeName = parseRoute(fragment);
    if (routeName) {
      const whole = fragment === routeName ? '' : fragment;
      reportAppActionLog(ActionLevel.route, ['route', routeName, whole], ` fragment=${fragment}.`);
    }
    if (openRoutes.includes(routeName)) return false;
    await AppStateModel.readLate().catch(() => undefined); // the next route tries again
    if (HistoryLog.hasPreviousRoute()) {
      this.#openedRoutes += 1; // a page that is still on its way would come under the question
      const isLedAway = !(await isAnybodyThere()) || (await HistoryLog.goToPreviousRoute());
      if (isLedAway || fragment !== this.#requested) return true;
    }
    const granted = UserModel.get('Permissions');
    if (granted && !mayOpenRoute(routeName, granted)) {
      this.navigate('#unauthorized', { trigger: true, replace: true });
      return true;
    }
    if (pendingOnLoginChecks()) return !routesImmunetoRedirect.includes(routeName) && processOnLoginChecks();
    if (AppModel.get('IsEncourageMessageLoaded') === false) AppModel.set('IsEncourageMessageLoaded', null);
    return false;
  }

  #takePendingCapture(result?: RestoredCapture) {
    const stored = result && localStorage.getItem('pendingPhotoCapture');
    if (!stored) return;
    this.pendingPhotoCapture = JSON.parse(stored) as PendingPhotoCapture;
    this.pendingPluginResult = result;
    localStorage.removeItem('pendingPhotoCapture');
    history.replaceState(null, '', '#restorephoto');
  }
}
