/** A job that is not started again while it runs, however often the user taps. */
export function oneAtATime<Args extends unknown[]>(job: (...args: Args) => Promise<unknown>) {
  let isRunning = false;
  return async (...args: Args) => {
    if (isRunning) return;
    isRunning = true;
    try {
      await job(...args);
    } finally {
      isRunning = false;
    }
  };
}
