import type { RunQueue, Tell } from './switch-step';

/** Sends what was recorded offline; false when something is left that the user must resolve. */
export async function goOnline(_tell: Tell, _run: RunQueue): Promise<boolean> {
  throw new Error('The way online is not there yet.');
}
