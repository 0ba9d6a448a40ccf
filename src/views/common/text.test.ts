import { render } from 'lit-html';
import { expect, test } from 'vitest';
import { autoGrowTextArea } from './auto-grow';
import { highlightFilterText } from './highlight';

test.each([
  ['har', 'Harbor <b>Charm</b>', ['Har', 'har']],
  ['.', 'Main St. 5', ['.']],
  ['', 'Harbor', []],
  ['x', undefined, []],
])('a search for "%s" marks its matches in "%s"', (filterText, label, marked) => {
  const element = document.createElement('p');
  render(highlightFilterText(filterText, label), element);
  expect(element.textContent).toBe(label ?? '');
  expect([...element.querySelectorAll('em')].map(({ textContent }) => textContent)).toEqual(marked);
});

test('a text area grows and shrinks with its text', async () => {
  const textArea = document.createElement('textarea');
  document.body.append(textArea);
  await autoGrowTextArea(textArea);
  const enter = (text: string) => {
    textArea.value = text;
    textArea.dispatchEvent(new Event('input'));
    return textArea.offsetHeight;
  };
  const heights = [enter('a'), enter('a\nb\nc\nd\ne\nf'), enter('a')];
  expect(heights[1]).toBeGreaterThan(heights[0] + 30);
  expect(heights[2]).toBe(heights[0]);
  expect(textArea.scrollHeight).toBe(textArea.clientHeight);
  textArea.remove();
});
