import type { Point } from '../../device/receipt';

interface Size {
  width: number;
  height: number;
}

/** How far from a corner a tap still takes hold of it, in pixels of the screen. */
const MaxTappedCropHandleDistance = 100;
const DEFAULT_INSET = 35;

/** The photo is stretched over the screen, so each axis has its own scale. */
export const scaleOf = (shown: Size, photo: Size): Point => [shown.width / photo.width, shown.height / photo.height];

const toShown = ([x, y]: Point, [horizontal, vertical]: Point): Point => [
  Math.floor(x * horizontal),
  Math.floor(y * vertical),
];

const between = (value: number, largest: number) => Math.min(Math.max(value, 0), largest);

/** A place on the screen in pixels of the photo, never outside it. */
export const toPhoto = ([x, y]: Point, [horizontal, vertical]: Point, { width, height }: Size): Point => [
  between(Math.floor(x / horizontal), width),
  between(Math.floor(y / vertical), height),
];

/** The receipt's corners as detected, or else a little inside the photo's own. */
export function placeCorners(detected: Point[], { width, height }: Size, [horizontal]: Point): Point[] {
  if (detected.length === 4) return detected;
  const inset = Math.floor(DEFAULT_INSET / horizontal);
  return [
    [inset, inset],
    [inset, height - inset],
    [width - inset, inset],
    [width - inset, height - inset],
  ];
}

/** The corner next to a tap; -1 when none is near. */
export function findHandle(corners: Point[], [x, y]: Point, scale: Point) {
  const distances = corners
    .map(corner => toShown(corner, scale))
    .map(([cornerX, cornerY]) => Math.abs(cornerX - x) + Math.abs(cornerY - y));
  const smallest = Math.min(...distances);
  return smallest <= MaxTappedCropHandleDistance ? distances.indexOf(smallest) : -1;
}

/** The corners in the order in which a line around them crosses nothing, whichever was dragged where. */
export function outline(corners: Point[]) {
  const downwards = corners.toSorted((a, b) => a[1] - b[1]);
  const rightwards = (pair: Point[]) => pair.sort((a, b) => a[0] - b[0]);
  const [topLeft, topRight] = rightwards(downwards.slice(0, 2));
  const [bottomLeft, bottomRight] = rightwards(downwards.slice(2));
  return [topLeft, bottomLeft, bottomRight, topRight];
}
