import { hideLoadingPrompt, showLoadingPrompt } from './loading-prompt';

let running = 0;

/** Shows the loading prompt while any of several overlapping loads runs. */
export const BusyIndicator = {
  enqueue() {
    running += 1;
    showLoadingPrompt();
  },

  dequeue() {
    if (running === 0) return;
    running -= 1;
    if (running === 0) hideLoadingPrompt();
  },

  /** The user has gone on, and waits for none of it. */
  forget() {
    running = 0;
    hideLoadingPrompt();
  },
};
