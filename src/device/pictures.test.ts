import { beforeEach, expect, test } from 'vitest';
import { readMetadata, withMetadata } from './exif';
import { type Address, readBlob, readBytes, removeFolder, write } from './files';
import { draw, type Size } from './picture';
import { ImageUtils, OpenCVPlugin } from './plugins';
import type { Point } from './receipt';
import { actAsPhone, paint } from './testing';

beforeEach(async () => {
  actAsPhone();
  await removeFolder('Photos');
});

const save = (name: string, photo: BlobPart) => write('Photos', name, photo);

async function look(address: Address) {
  const { canvas, context } = await draw(await readBlob(address));
  const colourAt = (x: number, y: number) => {
    const [red, green, blue] = context.getImageData(x, y, 1, 1).data;
    return red > 180 && green > 180 ? 'white' : red > 180 ? 'red' : blue > 180 ? 'blue' : 'dark';
  };
  return { size: [canvas.width, canvas.height], colourAt };
}

/** Metadata as a camera held upright writes it: lying picture, orientation 6, taken at 45.5 N, 73.25 W. */
function cameraMetadata() {
  const bytes = new Uint8Array(180);
  const view = new DataView(bytes.buffer);
  bytes.set([0xff, 0xd8, 0xff, 0xe1, 0, 176, ...new TextEncoder().encode('Exif\0\0II')]);
  const at = (offset: number) => 12 + offset;
  view.setUint16(at(2), 42, true);
  view.setUint32(at(4), 8, true);
  const entries = (offset: number, rows: number[][]) => {
    view.setUint16(at(offset), rows.length, true);
    for (const [i, [tag, type, count, value]] of rows.entries()) {
      const entry = at(offset + 2 + i * 12);
      view.setUint16(entry, tag, true);
      view.setUint16(entry + 2, type, true);
      view.setUint32(entry + 4, count, true);
      view.setUint32(entry + 8, value, true);
    }
  };
  entries(8, [
    [0x0112, 3, 1, 6],
    [0x0132, 2, 20, 50],
    [0x8825, 4, 1, 70],
  ]);
  bytes.set(new TextEncoder().encode('2024:05:31 08:15:00'), at(50));
  entries(70, [
    [2, 5, 3, 120],
    [3, 2, 2, 'W'.charCodeAt(0)],
    [4, 5, 3, 144],
  ]);
  for (const [i, part] of [45, 30, 0, 73, 15, 0].entries()) {
    view.setUint32(at(120 + i * 8), part, true);
    view.setUint32(at(124 + i * 8), 1, true);
  }
  return bytes;
}

/** Red at the top left, blue beside it. */
const flag = ({ width, height }: Size) =>
  paint({ width, height }, context => {
    context.fillStyle = 'red';
    context.fillRect(0, 0, width / 2, height / 2);
    context.fillStyle = 'blue';
    context.fillRect(width / 2, 0, width / 2, height / 2);
  });

test('a photo turns into a new file, the old one stays', async () => {
  const original = await save('1.jpg', await flag({ width: 80, height: 40 }));
  const clockwise = await look(await ImageUtils.rotateImage(original, 90));
  expect([clockwise.size, clockwise.colourAt(30, 10), clockwise.colourAt(30, 70)]).toEqual([[40, 80], 'red', 'blue']);
  const counter = await look(await ImageUtils.rotateImage(original, -90));
  expect([counter.size, counter.colourAt(10, 70), counter.colourAt(10, 10)]).toEqual([[40, 80], 'red', 'blue']);
  expect((await look(original)).size).toEqual([80, 40]);
});

test('a large photo shrinks in proportion, a small one is left alone', async () => {
  const original = await save('1.jpg', await flag({ width: 80, height: 40 }));
  const smaller = await look(await ImageUtils.downsizeImage(original, 20));
  expect([smaller.size, smaller.colourAt(4, 2), smaller.colourAt(15, 2)]).toEqual([[20, 10], 'red', 'blue']);
  expect(await ImageUtils.downsizeImage(original, 80)).toBe(original);
});

const readExif = async (photo: Address) => readMetadata(await readBytes(await readBlob(photo)));

test('a changed photo still tells where and when it was taken, and stands upright', async () => {
  const photo = await readBytes(await flag({ width: 80, height: 40 }));
  const metadata = cameraMetadata();
  const taken = { GPSLatitude: 45.5, GPSLongitude: -73.25, DateTime: '2024:05:31 08:15:00' };
  const fromCamera = await save('1.jpg', new Blob([metadata, photo.subarray(2)] as BlobPart[]));
  expect(await readExif(fromCamera)).toMatchObject(taken);
  expect((await look(fromCamera)).size).toEqual([40, 80]);
  const smaller = await ImageUtils.downsizeImage(fromCamera, 20);
  expect([(await look(smaller)).size, await readExif(smaller)]).toMatchObject([[10, 20], taken]);

  const target = await save('2.jpg', photo);
  expect(await ImageUtils.copyExifData(fromCamera, target, ['Orientation', '{TIFF}'])).toBe(target);
  expect(await readExif(target)).toMatchObject({ ...taken, DateTime: undefined });
  expect((await look(target)).size).toEqual([80, 40]);
});

test('metadata that is missing or damaged is no failure', async () => {
  const damaged = cameraMetadata().fill(0xff, 20, 60);
  const photo = await readBytes(await flag({ width: 8, height: 8 }));
  expect([readMetadata(new TextEncoder().encode('text')), readMetadata(damaged)]).toEqual([undefined, undefined]);
  expect(withMetadata(photo, new Uint8Array([1])).size).toBe(photo.length);
});

test('a receipt is found on its table and cut out upright, whatever the order of its corners', async () => {
  const corners: Point[] = [
    [220, 80],
    [640, 160],
    [560, 900],
    [130, 820],
  ];
  const photo = await paint({ width: 800, height: 1000 }, context => {
    context.fillStyle = '#334';
    context.fillRect(0, 0, 800, 1000);
    context.fillStyle = 'white';
    context.beginPath();
    for (const corner of corners) context.lineTo(...corner);
    context.fill();
    context.fillStyle = 'red';
    context.fillRect(250, 130, 80, 80);
  });
  const address = await save('1.jpg', photo);
  const found: Point[] = JSON.parse(await OpenCVPlugin.findReceiptCorners(address));
  expect(found).toHaveLength(4);
  for (const [x, y] of corners) {
    expect(Math.min(...found.map(corner => Math.hypot(corner[0] - x, corner[1] - y)))).toBeLessThan(8);
  }
  const [a, b, c, d] = found;
  const { size, colourAt } = await look(await OpenCVPlugin.cropAndScanImage(address, [c, a, d, b], 500));
  expect(size[1]).toBe(500);
  expect(size[0] / size[1]).toBeCloseTo(430 / 745, 1);
  const places = [
    colourAt(45, 60),
    colourAt(5, 5),
    colourAt(size[0] - 5, 5),
    colourAt(5, 495),
    colourAt(size[0] - 5, 495),
  ];
  expect(places).toEqual(['red', 'white', 'white', 'white', 'white']);
});

test('where there is no receipt, no corners are made up', async () => {
  const photo = await paint({ width: 400, height: 400 }, context => {
    context.fillStyle = '#334';
    context.fillRect(0, 0, 400, 400);
    context.fillStyle = 'white';
    context.fillRect(20, 20, 40, 30);
  });
  expect(JSON.parse(await OpenCVPlugin.findReceiptCorners(await save('1.jpg', photo)))).toEqual([]);
});

test('a browser alone has no plugins', async () => {
  actAsPhone(false);
  await expect(ImageUtils.rotateImage('file:///DATA/1.jpg', 90)).rejects.toMatchObject({ code: 'absent' });
});
