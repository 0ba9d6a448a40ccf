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
