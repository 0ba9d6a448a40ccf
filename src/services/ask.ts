import type { FailedResponse } from '../lib/http';
import type { Popup } from '../lib/popups';
import type { CallReportModel } from '../models/callreport';
import { application } from './application';
import { hideLoadingPrompt, showLoadingPrompt } from './loading-prompt';
import { displayServerError, hasOwnPage, type ServerErrorOptions } from './server-errors';
import { renewSession } from './session';

interface ToldFailure extends ServerErrorOptions {
  /** Once the user has read of the failure, the page before comes back. */
  goesBack?: boolean;
  /** With it the user may go on offline, when the connection is lost. */
  model?: CallReportModel;
}

export interface AskOptions extends ToldFailure {
  /** After a new login the user starts anew, instead of being asked the same again. */
  isAskedOnce?: boolean;
  /** What happens after that login. */
  afterLogin?(): void;
  /** The answer, or its failure, means nothing once the user has left the page that asked. */
  isForPage?: boolean;
  /** Whoever asks shows by itself that it waits. */
  isQuiet?: boolean;
  /** Stays until the answer or the failure comes. */
  endingPopup?: Popup;
}

export async function tellFailure({ goesBack, model, ...failure }: ToldFailure) {
  if (hasOwnPage(failure.errorResponse)) return; // at once: the way there begins as soon as the sender is done
  const fragment = location.hash;
  const callback = () => {
    if (goesBack && location.hash === fragment) application.VUVeruda.back(); // a notification may have led on
  };
  const isOver = model
    ? application.CheckServerErrorForOfflineOption({ ...failure, model, callback })
    : displayServerError(failure);
  if (await isOver) callback();
}

/** Asks behind the loading prompt, again after a new login. A failure is told, and nothing comes. */
export async function ask<T>(request: () => Promise<T>, options: AskOptions): Promise<T | undefined> {
  const { isAskedOnce, afterLogin, isForPage, isQuiet, endingPopup, ...failure } = options;
  const fragment = location.hash;
  const hasLeft = () => location.hash !== fragment;
  if (!isQuiet) showLoadingPrompt();
  const end = () => {
    if (!isQuiet) hideLoadingPrompt();
    endingPopup?.close();
  };
  try {
    const answer = await request().finally(end);
    return isForPage && hasLeft() ? undefined : answer;
  } catch (error) {
    const errorResponse = error as FailedResponse;
    if (isForPage && hasLeft()) return undefined;
    const goesBack = failure.goesBack && !hasLeft();
    if (errorResponse.status !== 401) await tellFailure({ errorResponse, ...failure, goesBack });
    else if (isAskedOnce) application.Authenticator.authenticate(afterLogin);
    else if (await renewSession()) return ask(request, options);
    return undefined;
  }
}

/** The same for a request whose answer does not matter; true once it is done. */
export const carryOut = async (request: () => Promise<unknown>, options: AskOptions) =>
  (await ask(() => request().then(() => true), options)) === true;

/** What the web service has by now, where it says so: a failure holds nothing back, unless the session has ended. */
export async function lookUp<T>(request: () => Promise<T>): Promise<T | undefined> {
  try {
    return await request();
  } catch (error) {
    const failure = error as FailedResponse;
    if (failure.status === 401) throw error;
    failure.forbiddenResponseHandled = true; // nobody has asked for it
    return undefined;
  }
}
