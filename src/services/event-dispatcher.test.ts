import { html, render } from 'lit-html';
import { beforeAll, expect, test, vi } from 'vitest';
import { bridgeWindowEvents, EventDispatcher } from './event-dispatcher';

beforeAll(() => {
  bridgeWindowEvents();
  const tabs = html`<div id="tabs" style="width: 50px; overflow-x: auto"><p style="width: 500px">Tab</p></div>`;
  render(html`<p id="text">Text</p><canvas id="pad" style="touch-action: none"></canvas>${tabs}`, document.body);
});

test.each([
  ['#text', 10, 0, true],
  ['#text', 9, 0, false],
  ['#text', -50, 0, false],
  ['#text', 50, 30, false],
  ['#pad', 50, 0, false],
  ['#tabs p', 50, 0, false],
])('on %s a move by %i and %i is a swipe to the right: %s', (selector, x, y, isSwipe) => {
  const heard = vi.fn();
  EventDispatcher.once('swiperight', heard);
  const target = document.querySelector(selector) as Element;
  const touch = (clientX: number, clientY: number) => new Touch({ identifier: 1, target, clientX, clientY });
  const raise = (type: string, lists: TouchEventInit) =>
    target.dispatchEvent(new TouchEvent(type, { bubbles: true, ...lists }));
  raise('touchstart', { touches: [touch(100, 100)] });
  raise('touchend', { changedTouches: [touch(100 + x, 100 + y)] });
  expect(heard.mock.calls.length === 1).toBe(isSwipe);
  EventDispatcher.off('swiperight', heard);
});
