import { Emitter } from '../lib/emitter';

/** The application's own events and the window's, for modules that do not know each other. */
export const EventDispatcher = new Emitter();

const SWIPE_MIN_PX = 10;
const SWIPE_CANCEL_PX = 30;

/** A signature is drawn by swipes, and a strip of tabs moves by them. */
function takesSwipes(target: EventTarget) {
  if (!(target instanceof Element)) return false;
  const { touchAction, overflowX } = getComputedStyle(target);
  return touchAction === 'none' || (overflowX === 'auto' && target.scrollWidth > target.clientWidth);
}

function hearSwipes() {
  let start: Touch | undefined;
  addEventListener('touchstart', event => {
    const isPlain = event.touches.length === 1 && !event.composedPath().some(takesSwipes);
    start = isPlain ? event.touches[0] : undefined;
  });
  addEventListener('touchend', event => {
    const end = event.changedTouches[0];
    if (!start || !end) return;
    const isLevel = Math.abs(end.clientY - start.clientY) < SWIPE_CANCEL_PX;
    if (isLevel && end.clientX - start.clientX >= SWIPE_MIN_PX) EventDispatcher.trigger('swiperight', event);
  });
}

/** Start-up calls it once. */
export function bridgeWindowEvents() {
  hearSwipes();
  addEventListener('scroll', event => EventDispatcher.trigger('scroll', event), { passive: true });
  addEventListener('resize', event => EventDispatcher.trigger('window_resize', event));
  addEventListener('orientationchange', event => EventDispatcher.trigger('window_orientationchange', event));
}
