import type { AppRouter } from './app-router';
import { calendarHandlers } from './handlers/calendar';
import { callReportHandlers } from './handlers/callreport';
import { callReportPageHandlers } from './handlers/callreport-pages';
import { clientHandlers } from './handlers/client';
import { deepLinkHandlers } from './handlers/deeplink';
import { employeeHandlers } from './handlers/employee';
import { homeHandlers } from './handlers/home';
import { messageHandlers } from './handlers/messages';
import { restorePhotoHandlers } from './handlers/restore-photo';
import { timeItemHandlers } from './handlers/time-items';
import type { RouteHandlerName } from './routes';

/** A method, so that each handler may name the parts that its own pattern always gives. */
type RouteHandler = { run(shell: AppRouter, ...args: (string | null)[]): unknown }['run'];

/** What each route runs. A session that has ended is thrown on: the router asks for a login and runs it again. */
export const handlers: Record<RouteHandlerName, RouteHandler> = {
  ...homeHandlers,
  ...calendarHandlers,
  ...callReportHandlers,
  ...callReportPageHandlers,
  ...timeItemHandlers,
  ...employeeHandlers,
  ...messageHandlers,
  ...deepLinkHandlers,
  ...restorePhotoHandlers,
  ...clientHandlers,
};
