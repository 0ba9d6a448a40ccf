import type { AppRouter } from './app-router';
import { homeHandlers } from './handlers/home';
import type { RouteHandlerName } from './routes';

export type RouteHandler = (shell: AppRouter, ...args: (string | null)[]) => unknown;

/** Pages that are still to come. */
const pending = (name: RouteHandlerName): RouteHandler =>
  async function showPending(shell) {
    const { PendingPage } = await import('../views/shell/pending');
    shell.changePage(new PendingPage(name));
  };

const built: Partial<Record<RouteHandlerName, RouteHandler>> = { ...homeHandlers };

/** Runs a route; its page loads with it. */
export const handlerOf = (name: RouteHandlerName) => built[name] ?? pending(name);
