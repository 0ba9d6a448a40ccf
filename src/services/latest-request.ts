import { type AskOptions, ask } from './ask';

/** Asks for what is shown at one place: only the latest request counts, and none once the place is gone. */
export class LatestRequest {
  #current?: object;

  get isRunning() {
    return this.#current !== undefined;
  }

  /** Nothing comes, nor is a failure told, when the answer is for nobody any more. */
  async ask<T>(request: () => Promise<T>, options: AskOptions): Promise<T | undefined> {
    const turn = {};
    this.#current = turn;
    const isLate = () => this.#current !== turn;
    const answer = await ask(async () => {
      try {
        return await request();
      } catch (error) {
        if (isLate()) return undefined;
        throw error;
      }
    }, options);
    if (isLate()) return undefined;
    this.#current = undefined;
    return answer;
  }

  remove() {
    this.#current = undefined;
  }
}
