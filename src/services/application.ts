import type { AppModel } from '../models/app';
import type { AppStateModel } from '../models/appstate';
import type { UserModel } from '../models/user';

/** The router, as far as records, pages and popups use it. */
export interface Shell {
  navigate(fragment: string, options?: { trigger?: boolean; replace?: boolean }): void;
  /** One step back in the history; the current page may refuse it. */
  back(): void;
}

export interface Reauthentication {
  /** Asks for a new login over the current page; `retry` runs once that page is back. */
  authenticate(retry?: () => void): void;
}

/** What lower places need of higher ones, read at call time; start-up fills it. */
export interface Application {
  AppModel: AppModel;
  AppStateModel: AppStateModel;
  UserModel: UserModel;
  VUVeruda: Shell;
  Authenticator: Reauthentication;
}

export const application = {} as Application;
