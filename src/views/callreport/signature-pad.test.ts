import { expect, test } from 'vitest';
import { isSigOutsideOfBox } from './signature-pad';

test.each<[string, string, boolean]>([
  ['nothing', '', false],
  ['from edge to edge', 'M0 5 L300 160', false],
  ['as wide as the box, wherever it lies', 'M101 5 L400 30', false],
  ['a point too wide', 'M100 5 L401 30', true],
  ['too high', 'M10 -2 L20 159', true],
])('a drawing fits its box: %s', (_case, lines, isOutside) =>
  expect(isSigOutsideOfBox(lines, 300, 160)).toBe(isOutside),
);
