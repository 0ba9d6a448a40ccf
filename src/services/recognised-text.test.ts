import { expect, test } from 'vitest';
import { getElementsFromTextLines, getTextOutline, type PickableText, prepareTexts } from './recognised-text';

const rect = { left: 10, top: 20, right: 60, bottom: 40 };

test.each([
  [['Invoice', 'PO: 4711 ok', 'PO 9'], '4711'],
  [['ends with PO', 'the P0STAGE 12'], '12'],
  [['no label'], null],
])('in %j the value is %s', (lines, value) => {
  const read = lines.map(text => ({ text }));
  expect(getElementsFromTextLines(read, ['PO', 'P0'])).toBe(value);
});

test.each<[string[], boolean, (string | boolean)[][]]>([
  [
    ['Store', 'S/N:123', 'S/N456'],
    true,
    [
      ['Store', false],
      ['123', true],
      ['456', false],
    ],
  ],
  [
    ['S/N:', 'S/N7'],
    true,
    [
      ['', false],
      ['7', true],
    ],
  ],
  [['9000'], true, [['9000', true]]],
  [
    ['9000', '9001'],
    true,
    [
      ['9000', false],
      ['9001', false],
    ],
  ],
  [['S/N7'], false, [['7', false]]],
])('of %j, with selection %s, %j can be picked', (words, makeInitialSelection, expected) => {
  const texts: PickableText[] = words.map(text => ({ text, rect }));
  prepareTexts(texts, ['S/N'], makeInitialSelection);
  expect(texts.map(({ text, preSelectText = false }) => [text, preSelectText])).toEqual(expected);
});

test('an outline stands two pixels outside its word', () => {
  const { style, dataset, className } = getTextOutline({ text: '"4711"', rect, preSelectText: true });
  expect([style.left, style.top, style.width, style.height]).toEqual(['8px', '18px', '54px', '24px']);
  expect([dataset.text, className]).toEqual(['"4711"', 'text-outline pre-select']);
});
