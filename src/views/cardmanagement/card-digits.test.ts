import { expect, test } from 'vitest';
import { completeCardDigits, groupCardDigits } from './card-digits';

test.each([
  ['', '', false],
  ['5', '5', false],
  ['22', '22', false],
  ['272', '272', false],
  ['4', '4', true],
  ['28', '28', true],
  ['50', '50', true],
  ['2721', '272 1', true],
  ['12345678901', '123 456 7890', true],
  ['2720 12345', '2720 1234 5', false],
  ['5512345678901234 5', '5512 3456 7890 1234', false],
])('"%s" is shown as "%s"; the prefix of a Comdata card: %s', (typed, text, isComdata) => {
  expect(groupCardDigits(typed)).toEqual({ text, isComdata });
});

test('ten digits are completed, whatever they begin with, and no others', () => {
  expect(completeCardDigits('5112 3456 78')).toBe('5600175112345678');
  expect(completeCardDigits('5112 3456 789')).toBe('51123456789');
});
