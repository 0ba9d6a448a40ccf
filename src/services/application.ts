import type { Page } from '../lib/pages';
import type { AppModel } from '../models/app';
import type { AppStateModel } from '../models/appstate';
import type { CallReportModel } from '../models/callreport';
import type { OpportunityModel } from '../models/opportunity';
import type { TravelModel } from '../models/travel';
import type { UserModel } from '../models/user';
import type { ServerErrorOptions } from './server-errors';

/** How a page wants to be framed. */
export interface HeaderConfig {
  show?: boolean;
  menuBtn?: boolean;
  mailBtn?: boolean;
  /** The page's own title, in place of the product's name. */
  title?: string;
  /** A way back in place of the menu. */
  backBtn?: boolean;
}

/** What the shell reads of a page besides what every page must offer. */
export interface FramedPage extends Page {
  /** Takes something along when the page is removed. */
  own?(part: { remove(): void }): unknown;
  headerConfig?: HeaderConfig;
  /** The menu cannot be opened here. */
  panelDisabled?: boolean;
  /** Asks who the user is, in front of whatever is asked for. */
  isLogin?: boolean;
  /** What it was opened for is done: it saves nothing any more. */
  isDone?: boolean;
  /** Where a refusal with a reason leads, instead of the page that says so. */
  forbiddenHandlerAction?: 'GoBack';
}

/** Unsaved work that several pages share: it outlives each of them, and is guarded as long as it exists. */
export interface OpenWork {
  /** Whether a page works on it too, so that nothing is lost there. */
  goesOnAt(fragment: string): boolean;
  isUnsaved(): boolean;
  /** Whether the user gives it up; nothing while that is being asked already. */
  confirmDiscard(): Promise<boolean | undefined>;
  /** It was saved, given up, or left as it was. */
  end(): void;
  /** Once it is given up: may lead elsewhere than the user was heading. */
  leave?(goOn: () => void): void;
}

/** The router, as far as records, pages and popups use it. */
export interface Shell {
  readonly currentPageView?: FramedPage;
  /** Shared by a page and the pages below it. */
  currentCallReport?: CallReportModel;
  currentTravel?: TravelModel;
  currentOpportunity?: OpportunityModel;
  lastAllowedStartStopBeginDateTime?: string | null;
  /** Where the user was heading when the acknowledgement interrupted. */
  previousPageRoute?: string;
  cancelAllRoutes: boolean;
  openWork?: OpenWork;
  /** Another page than the one on screen has been asked for since. */
  readonly isAwaitingPage: boolean;
  navigate(fragment: string, options?: { trigger?: boolean; replace?: boolean }): void;
  /** Takes the step that was refused last, once the user has agreed to it. */
  goOn(): void;
  /** One step back in the history; the current page may refuse it. */
  back(): void;
  /** Opens the first page anew, also when it is the present one. */
  goHome(): void;
  /** Runs a route's handler without a change of the location. */
  run(handler: 'login' | 'home' | 'calendar' | 'timesheetsummary', ...args: (string | null)[]): Promise<void>;
  changePage(page: FramedPage, suppressRender?: boolean): void;
  /** Draws the current page and its frame again. */
  refreshPage(page: FramedPage): void;
  /** Drops what the pages share. */
  forgetRecords(): void;
}

export interface Reauthentication {
  authenticating: boolean;
  /** Asks for a new login over the current page; `retry` runs once that page is back, `dropped` if it never will be. */
  authenticate(retry?: () => void, dropped?: () => void): void;
  /** Told whether the page on screen, or behind the login, was free to be left. */
  hearGuard(isFree: boolean): void;
  /** Told before the number of the user who has logged in replaces the last one's. */
  userChanges(from: unknown, to: unknown): void;
}

/** What lower places need of higher ones, read at call time; start-up fills it. */
export interface Application {
  AppModel: AppModel;
  AppStateModel: AppStateModel;
  UserModel: UserModel;
  VUVeruda: Shell;
  Authenticator: Reauthentication;
  /** Shows a failure, or offers to go on offline with the open call report; true once that has happened. */
  CheckServerErrorForOfflineOption(
    options: ServerErrorOptions & {
      model?: CallReportModel;
      /** Runs once the user has closed the message about the failure. */
      callback?(): void;
    },
  ): Promise<boolean>;
}

export const application = {} as Application;
