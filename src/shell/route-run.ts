import { application, type FramedPage } from '../services/application';
import type { AppRouter } from './app-router';
import { HistoryLog } from './history-log';

/**
 * The shell as one run of a route sees it. Its page may be ready only after the user has gone on, and then is not shown;
 * or while a login is asked for, and then comes after it.
 */
export function seenByOneRun(shell: AppRouter, isCurrent: () => boolean): AppRouter {
  const { Authenticator } = application;
  const wasAuthenticating = Authenticator.authenticating;
  const changePage = (page: FramedPage) => {
    if (!isCurrent()) return page.remove(); // it has been listening since it was made
    if (Authenticator.authenticating && !wasAuthenticating) Authenticator.authenticate(() => changePage(page));
    else shell.changePage(page);
  };
  const isReturning = HistoryLog.isReturningToLastVisited(); // as soon as the route runs, it is the last one itself
  const own: Partial<AppRouter> = { isCurrent, isReturning, changePage };
  return new Proxy(shell, {
    get(_, name) {
      if (name in own) return own[name as keyof AppRouter];
      const member: unknown = Reflect.get(shell, name);
      return typeof member === 'function' ? member.bind(shell) : member;
    },
  });
}
