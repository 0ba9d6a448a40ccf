import { fetchCode } from './handlers/common';
import { homeHandlers } from './handlers/home';
import type { RouteRun } from './route-run';
import type { RouteHandlerName } from './routes';

/** A method, so that each handler may name the parts that its own pattern always gives. */
type RouteHandler = { handle(run: RouteRun, ...args: (string | null)[]): unknown }['handle'];
type Handlers = Record<RouteHandlerName, RouteHandler>;

let handlers: Partial<Handlers> = homeHandlers;
let isWorkLoaded = false;

/**
 * Goes on once the handler of a route is there, at once if it can. All that lies behind the login comes with the first
 * route that leads there, with the records that it needs, so that nobody waits for it to log in.
 */
export async function whenHandled<T>(routeName: string, goOn: () => T) {
  const isAtHand = isWorkLoaded || routeName === '' || routeName in homeHandlers;
  if (!isAtHand) {
    const { workHandlers } = await fetchCode(import('./handlers/work'));
    handlers = { ...homeHandlers, ...workHandlers } satisfies Handlers;
    isWorkLoaded = true;
  }
  return goOn();
}

/** Runs what a route stands for. A session that has ended is thrown on: the router asks for a login, and comes again. */
export const handle = (run: RouteRun, name: RouteHandlerName, args: (string | null)[]) =>
  whenHandled(name, () => handlers[name]?.(run, ...args));
