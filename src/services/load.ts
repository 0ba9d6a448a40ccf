import type { FailedResponse } from '../lib/http';
import type { CallReportModel } from '../models/callreport';
import { tellFailure } from './ask';
import { BusyIndicator } from './busy-indicator';
import { hideLoadingPrompt } from './loading-prompt';
import type { ServerErrorOptions } from './server-errors';

export interface LoadFailure extends ServerErrorOptions {
  /** The user stays after the message, instead of going back. */
  stays?: boolean;
  /** A session that has ended is told like any other failure. */
  tellsLostSession?: boolean;
  /** With it the user may go on offline, when the connection is lost. */
  model?: CallReportModel;
}

/** The user is still where the load began; a page that comes later would cover the one that was opened since. */
const isStillOn = (fragment: string) => location.hash === fragment;

/**
 * Waits for what a page needs, behind the loading prompt. A failure is told, the user goes back, and nothing comes.
 * A session that has ended is left to the route, which asks for a login and then runs again.
 */
export async function load<T>(request: () => Promise<T>, options: LoadFailure): Promise<T | undefined> {
  const { stays, tellsLostSession, ...failure } = options;
  const fragment = location.hash;
  try {
    const answer = await BusyIndicator.enqueue(request());
    return isStillOn(fragment) ? answer : undefined;
  } catch (error) {
    const errorResponse = error as FailedResponse;
    if (errorResponse.status === 401 && !tellsLostSession) throw error;
    if (!isStillOn(fragment)) return undefined;
    hideLoadingPrompt(); // a box under it could not be closed
    await tellFailure({ errorResponse, ...failure, goesBack: !stays });
    return undefined;
  }
}
