import { connection } from '../lib/connection';
import { Emitter } from '../lib/emitter';
import { FailedResponse } from '../lib/http';
import { LocalizedStrings } from '../nls/localized-strings';
import { ActionLevel, reportAppActionLog } from '../services/app-action-log';
import { reportErrorEx } from '../services/error-log';
import { goOffline } from './go-offline';
import { goOnline } from './go-online';
import { ClearLocalStorageData } from './offline-offer';
import { runThrough, type Step } from './switch-step';

/**
 * Switches between online and offline work. Listeners hear "statuschange"(text) and "progresschange"(0 to 1), and at
 * the end exactly one of "synccomplete"(whether nothing is left to resolve), "requiresauth" and "syncerror". Whoever
 * listens then changes the mode.
 */
class SyncEngineEmitter extends Emitter {
  #isRunning = false;

  /** Starts a switch away from the present mode. */
  async toggle() {
    if (this.#isRunning) return;
    this.#isRunning = true;
    const [event, ...values] = await this.#switch();
    this.#isRunning = false; // a listener may start the next switch
    this.trigger(event, ...values);
  }

  async #switch(): Promise<[event: string, isComplete?: boolean]> {
    const isOnline = connection.isOnline();
    const mode = `Mode: ${isOnline ? 'Online' : 'Offline'}`;
    reportAppActionLog(ActionLevel.button, ['Function', 'Syncengine', 'Toggle'], mode);
    try {
      if (!isOnline) return ['synccomplete', await goOnline(this.#tell, this.#run)];
      this.#tell(LocalizedStrings.MobileClient_Views.SyncEngine_DeletePreviousOfflineData);
      if (!(await ClearLocalStorageData())) return ['syncerror'];
      await goOffline(this.#tell, this.#run);
      return ['synccomplete', true];
    } catch (error) {
      if (error instanceof FailedResponse && error.status === 401) return ['requiresauth'];
      if (!(error instanceof FailedResponse)) reportErrorEx(error, 'toggle', mode);
      return ['syncerror'];
    }
  }

  readonly #tell = (status: string) => void this.trigger('statuschange', status);

  readonly #run = async (queue: Step[]) => {
    if (!queue.length) return;
    for (let index = 0; index < queue.length; index++) {
      await runThrough(() => {
        this.trigger('progresschange', index / queue.length);
        return queue[index]();
      });
    }
    this.trigger('progresschange', 1);
  };
}

export const SyncEngine = new SyncEngineEmitter();
