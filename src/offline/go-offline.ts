import type { RunQueue, Tell } from './switch-step';

/** Takes everything that offline work needs onto the device, whose stores are empty; rejects as its steps do. */
export async function goOffline(_tell: Tell, _run: RunQueue): Promise<void> {
  throw new Error('Offline work is not there yet.');
}
