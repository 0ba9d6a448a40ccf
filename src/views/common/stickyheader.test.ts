import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { clock } from '../../lib/clock';
import { EventDispatcher } from '../../services/event-dispatcher';
import { StickyHeaderView } from './stickyheader';

const page = document.createElement('main');
let bar: StickyHeaderView;

beforeEach(() => {
  page.innerHTML = '<input><select></select><footer><input></footer>';
  page.style.height = '5000px';
  document.body.append(page);
  vi.spyOn(clock, 'wait').mockResolvedValue();
  bar = new StickyHeaderView({ el: page.querySelector('footer') as HTMLElement, parent: page });
});
afterEach(() => {
  bar.remove();
  vi.restoreAllMocks();
});

async function scrollTo(y: number) {
  vi.spyOn(window, 'scrollY', 'get').mockReturnValue(y);
  EventDispatcher.trigger('scroll');
  await Promise.resolve();
  await Promise.resolve();
  return bar.isHeaderVisible();
}

test('the bar hides on the way down and comes back after a clear way up', async () => {
  const seen = [];
  for (const y of [190, 250, 251, 1000, 950, 940, 939, 800, 861, 199]) seen.push(await scrollTo(y));
  expect(seen).toEqual([true, true, false, false, false, false, true, true, false, true]);
  expect([await scrollTo(900), await scrollTo(document.documentElement.scrollHeight - innerHeight)]).toEqual([
    false,
    true,
  ]);
});

test('it stays while the page scrolls by itself, and makes way at a swipe where scrolling brings it back', async () => {
  await scrollTo(190);
  bar.disableScroll = true;
  expect(await scrollTo(900)).toBe(true);
  const seen = ['0', '5000px'].map(height => {
    page.style.height = height;
    EventDispatcher.trigger('swiperight');
    return bar.isHeaderVisible();
  });
  expect(seen).toEqual([true, false]);
});

test.each([
  [390, true],
  [1025, false],
])('on a screen of %i px a focused field takes it into the page: %s', async (width, isInPage) => {
  vi.spyOn(screen, 'width', 'get').mockReturnValue(width);
  const [first, own] = page.querySelectorAll('input');
  const isLaidOut = async (field: HTMLElement) => {
    field.focus();
    await new Promise(resolve => setTimeout(resolve));
    return bar.el.classList.contains('in-page');
  };
  const list = page.querySelector('select') as HTMLElement;
  const seen = [];
  for (const field of [first, list, own]) seen.push(await isLaidOut(field));
  expect(seen).toEqual([isInPage, isInPage, false]);
});
