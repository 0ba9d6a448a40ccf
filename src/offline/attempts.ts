import { isSame, type Json } from '../lib/plain';
import type { SJAModel } from '../models/assignment';
import type { ErrorResponse } from '../services/server-errors';

const MAX_RETRIES = 2;
const retries = new WeakMap<object, number>();

/** Whether an item that has failed gets another attempt; counts for as long as the item lives. */
export function mayRetry(item: object) {
  const count = retries.get(item) ?? 0;
  retries.set(item, count + 1);
  return count < MAX_RETRIES;
}

const GATEWAY_FAILURES = [502, 504];

/** Out of time, or the connection was lost on the way: it may have arrived, and another attempt may well get through. */
export const isUnanswered = ({ status }: ErrorResponse) => status === 0 || GATEWAY_FAILURES.includes(status);

/** Hours that were sent without an answer may have arrived, and a work order that is saved later must not undo them. */
export const noteSentWork = (holder: SJAModel, SentWork?: Json) => holder.set({ SentWork }, { received: true });

/** Hours that are refused have not arrived with an earlier attempt either. */
export function noteRefusedWork(holder: SJAModel, work: Json) {
  if (isSame(holder.get('SentWork'), work)) noteSentWork(holder, undefined);
}
