import { sameKey } from '../lib/address';
import { AppModel } from '../models/app';
import { AppStateModel } from '../models/appstate';
import { application, type FramedPage, type Reauthentication } from '../services/application';
import { reportErrorsFromLocalStorage } from '../services/error-log';
import { EventDispatcher } from '../services/event-dispatcher';
import { FormatSystemDate } from '../services/format';
import { pages } from '../services/screen';
import { HistoryLog } from './history-log';
import { loginState, processOnLoginChecks } from './login-checks';
import { parseRoute, routesImmunetoRedirect } from './routes';

interface Waiting {
  retry(): void;
  dropped?(): void;
}

const isLoginPage = (page?: FramedPage) => page?.isLogin === true;

/** Asks for a login when the session has ended, and brings the user back to the interrupted page. */
export class Authenticator implements Reauthentication {
  authenticating = false;
  #waiting: Waiting[] = [];
  #routeName = '';

  constructor() {
    EventDispatcher.on('loginSucceeded', () => this.loginSucceeded());
  }

  /** One login serves every request that was refused meanwhile; then each retry runs once, in their order. */
  authenticate(retry?: () => void, dropped?: () => void) {
    this.authenticating = true;
    if (retry) this.#waiting.push({ retry, dropped });
    this.#routeName = parseRoute(location.hash);
    AppModel.set('IsEncourageMessageLoaded', null);
    const { authenticateView, currentPageView } = pages;
    if (isLoginPage(currentPageView)) return; // what is typed there stays
    if (authenticateView !== currentPageView) pages.forgetAuthenticateView(); // the user has gone on without a login
    pages.authenticateView = currentPageView;
    void application.VUVeruda.run('login', null);
  }

  /** Nothing of the last user's work shows, or is sent, once another one has logged in. */
  userChanges(from: unknown, to: unknown) {
    if (from == null || sameKey(from, to)) return;
    this.#forget();
    HistoryLog.clearLocalData();
    for (const name of ['CurrentModelState', 'ParentCallReport', 'ParentModelDirty', 'ParentModelState'] as const) {
      AppStateModel.unset(name);
    }
    application.VUVeruda.forgetRecords();
  }

  async loginSucceeded() {
    Object.assign(loginState, { acknowledgementChecked: false, inboxCountChecked: false, processing: false });
    AppModel.set({
      SelectedTab: '',
      calendarScrollPos: '',
      calendarDisplayDate: FormatSystemDate(),
      storeCalendarDisplayDate: FormatSystemDate(),
      OpportunityThresholdWarningDisplayed: false,
      CommuteOverrideReasons: null,
    });
    reportErrorsFromLocalStorage();
    if (!this.authenticating) return application.VUVeruda.goHome();
    if (routesImmunetoRedirect.includes(this.#routeName)) return this.returnFromAuthenticating();
    await processOnLoginChecks(isCancelled => (isCancelled ? this.#forget() : this.returnFromAuthenticating()));
  }

  returnFromAuthenticating() {
    const page = pages.authenticateView;
    // A late answer to a page that went with the logout: nobody waits for it any more.
    if (!page && this.#routeName === 'login') this.#forget();
    const waiting = this.#waiting;
    const runRetries = () => {
      for (const { retry } of waiting) retry();
    };
    this.authenticating = false;
    this.#waiting = [];
    if (page) {
      pages.once('changed', runRetries);
      application.VUVeruda.changePage(page, true);
    } else if (waiting.length) runRetries();
    else application.VUVeruda.goHome();
    pages.authenticateView = undefined;
  }

  #forget() {
    this.authenticating = false;
    const waiting = this.#waiting;
    this.#waiting = [];
    pages.forgetAuthenticateView();
    for (const { dropped } of waiting) dropped?.();
  }
}
