import { type RootPart, render, type TemplateResult } from 'lit-html';
import { Emitter } from './emitter';

interface Removable {
  remove(): void;
}

/** A part of the screen that draws itself, and takes along what it owns when it is removed. */
export abstract class View extends Emitter {
  readonly #owned = new Set<Removable>();
  readonly #drawn = new Set<RootPart>();

  constructor(readonly el: HTMLElement = document.createElement('div')) {
    super();
  }

  abstract render(): void;

  /** Draws into the view's element; event handlers run with the view as `this`. */
  protected draw(content: TemplateResult, container = this.el) {
    this.#drawn.add(render(content, container, { host: this }));
  }

  protected own<Part extends Removable>(part: Part) {
    this.#owned.add(part);
    return part;
  }

  remove() {
    for (const part of this.#owned) part.remove();
    this.#owned.clear();
    for (const part of this.#drawn) part.setConnected(false); // else records would hold the fields bound to them
    this.stopListening();
    this.el.remove();
  }
}
