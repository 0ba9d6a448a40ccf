import { html } from 'lit-html';
import { type Address, toImageSource } from '../../device/files';
import { clock } from '../../lib/clock';
import { View } from '../../lib/view';
import { EventDispatcher } from '../../services/event-dispatcher';
import { getTextOutline, type PickableText } from '../../services/recognised-text';
import './photo.css';
import { pinchZoom } from './zoom';

/** A device has its new size only some time after it says that it was turned. */
const TURN_SETTLES_MS = 300;

const isLikely = ({ preSelectText }: PickableText) => Boolean(preSelectText);

interface PhotoWords {
  texts: readonly PickableText[];
  /** The words that are chosen at first; asked for when the photo is there, which may take its time. */
  choose?(): readonly PickableText[];
}

/**
 * A photo that two fingers enlarge. Its words can be tapped, each for in or out: "picked"(text, word) tells what they
 * make in the order of the taps, and which one was tapped.
 */
export class PhotoView extends View {
  #source = '';
  #words: PhotoWords = { texts: [] };
  #outlines: HTMLElement[] = [];
  #chosen: HTMLElement[] = [];
  readonly #stage = document.createElement('div');
  readonly #zoom = pinchZoom(this.el, this.#stage);
  #isShown = false;

  constructor() {
    super();
    this.el.className = 'photo-view';
    this.#stage.className = 'stage';
    this.el.append(this.#stage);
    const observer = new ResizeObserver(() => this.#fit());
    observer.observe(this.#stage);
    this.own({ remove: () => observer.disconnect() });
    this.listenTo(EventDispatcher, 'window_orientationchange', async () => {
      await clock.wait(TURN_SETTLES_MS);
      this.#zoom.reset();
    });
  }

  show(address: Address, words: PhotoWords = { texts: [] }) {
    this.#source = toImageSource(address);
    this.#words = words;
    this.#outlines = [];
    this.#chosen = [];
    this.#isShown = false;
    this.#zoom.reset();
    this.render();
    this.#fit(); // the same photo is not loaded again
  }

  render() {
    const content = html`
      <img alt="" src=${this.#source} @load=${this.#fit}>
      <div class="outlines" @click=${this.#tap}>${this.#outlines}</div>`;
    this.draw(content, this.#stage);
  }

  /** The places of the words are told in the photo's own pixels, so they wait for it and for its place on the screen. */
  #fit() {
    const { clientWidth } = this.#stage;
    const image = this.#stage.querySelector('img');
    if (!clientWidth || !image?.complete || !image.naturalWidth) return;
    this.#stage.style.setProperty('--scale', String(clientWidth / image.naturalWidth));
    if (this.#isShown) return;
    this.#isShown = true;
    const { texts, choose = () => texts.filter(isLikely) } = this.#words;
    this.#outlines = texts.map(getTextOutline);
    this.render();
    const chosen = choose().map(text => this.#outlines[texts.indexOf(text)]);
    if (chosen.length) this.#choose(chosen);
  }

  #tap({ target }: Event) {
    const outline = (target as Element).closest<HTMLElement>('.text-outline');
    if (outline) this.toggle(outline);
  }

  toggle(outline: HTMLElement) {
    const others = this.#chosen.filter(chosen => chosen !== outline);
    this.#choose(others.length < this.#chosen.length ? others : [...others, outline], outline);
  }

  /** Nothing is chosen any more; whoever asks for it need not be told. */
  clear() {
    this.#mark([]);
  }

  #choose(outlines: HTMLElement[], tapped?: HTMLElement) {
    this.#mark(outlines);
    this.trigger('picked', outlines.map(({ dataset }) => dataset.text).join(''), tapped);
  }

  #mark(outlines: HTMLElement[]) {
    for (const outline of this.#chosen) delete outline.dataset.order;
    for (const [index, outline] of outlines.entries()) outline.dataset.order = String(index + 1);
    this.#chosen = outlines;
  }
}
