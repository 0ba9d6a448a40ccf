import { sameKey } from '../lib/address';
import { AppModel } from '../models/app';
import { UserModel } from '../models/user';
import { application, type FramedPage, type Reauthentication } from '../services/application';
import { reportErrorsFromLocalStorage } from '../services/error-log';
import { EventDispatcher } from '../services/event-dispatcher';
import { FormatSystemDate } from '../services/format';
import { hideLoadingPrompt } from '../services/loading-prompt';
import { pages } from '../services/screen';
import { HistoryLog } from './history-log';
import { loginState, strikeOpenVisit } from './login-checks';
import { parseRoute } from './routes';

interface Waiting {
  retry(): void;
  dropped?(): void;
}

const isLoginPage = (page?: FramedPage) => page?.isLogin === true;

/** Asks for a login when the session has ended, and brings the user back to the interrupted page. */
export class Authenticator implements Reauthentication {
  authenticating = false;
  #waiting: Waiting[] = [];
  #hasRefused = false;

  constructor() {
    EventDispatcher.on('loginSucceeded', () => this.loginSucceeded());
  }

  /** One login serves every request that was refused meanwhile; then each retry runs once, in their order. */
  authenticate(retry?: () => void, dropped?: () => void) {
    this.authenticating = true;
    if (retry) this.#waiting.push({ retry, dropped });
    AppModel.set('IsEncourageMessageLoaded', null);
    const { authenticateView, currentPageView } = pages;
    hideLoadingPrompt(); // who asks goes on waiting, but the login page may be there already
    if (isLoginPage(currentPageView)) return; // what is typed there stays
    if (authenticateView !== currentPageView) pages.forgetAuthenticateView(); // the user has gone on without a login
    pages.authenticateView = currentPageView;
    this.#hasRefused = false;
    void application.VUVeruda.run('login', null);
  }

  /** What the interrupted page has first refused to lose is given up once it is free: nothing of it is sent then. */
  hearGuard(isFree: boolean) {
    if (!pages.authenticateView) return;
    if (isFree && this.#hasRefused && !application.VUVeruda.openWork) this.#forget();
    this.#hasRefused ||= !isFree;
  }

  /** Nothing of the last user's work shows, or is sent, once another one has logged in. */
  userChanges(from: unknown, to: unknown) {
    if (from == null || sameKey(from, to)) return;
    this.#forget();
    HistoryLog.clearLocalData();
    UserModel.unset('Employee');
    application.VUVeruda.forgetRecords();
  }

  loginSucceeded() {
    Object.assign(loginState, { acknowledgementChecked: false, inboxCountChecked: false });
    strikeOpenVisit();
    AppModel.set({ calendarDisplayDate: FormatSystemDate(), storeCalendarDisplayDate: FormatSystemDate() });
    reportErrorsFromLocalStorage();
    if (this.authenticating) this.returnFromAuthenticating();
    else application.VUVeruda.goHome();
  }

  /** Whatever is due after a login waits for the next page: here the user is in the middle of something. */
  returnFromAuthenticating() {
    const page = pages.authenticateView;
    // A late answer to a page that went with the logout: nobody waits for it any more.
    if (!page && parseRoute(location.hash) === 'login') this.#forget();
    const waiting = this.#waiting;
    this.authenticating = false;
    this.#waiting = [];
    pages.authenticateView = undefined; // shown again, it goes like any other
    if (page) application.VUVeruda.changePage(page, true);
    for (const { retry } of waiting) retry();
    if (!page && !waiting.length) application.VUVeruda.goHome();
  }

  #forget() {
    this.authenticating = false;
    const waiting = this.#waiting;
    this.#waiting = [];
    if (pages.authenticateView) pages.routeLocker = undefined;
    pages.forgetAuthenticateView();
    for (const { dropped } of waiting) dropped?.();
  }
}
