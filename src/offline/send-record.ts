import { sameKey } from '../lib/address';
import { connection } from '../lib/connection';
import { FailedResponse } from '../lib/http';
import type { Json } from '../lib/plain';
import type { Key } from '../lib/record-store';
import { isRefused, type SaveReply } from '../models/save-reply';
import { isUnanswered, mayRetry } from './attempts';
import { addValidationErrorOrWarningMsg, type Holder, type UploadFailure } from './findings';
import { requireOwnWork } from './own-work';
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

/** What the web service has by now; nothing where it refuses to show that, which holds no work back. */
export async function ifShown<Answer>(request: () => Promise<Answer>) {
  const askAgain = (error: FailedResponse) => {
    if (error.status !== 500) throw error;
    return request(); // it may have passed, and what is sent instead would undo the work of others
  };
  try {
    return await request().catch(askAgain);
  } catch (error) {
    requireOwnWork();
    const response = error as FailedResponse;
    if (![403, 404, 500].includes(response.status)) throw error;
    response.forbiddenResponseHandled = true; // nobody has asked for it
    return undefined;
  }
}

const asked = new Map<string, Promise<unknown>>();

/** A record as the web service has it by now. The parts of one save ask at the same time, and share the answer. */
export function fetchPresent<Answer extends object>(record: { url(): string }) {
  const address = record.url();
  const answer =
    asked.get(address) ?? ifShown(() => connection.request('GET', address)).finally(() => asked.delete(address));
  asked.set(address, answer);
  return answer as Promise<Answer | undefined>;
}

/** An assignment out of its call report, where its pages have got its times from as well. */
export async function fetchPresentAssignment(report: { url(): string }, { id }: { id?: Key | null }) {
  const present = await fetchPresent<{ Assignments?: Json[] }>(report);
  return present?.Assignments?.find(({ PK }) => sameKey(PK, id));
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
  requireOwnWork(); // a refusal that the last user's session has met says nothing about the work
  const response = error as FailedResponse;
  if (response.status === 401 || response.status === 470) throw error; // these have pages of their own
  response.forbiddenResponseHandled = true; // told with the rest, if at all
  if ((retriesAlways || isUnanswered(response)) && mayRetry(item)) throw new TryAgain();
  return addValidationErrorOrWarningMsg(holder, failure, response);
}
