import { displayServerError, type ErrorResponse, type ServerErrorOptions } from '../services/server-errors';

/** Says what a switch between online and offline work is doing. */
export type Tell = (status: string) => void;

/**
 * One item of a switch. When it rejects, the switch is over: the user has been told why, unless the session has ended
 * (status 401), which a new login mends, or the refusal has a page of its own.
 */
export type Step = () => Promise<unknown>;

/** Thrown by an item that wants another attempt. */
export class TryAgain extends Error {}

/** Runs an item for as long as it wants another attempt. */
export async function runThrough(step: Step) {
  for (;;) {
    try {
      return await step();
    } catch (error) {
      if (!(error instanceof TryAgain)) throw error;
    }
  }
}

/** Runs the items one after the other, also those that an item appends, and tells how far it is. */
export type RunQueue = (queue: Step[]) => Promise<unknown>;

/** Tells a failure before it ends the switch. */
export async function orEnd<T>(
  request: Promise<T>,
  failure: ServerErrorOptions | ((error: Error) => ServerErrorOptions),
): Promise<T> {
  try {
    return await request;
  } catch (error) {
    const errorResponse = error as ErrorResponse;
    const options = typeof failure === 'function' ? failure(error as Error) : failure;
    if (errorResponse.status !== 401) await displayServerError({ errorResponse, ...options });
    throw error;
  }
}
