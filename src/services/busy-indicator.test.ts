import { beforeAll, expect, test } from 'vitest';
import { loadLocalizedStrings } from '../nls/localized-strings';
import { BusyIndicator } from './busy-indicator';

beforeAll(() => loadLocalizedStrings('en'));

/** Begins one, and gives what ends it. */
function begin() {
  let end = () => {};
  const load = new Promise<void>(done => {
    end = done;
  });
  const ended = BusyIndicator.enqueue(load);
  return () => {
    end();
    return ended;
  };
}

test('the prompt stays until the last load has ended, whatever becomes of those that were given up', async () => {
  const isShown = () => document.querySelector('.loading-prompt') !== null;
  const endGivenUp = begin();
  BusyIndicator.forget();
  expect(isShown()).toBe(false);
  const [endFirst, endLast] = [begin(), begin()];
  await endGivenUp();
  await endFirst();
  expect(isShown()).toBe(true);
  await endLast();
  expect(isShown()).toBe(false);
});
