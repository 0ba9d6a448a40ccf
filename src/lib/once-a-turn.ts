import { clock } from './clock';

/** Runs the job once for all calls of one turn, when they are over. */
export function onceATurn(job: () => void) {
  let isDue = false;
  return async () => {
    if (isDue) return;
    isDue = true;
    await clock.wait(0);
    isDue = false;
    job();
  };
}
