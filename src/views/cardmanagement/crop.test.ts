import { expect, test } from 'vitest';
import { findHandle, outline, placeCorners, scaleOf, toPhoto } from './crop';

const PHOTO = { width: 3000, height: 2000 };
const scale = scaleOf({ width: 300, height: 500 }, PHOTO);

test('without four detected corners they lie inside the photo, as far on both axes', () => {
  expect(placeCorners([[1, 1]], PHOTO, scale)).toEqual([
    [350, 350],
    [350, 1650],
    [2650, 350],
    [2650, 1650],
  ]);
});

test('a tap takes hold of the nearest corner, the first of two, and of none that is far', () => {
  const corners = placeCorners([], PHOTO, scale); // on the screen at 35 and 265 by 87 and 412
  expect(findHandle(corners, [265, 187], scale)).toBe(2);
  expect(findHandle(corners, [265, 188], scale)).toBe(-1);
  const twins = [corners[0], corners[0], corners[2], corners[3]];
  expect(findHandle(twins, [35, 87], scale)).toBe(0);
});

test('a corner stays in the photo', () => {
  expect(toPhoto([-5, 501], scale, PHOTO)).toEqual([0, 2000]);
});

test('the outline never crosses itself', () => {
  expect(
    outline([
      [90, 50],
      [10, 90],
      [80, 10],
      [5, 50],
    ]),
  ).toEqual([
    [80, 10],
    [5, 50],
    [10, 90],
    [90, 50],
  ]);
});
