import { html, render } from 'lit-html';
import { beforeAll, beforeEach, expect, test } from 'vitest';
import type { Page } from '../lib/pages';
import { loadLocalizedStrings } from '../nls/localized-strings';
import { VarnBaseDialog } from './dialog';
import { MessageBox, type MessageBoxOptions } from './message-box';
import { pages } from './screen';

const el = document.createElement('div');

beforeAll(() => loadLocalizedStrings('en-US'));
beforeEach(() => pages.changePage({ el, render() {}, remove() {} } satisfies Page));

const open = () => document.querySelector('dialog[open]') as HTMLDialogElement;
const buttons = () => [...open().querySelectorAll('button')];
const press = (label: string) =>
  buttons()
    .find(({ textContent }) => textContent?.trim() === label)
    ?.click();
const settled = () => new Promise(done => setTimeout(done));

test.each<[MessageBoxOptions, Record<string, string>]>([
  [{}, { OK: 'OK', Cancel: 'Cancel' }],
  [{ UseYesNoLabels: true }, { Yes: 'OK', No: 'Cancel' }],
  [
    { UseYesNoLabels: true, ShowNoAndCancelButton: true },
    { Yes: 'OK', No: 'No', Cancel: 'Cancel' },
  ],
  [
    { UseRetryIgnoreLabels: true, ShowOkButton: false },
    { Ignore: 'OK', Retry: 'Cancel' },
  ],
  [{ UseRetryIgnoreLabels: true, ShowCancelButton: false }, { Ignore: 'OK' }],
  [{ ShowDiscardChangesButton: true }, { 'Discard Changes': 'OK', Cancel: 'Cancel' }],
  [
    { ShowSelectReasonButton: true, ShowHomeButton: true },
    { 'Select Reason': 'OK', Cancel: 'Cancel' },
  ],
  [
    { ShowHomeButton: true, UseCloseLabels: true },
    { Home: 'OK', Close: 'Cancel' },
  ],
  [{ ShowOkButton: false, UseCloseLabels: true }, { Close: 'Cancel' }],
])('%j offers %j', async (options, answers) => {
  for (const [label, button] of Object.entries(answers)) {
    const answer = MessageBox.show({ HeaderText: 'Header', ...options });
    expect(buttons().map(({ textContent }) => textContent?.trim())).toEqual(Object.keys(answers));
    press(label);
    expect(await answer).toEqual({ button, isChecked: false });
  }
});

test('a question about a page goes with it, and counts as cancelled', async () => {
  const answer = MessageBox.confirm('Discard Changes?', '', { IsAboutPage: true });
  pages.changePage({ el: document.createElement('div'), render() {}, remove() {} });
  expect([await answer, open()]).toEqual([false, null]);
});

test('texts may hold markup, but nothing that runs; a ticked box is told', async () => {
  const answer = MessageBox.tell('A<b>B</b>', 'C<br>D<img src=x onerror="alert(1)">', {
    ShowCheckBox: true,
    CheckBoxText: '<i>Never again</i>',
  });
  expect([open().querySelectorAll('b, br').length, open().querySelector('[onerror], i')]).toEqual([2, null]);
  open().querySelector('input')?.click();
  press('OK');
  expect(await answer).toEqual({ button: 'OK', isChecked: true });
});

class ParentDialog extends VarnBaseDialog {
  readonly id = 'parent';
  override maxWidth = 300;
  override minHeight = '10rem';
  render() {
    render(html`<h1 tabindex="-1">Parent</h1>`, this.el);
  }
}

test.each<[string, MessageBoxOptions, boolean]>([
  ['Cancel', {}, true],
  ['Cancel', { ShowParentAfterCancel: false }, false],
  ['OK', {}, false],
  ['OK', { ShowParentAfterOk: true }, true],
  ['No', { ShowNoAndCancelButton: true, ShowParentAfterOk: true }, false],
])('after %s with %j the parent popup comes back: %s', async (label, options, comesBack) => {
  const parentPopup = new ParentDialog();
  parentPopup.show();
  expect([open().style.maxWidth, open().style.minHeight, open().style.minWidth]).toEqual(['300px', '10rem', '']);
  const answer = MessageBox.show({ parentPopup, ...options });
  expect(open().id).not.toBe('parent');
  press(label);
  await answer;
  expect(open()).toBeNull();
  await settled();
  expect(open()?.id).toBe(comesBack ? 'parent' : undefined);
  parentPopup.close();
});
