import { application, type FramedPage } from '../services/application';
import type { AppRouter } from './app-router';
import { HistoryLog } from './history-log';

/** One run of a route's handler, which may take longer than the user waits. */
export interface RouteRun {
  readonly shell: AppRouter;
  /** Whether this is the page from before a restart, which the user has asked for. */
  readonly isReturning: boolean;
  /** Whether the user still waits for the page. */
  isCurrent(): boolean;
  /** Shows the page, unless the user has gone on; after a login that is asked for meanwhile. Last of all it takes over. */
  show(page: FramedPage, takeOver?: () => void): void;
  /** Leads back, unless the user has gone on. */
  back(): void;
}

export function startRun(shell: AppRouter, isCurrent: () => boolean): RouteRun {
  const { Authenticator } = application;
  const wasAuthenticating = Authenticator.authenticating;
  const show = (page: FramedPage, takeOver?: () => void) => {
    if (!isCurrent()) return page.remove(); // it has been listening since it was made
    if (Authenticator.authenticating && !wasAuthenticating)
      return Authenticator.authenticate(() => show(page, takeOver));
    takeOver?.();
    shell.changePage(page);
  };
  const back = () => {
    if (isCurrent()) shell.back();
  };
  const isReturning = HistoryLog.isReturningToLastVisited();
  return { shell, isReturning, isCurrent, show, back };
}
