import { beforeAll, expect, test, vi } from 'vitest';
import { loadLocalizedStrings } from '../nls/localized-strings';
import type { Shell } from '../services/application';
import { VarnBaseDialog } from '../services/dialog';
import { EventDispatcher } from '../services/event-dispatcher';
import { pages, popups } from '../services/screen';
import { listenForRefusals } from './refusals';

class Form extends VarnBaseDialog {
  readonly id = 'form';
  render() {}
}

beforeAll(() => loadLocalizedStrings('en-US'));

test('the reason of a refusal is told above the popup that was refused', async () => {
  const shell = { navigate: vi.fn() };
  listenForRefusals(shell as unknown as Shell);
  const form = new Form();
  form.show();
  EventDispatcher.trigger('forbiddenResponse', 'No longer yours');
  expect(popups.open?.el.textContent).toContain('No longer yours');
  popups.open?.el.querySelector('button')?.click();
  await vi.waitFor(() => expect(shell.navigate).toHaveBeenCalledWith('#unauthorized', expect.anything()));
  await vi.waitFor(() => expect(popups.open).toBe(form));
});

test('a page that could ask, but has no edits, is left at once and without a word', () => {
  const shell = { navigate: vi.fn() };
  listenForRefusals(shell as unknown as Shell);
  pages.routeLocker = () => true;
  EventDispatcher.trigger('forbiddenResponse');
  expect(shell.navigate).toHaveBeenCalledWith('#unauthorized', expect.anything());
});
