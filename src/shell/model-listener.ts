import { isApp } from '../device/platform';
import { Emitter } from '../lib/emitter';
import type { Json } from '../lib/plain';
import { AppStateModel } from '../models/appstate';

/** A record may keep state of its page outside its attributes. */
export interface StatefulModel extends Emitter {
  toJSON(): unknown;
  getModelState?(): object;
  setModelState?(state: object): void;
}

class Mirror extends Emitter {
  #model?: StatefulModel;

  /** Copies the page's record for recovery while the page says that the user is editing. */
  initialize(model: StatefulModel, view: Emitter) {
    this.stopListening();
    this.#model = model;
    this.listenTo(view, 'ListenToModel', this.startListeningToModel);
    this.listenTo(view, 'StopListeningToModel', this.stopListeningToModel);
    this.modelStateChanged();
  }

  startListeningToModel() {
    if (!isApp() || !this.#model) return;
    this.stopListeningToModel();
    this.listenTo(this.#model, 'change', this.modelChanged);
    this.listenTo(this.#model, 'statechange', this.modelStateChanged);
  }

  stopListeningToModel() {
    if (this.#model) this.stopListening(this.#model);
  }

  modelChanged() {
    AppStateModel.set({ CurrentViewModel: this.#model as unknown as Json, CurrentModelDirty: true });
    this.modelStateChanged();
  }

  modelStateChanged() {
    const state = this.#model?.getModelState?.();
    if (state) AppStateModel.set('CurrentModelState', state as Json);
    else AppStateModel.unset('CurrentModelState');
  }
}

export const ModelListener = new Mirror();
