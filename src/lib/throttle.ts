import { clock } from './clock';

/** Runs a job at its first call, and once more after the pause when it was called meanwhile. */
export function throttle(job: () => void, pauseMs: number) {
  let isPausing = false;
  let isWanted = false;
  return async function run() {
    if (isPausing) {
      isWanted = true;
      return;
    }
    isPausing = true;
    job();
    await clock.wait(pauseMs);
    isPausing = false;
    if (!isWanted) return;
    isWanted = false;
    run();
  };
}
