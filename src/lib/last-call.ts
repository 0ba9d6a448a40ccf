import { clock } from './clock';

/** Waits for the user to pause: true only if nothing has called it again meanwhile. */
export function lastCall() {
  let latest = 0;
  return async (pauseMs: number) => {
    latest += 1;
    const call = latest;
    await clock.wait(pauseMs);
    return call === latest;
  };
}
