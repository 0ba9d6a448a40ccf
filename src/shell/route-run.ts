import { application, type FramedPage } from '../services/application';
import type { AppRouter } from './app-router';
import { HistoryLog } from './history-log';

/** One run of a route's handler, which may take longer than the user waits. */
export interface RouteRun {
  readonly shell: AppRouter;
  /** Whether this is the page before a restart. */
  readonly isReturning: boolean;
  /** Whether the user still waits for the page. */
  isCurrent(): boolean;
  /** Shows the page, unless the user has gone on; after a login that is asked for meanwhile. */
  show(page: FramedPage): void;
  /** Leads back, unless the user has gone on. */
  back(): void;
}

export function startRun(shell: AppRouter, isCurrent: () => boolean): RouteRun {
  const { Authenticator } = application;
  const wasAuthenticating = Authenticator.authenticating;
  const show = (page: FramedPage) => {
    if (!isCurrent()) return page.remove(); // it has been listening since it was made
    if (Authenticator.authenticating && !wasAuthenticating) Authenticator.authenticate(() => show(page));
    else shell.changePage(page);
  };
  const back = () => {
    if (isCurrent()) shell.back();
  };
  const isReturning = HistoryLog.isReturningToLastVisited(); // as soon as the route runs, it is the last one itself
  return { shell, isReturning, isCurrent, show, back };
}
