import { connection } from '../lib/connection';
import { FailedResponse } from '../lib/http';
import type { Json } from '../lib/plain';
import { isRefused, type SaveReply } from '../models/save-reply';
import { isUnanswered, mayRetry } from './attempts';
import { addValidationErrorOrWarningMsg, type Holder, type UploadFailure } from './findings';
import { TryAgain } from './switch-step';

interface Reply extends SaveReply {
  ResultingAssemblyItems?: Json[] | null;
}

/** Stands for an answer that neither confirms a save nor gives a reason. */
export const refusal = () => new FailedResponse(555, '');

/** Sends what the device holds; the stored record does not take over the answer by itself. */
export async function put(address: string, body: object) {
  const reply = (await connection.request('PUT', address, body)) as Reply | undefined;
  if (!reply || isRefused(reply)) throw refusal();
  return { ...reply, findings: reply.ValidationMessages ?? [] };
}

interface Attempt {
  /** Whose attempts are counted. */
  item: object;
  holder: Holder;
  /** Also when an answer came. */
  retriesAlways?: boolean;
}

/** Asks for another attempt, or tells the failure on its assignment; a lost session or an outdated client ends the switch. */
export async function retryOrTell(error: unknown, failure: UploadFailure, { item, holder, retriesAlways }: Attempt) {
  const response = error as FailedResponse;
  if (response.status === 401 || response.status === 470) throw error; // these have pages of their own
  response.forbiddenResponseHandled = true; // told with the rest, if at all
  if ((retriesAlways || isUnanswered(response)) && mayRetry(item)) throw new TryAgain();
  return addValidationErrorOrWarningMsg(holder, failure, response);
}
