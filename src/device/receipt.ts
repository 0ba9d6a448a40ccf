import { type Address, readBlob } from './files';
import { createCanvas, draw, fitInto, saveBeside, toJpeg } from './picture';

export type Point = [x: number, y: number];

const SEARCH_PIXELS = 800;
const CROP_SOURCE_PIXELS = 4000;
const LEAST_SHARE_OF_PHOTO = 0.1;
/** Of the four-sided region; less means that the bright patch is no sheet of paper. */
const LEAST_FILL = 0.85;

/** Everything that the functions below need works wherever this application runs. */
export const isOpenCVSupported = async () => true;

function toGrey({ data }: ImageData) {
  const grey = new Uint8Array(data.length / 4);
  for (let i = 0; i < grey.length; i++) grey[i] = (data[i * 4] * 3 + data[i * 4 + 1] * 6 + data[i * 4 + 2]) / 10;
  return grey;
}

/** The brightness that parts paper from table best: it makes the two groups as different as possible. */
function findThreshold(grey: Uint8Array) {
  const counts = new Array<number>(256).fill(0);
  for (const value of grey) counts[value]++;
  const total = counts.reduce((sum, count, value) => sum + count * value, 0);
  let best = { contrast: 0, threshold: 128 };
  for (let threshold = 0, dark = 0, darkSum = 0; threshold < 255; threshold++) {
    dark += counts[threshold];
    darkSum += counts[threshold] * threshold;
    const bright = grey.length - dark;
    const contrast = dark && bright ? dark * bright * (darkSum / dark - (total - darkSum) / bright) ** 2 : 0;
    if (contrast > best.contrast) best = { contrast, threshold };
  }
  return best.threshold;
}

/** The pixels of the largest bright patch. */
function findLargestPatch(isBright: boolean[], width: number) {
  const isSeen = new Uint8Array(isBright.length);
  let largest: number[] = [];
  for (let start = 0; start < isBright.length; start++) {
    if (!isBright[start] || isSeen[start]) continue;
    const patch = [start];
    isSeen[start] = 1;
    for (const pixel of patch) {
      const column = pixel % width;
      const sides = [column > 0 ? pixel - 1 : -1, column < width - 1 ? pixel + 1 : -1];
      for (const next of [...sides, pixel - width, pixel + width]) {
        if (!isBright[next] || isSeen[next]) continue;
        isSeen[next] = 1;
        patch.push(next);
      }
    }
    if (patch.length > largest.length) largest = patch;
  }
  return largest;
}

/** The two ends of each row; nothing between them can be a corner. */
function findRowEnds(patch: number[], width: number) {
  const rows = new Map<number, { left: number; right: number }>();
  for (const pixel of patch) {
    const [x, y] = [pixel % width, Math.floor(pixel / width)];
    const row = rows.get(y) ?? { left: x, right: x };
    rows.set(y, { left: Math.min(row.left, x), right: Math.max(row.right, x) });
  }
  return [...rows].flatMap(([y, { left, right }]): Point[] => [
    [left, y],
    [right, y],
  ]);
}

/** Twice the signed area of a triangle. */
const area = ([ax, ay]: Point, [bx, by]: Point, [cx, cy]: Point) => (bx - ax) * (cy - ay) - (by - ay) * (cx - ax);

/** The outline that a rubber band would take around the points. */
function findHull(points: Point[]) {
  const sorted = points.toSorted((a, b) => a[0] - b[0] || a[1] - b[1]);
  const half = (ordered: Point[]) => {
    const line: Point[] = [];
    for (const point of ordered) {
      while (line.length > 1 && area(line[line.length - 2], line[line.length - 1], point) <= 0) line.pop();
      line.push(point);
    }
    return line.slice(0, -1);
  };
  return [...half(sorted), ...half(sorted.toReversed())];
}

/** Drops the corner that matters least until four are left. */
function reduceToCorners(hull: Point[]) {
  let corners = hull;
  while (corners.length > 4) {
    const weights = corners.map((corner, i) =>
      area(corners.at(i - 1) as Point, corner, corners[(i + 1) % corners.length]),
    );
    const least = weights.indexOf(Math.min(...weights));
    corners = corners.filter((_, i) => i !== least);
  }
  return corners;
}

function findCorners(image: ImageData): Point[] {
  const { width, height } = image;
  const grey = toGrey(image);
  const threshold = findThreshold(grey);
  const patch = findLargestPatch(
    Array.from(grey, value => value > threshold),
    width,
  );
  const corners = reduceToCorners(findHull(findRowEnds(patch, width)));
  if (corners.length < 4 || patch.length < width * height * LEAST_SHARE_OF_PHOTO) return [];
  const [a, b, c, d] = corners;
  return patch.length * 2 < (area(a, b, c) + area(a, c, d)) * LEAST_FILL ? [] : corners;
}

/** JSON text of the receipt's four corners in pixels of the photo; of an empty list when there is no receipt. */
export async function findReceiptCorners(imageUri: Address) {
  const { canvas, context, scale } = await draw(await readBlob(imageUri), SEARCH_PIXELS);
  const corners = findCorners(context.getImageData(0, 0, canvas.width, canvas.height));
  return JSON.stringify(corners.map(corner => corner.map(value => Math.round(value / scale))));
}

/** The four corners clockwise from the top left one. */
function arrange(corners: Point[]) {
  const [centreX, centreY] = [0, 1].map(axis => corners.reduce((sum, corner) => sum + corner[axis], 0) / 4);
  const angle = ([x, y]: Point) => Math.atan2(y - centreY, x - centreX);
  const clockwise = corners.toSorted((a, b) => angle(a) - angle(b));
  const sums = clockwise.map(([x, y]) => x + y);
  const first = sums.indexOf(Math.min(...sums));
  return [...clockwise.slice(first), ...clockwise.slice(0, first)];
}

const distance = ([ax, ay]: Point, [bx, by]: Point) => Math.hypot(ax - bx, ay - by);

/** Where a point of the unit square lies in the photo, as seen in perspective. */
function projectInto([a, b, c, d]: Point[]) {
  const [sumX, sumY] = [a[0] - b[0] + c[0] - d[0], a[1] - b[1] + c[1] - d[1]];
  const [x1, y1, x2, y2] = [b[0] - c[0], b[1] - c[1], d[0] - c[0], d[1] - c[1]];
  const determinant = x1 * y2 - x2 * y1;
  if (!determinant) throw new Error('The corners enclose nothing.');
  const g = (sumX * y2 - x2 * sumY) / determinant;
  const h = (x1 * sumY - sumX * y1) / determinant;
  return (u: number, v: number): Point => {
    const depth = g * u + h * v + 1;
    const along = (axis: 0 | 1) =>
      ((b[axis] - a[axis] + g * b[axis]) * u + (d[axis] - a[axis] + h * d[axis]) * v + a[axis]) / depth;
    return [along(0), along(1)];
  };
}

/** Mixes the four pixels around each place, so that print stays readable. */
function straighten(photo: ImageData, corners: Point[], target: ImageData) {
  const project = projectInto(corners);
  const { width, height, data } = photo;
  for (let y = 0, out = 0; y < target.height; y++) {
    for (let x = 0; x < target.width; x++, out += 4) {
      const place = project((x + 0.5) / target.width, (y + 0.5) / target.height);
      const px = Math.min(Math.max(place[0] - 0.5, 0), width - 1.001);
      const py = Math.min(Math.max(place[1] - 0.5, 0), height - 1.001);
      const [left, top] = [Math.floor(px), Math.floor(py)];
      const [right, low] = [px - left, py - top];
      const at = (top * width + left) * 4;
      for (let colour = 0; colour < 4; colour++) {
        const upper = data[at + colour] * (1 - right) + data[at + colour + 4] * right;
        const lower = data[at + colour + width * 4] * (1 - right) + data[at + colour + width * 4 + 4] * right;
        target.data[out + colour] = upper * (1 - low) + lower * low;
      }
    }
  }
}

/** Cuts out what lies between four corners, given in any order, as an upright picture of its own. */
export async function cropAndScanImage(imageUri: Address, corners: Point[], maxSize: number): Promise<Address> {
  const source = await readBlob(imageUri);
  const { canvas, context, scale } = await draw(source, CROP_SOURCE_PIXELS);
  const [a, b, c, d] = arrange(corners.map(([x, y]) => [x * scale, y * scale]));
  const size = {
    width: Math.max(distance(a, b), distance(d, c)),
    height: Math.max(distance(a, d), distance(b, c)),
  };
  const cut = createCanvas(fitInto(size, maxSize));
  const picture = cut.context.createImageData(cut.canvas.width, cut.canvas.height);
  straighten(context.getImageData(0, 0, canvas.width, canvas.height), [a, b, c, d], picture);
  cut.context.putImageData(picture, 0, 0);
  return saveBeside(imageUri, await toJpeg(cut.canvas, source));
}
