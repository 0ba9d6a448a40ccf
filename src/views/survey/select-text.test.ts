import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { AppModel } from '../../models/app';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { application } from '../../services/application';
import { MLKitPluginSelectTextDialog } from './select-text';

vi.mock('../../services/app-action-log', { spy: true });

beforeAll(() => loadLocalizedStrings('en-US'));
beforeEach(() => void Object.assign(application, { AppModel }));

const PIXEL = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw==';

test('words join in the order of the taps, the likely one first, and can be edited', async () => {
  const texts = ['PO:471', 'B', 'C'].map(text => ({ text, rect: { left: 0, top: 0, right: 9, bottom: 9 } }));
  const options = { imageUri: PIXEL, texts, selectPrefixes: ['PO', 'P0'], selectLabel: 'Select a PO' };
  const dialog = new MLKitPluginSelectTextDialog(options);
  const selected = vi.fn();
  dialog.on('textSelected', selected);
  dialog.show();
  const outlines = dialog.el.getElementsByClassName('text-outline') as HTMLCollectionOf<HTMLElement>;
  const field = dialog.el.querySelector('textarea') as HTMLTextAreaElement;
  await expect.poll(() => field.value).toBe('471');

  outlines[2].click();
  outlines[1].click();
  expect(field.value).toBe('471CB');
  outlines[2].click();
  expect([field.value, ...[...outlines].map(({ dataset }) => dataset.order)]).toEqual(['471B', '1', '2', undefined]);

  field.value += '-7';
  dialog.accept();
  expect(selected.mock.calls).toEqual([['471B-7', PIXEL]]);
  expect(dialog.isOpen).toBe(false);
});
