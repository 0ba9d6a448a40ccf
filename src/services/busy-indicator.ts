import { hideLoadingPrompt, showLoadingPrompt } from './loading-prompt';

const running = new Set<Promise<unknown>>();

/** Shows the loading prompt while any of several overlapping loads runs. */
export const BusyIndicator = {
  enqueue<T>(load: Promise<T>) {
    running.add(load);
    showLoadingPrompt();
    return load.finally(() => this.dequeue(load));
  },

  dequeue(load: Promise<unknown>) {
    if (running.delete(load) && running.size === 0) hideLoadingPrompt();
  },

  /** The user has gone on, and waits for none of it. */
  forget() {
    running.clear();
    hideLoadingPrompt();
  },
};
