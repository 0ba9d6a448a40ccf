import { clock } from '../../lib/clock';
import { Emitter } from '../../lib/emitter';
import { throttle } from '../../lib/throttle';
import { EventDispatcher } from '../../services/event-dispatcher';
import './stickyheader.css';

const SCROLL_PAUSE_MS = 250;
/** Only here does a keyboard take much of the screen. */
const SMALL_SCREEN_BELOW_PX = 1025;

const defaults = {
  /** How far the page scrolls past the toggle point before the bar hides or shows. */
  showHeaderThreshold: 60,
  /** Nearer the top the bar always shows. */
  minimumScrollY: 200,
};

interface StickyHeaderOptions {
  /** The page's bar of buttons. */
  el: HTMLElement;
  /** The page; while one of its fields has the focus, the bar does not float. */
  parent?: HTMLElement;
  stickyHeaderConfig?: Partial<typeof defaults>;
}

/** Takes a long page's bar of buttons out of the way while the user reads on. */
export class StickyHeaderView extends Emitter {
  readonly el: HTMLElement;
  readonly stickyHeaderConfig;
  /** The scroll position from which the threshold counts. */
  headerTogglePoint?: number;
  /** The page is scrolling by itself. */
  disableScroll = false;
  readonly #parent?: HTMLElement;
  #isTyping = false;

  constructor({ el, parent, stickyHeaderConfig }: StickyHeaderOptions) {
    super();
    this.el = el;
    this.#parent = parent;
    this.stickyHeaderConfig = { ...defaults, ...stickyHeaderConfig };
    el.classList.add('sticky-header');
    this.listenTo(
      EventDispatcher,
      'scroll',
      throttle(() => this.#followScroll(scrollY), SCROLL_PAUSE_MS),
    );
    this.listenTo(EventDispatcher, 'swiperight', this.#makeWay);
    parent?.addEventListener('focusin', this.#followFocus);
    parent?.addEventListener('focusout', this.#followFocus);
  }

  isHeaderVisible() {
    return !this.el.classList.contains('away');
  }

  showHeader() {
    this.el.classList.remove('away');
  }

  hideHeader() {
    this.el.classList.add('away');
  }

  remove() {
    this.stopListening();
    this.#parent?.removeEventListener('focusin', this.#followFocus);
    this.#parent?.removeEventListener('focusout', this.#followFocus);
    this.el.remove();
  }

  #followScroll(y: number) {
    const { minimumScrollY, showHeaderThreshold } = this.stickyHeaderConfig;
    if (this.disableScroll) return;
    const isAtEnd = y + innerHeight + 1 >= document.documentElement.scrollHeight; // whoever has read all looks for them
    if (y < minimumScrollY || isAtEnd) {
      this.showHeader();
      this.headerTogglePoint = y;
      return;
    }
    if (this.headerTogglePoint === undefined) return;
    if (this.isHeaderVisible()) {
      this.headerTogglePoint = Math.min(this.headerTogglePoint, y);
      if (this.headerTogglePoint + showHeaderThreshold < y) this.hideHeader();
    } else {
      this.headerTogglePoint = Math.max(this.headerTogglePoint, y);
      if (this.headerTogglePoint - showHeaderThreshold > y) this.showHeader();
    }
  }

  /** Only where scrolling brings it back. */
  #makeWay() {
    const room = document.documentElement.scrollHeight - innerHeight;
    if (room > this.stickyHeaderConfig.showHeaderThreshold) this.hideHeader();
  }

  /** From one field to the next nothing changes, so the bar waits until the focus has settled. */
  readonly #followFocus = async ({ type, target }: FocusEvent) => {
    const field = target as Element;
    if (screen.width >= SMALL_SCREEN_BELOW_PX || !field.matches('input, textarea, select')) return;
    if (this.el.contains(field)) return;
    this.#isTyping = type === 'focusin';
    await clock.wait(0);
    this.el.classList.toggle('in-page', this.#isTyping);
  };
}
