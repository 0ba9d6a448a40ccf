import { isApp } from '../device/platform';
import { clock } from '../lib/clock';
import { Emitter } from '../lib/emitter';
import { AppStateModel } from '../models/appstate';

/** A record may keep state of its page outside its attributes. */
export interface StatefulModel extends Emitter {
  toJSON(): unknown;
  getModelState?(): object;
  setModelState?(state: object): void;
}

/** A copy of a large call report takes longer than a key press, and one edit raises several notices. */
const GATHER_MS = 500;

class Mirror extends Emitter {
  #model?: StatefulModel;
  /** What changed since the last copy: the state beside the record, or the record too. */
  #changed?: 'state' | 'record';

  constructor() {
    super();
    addEventListener('visibilitychange', () => this.#keepChanges()); // the system may end a hidden application
  }

  /** Copies the page's record, which has just been kept, while the page says that the user is editing. */
  initialize(model: StatefulModel, view: Emitter) {
    this.stopListening();
    this.#model = model;
    this.listenTo(view, 'ListenToModel', this.startListeningToModel);
    this.listenTo(view, 'StopListeningToModel', this.stopListeningToModel);
    this.forgetChanges();
  }

  startListeningToModel() {
    if (!isApp() || !this.#model) return;
    this.stopListeningToModel();
    this.listenTo(this.#model, 'change', () => this.#gather('record'));
    this.listenTo(this.#model, 'statechange', () => {
      this.#gather('state');
      queueMicrotask(() => this.#keepChanges()); // rare, and a clock that was started must not be lost
    });
  }

  stopListeningToModel() {
    this.#keepChanges();
    if (this.#model) this.stopListening(this.#model);
  }

  /** The work was saved or given up. */
  forgetChanges() {
    this.#changed = undefined;
  }

  #gather(what: 'state' | 'record') {
    if (!this.#changed) void clock.wait(GATHER_MS).then(() => this.#keepChanges());
    if (this.#changed !== 'record') this.#changed = what;
  }

  #keepChanges() {
    if (!this.#changed || !this.#model) return;
    const record = this.#changed === 'record' && { CurrentViewModel: this.#model, CurrentModelDirty: true };
    this.#changed = undefined;
    AppStateModel.set({ ...record, CurrentModelState: this.#model.getModelState?.() });
  }
}

export const ModelListener = new Mirror();
