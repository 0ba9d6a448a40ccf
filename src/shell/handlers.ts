import { coming } from '../views/shell/coming';
import type { AppRouter } from './app-router';
import { calendarHandlers } from './handlers/calendar';
import { callReportHandlers } from './handlers/callreport';
import { homeHandlers } from './handlers/home';
import type { RouteHandlerName } from './routes';

/** A method, so that each handler may name the parts that its own pattern always gives. */
export type RouteHandler = { run(shell: AppRouter, ...args: (string | null)[]): unknown }['run'];

const built: Partial<Record<RouteHandlerName, RouteHandler>> = {
  ...homeHandlers,
  ...calendarHandlers,
  ...callReportHandlers,
};

/** What each route runs. */
export const handlerOf = (name: RouteHandlerName): RouteHandler =>
  built[name] ?? (async () => void (await coming(name)).getLoadData());
