const LONGEST_MS = 350;
const WIDEST_PX = 24;

interface Tap {
  control?: Element | null;
  clientX: number;
  clientY: number;
  timeStamp: number;
}

/** A tap on a label comes again as one on its field. */
function controlOf(target: Element) {
  return target.closest('label')?.control ?? target.closest('a, button, input, select, summary, textarea') ?? target;
}

const isNear = (first: Tap, second: Tap) =>
  second.timeStamp - first.timeStamp < LONGEST_MS &&
  Math.hypot(second.clientX - first.clientX, second.clientY - first.clientY) < WIDEST_PX;

/**
 * Drops the second tap of a double one when the first has put something else under the finger: a popup that opens must
 * not be answered, nor the page below one that closes be changed, by a tap that was not meant for it.
 */
export function dropStraySecondTaps() {
  let last: Tap | undefined;
  const hear = (event: PointerEvent) => {
    const { clientX, clientY, timeStamp, detail, pointerType } = event;
    const tap = { control: controlOf(event.target as Element), clientX, clientY, timeStamp };
    const isSecond = (detail > 1 || pointerType === 'touch') && last && isNear(last, tap);
    if (isSecond && last?.control !== tap.control) {
      event.preventDefault();
      event.stopImmediatePropagation();
    } else last = tap;
  };
  addEventListener('click', hear, { capture: true });
  return () => removeEventListener('click', hear, { capture: true });
}
