import type { FastifyRequest } from 'fastify';
import { createWorld, type World } from './data/world.ts';
import { dayOf, type LocalTime, localTime } from './local-time.ts';
import { createRequestLog } from './request-log.ts';
import type { Session, Sessions } from './sessions.ts';

/** Everything that lives as long as the server: who is logged in, the working day, and what tests have arranged. */
export interface Standin {
  readonly sessions: Sessions;
  readonly log: ReturnType<typeof createRequestLog>;
  /** Set by a test in place of the device's clock. */
  fixedNow?: LocalTime;
  now(request: FastifyRequest, session?: Session): LocalTime;
  world(request: FastifyRequest, session?: Session): World;
  /** Throws the day away; the next request makes a fresh one around the date of its device. */
  reset(): void;
  /** A server left running overnight would show yesterday's work. */
  beginDay(now: LocalTime): void;
}

export function createStandin(): Standin {
  let world: World | undefined;
  return {
    sessions: new Map(),
    log: createRequestLog(),
    now(request, session) {
      if (this.fixedNow) return this.fixedNow;
      const { ClientDateTimeOffset } = (request.body ?? {}) as { ClientDateTimeOffset?: string };
      const told = localTime(request.headers.pxtimezone?.toString() ?? ClientDateTimeOffset);
      return told || localTime(new Date(Date.now() + (session?.aheadMs ?? 0)).toISOString());
    },
    world(request, session) {
      world ??= createWorld(this.now(request, session));
      return world;
    },
    reset() {
      world = undefined;
    },
    beginDay(now) {
      if (world && dayOf(now) > dayOf(world.madeAt)) world = undefined;
    },
  };
}
