import { afterEach, expect, test } from 'vitest';
import { userEvent } from 'vitest/browser';
import { dropStraySecondTaps } from './double-tap';

const stop = dropStraySecondTaps();
afterEach(() => document.body.replaceChildren());

function put(tag: string, text: string, heard: string[]) {
  const element = document.createElement(tag);
  element.textContent = text;
  element.addEventListener('click', () => heard.push(text));
  document.body.replaceChildren(element);
  return element;
}

test('a double tap never reaches what its first tap has brought, but counts twice on what stays', async () => {
  const heard: string[] = [];
  const open = put('button', 'Open', heard);
  open.addEventListener('click', () => put('button', 'Delete', heard));
  await userEvent.dblClick(open);
  expect(heard).toEqual(['Open']);
  await userEvent.dblClick(put('button', 'Next', heard));
  expect(heard).toEqual(['Open', 'Next', 'Next']);

  const box = document.createElement('input');
  box.type = 'checkbox';
  const label = put('label', 'Agreed', []);
  label.append(box);
  await userEvent.click(label);
  expect(box.checked).toBe(true);
  stop();
});
