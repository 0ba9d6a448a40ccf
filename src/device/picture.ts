import { clock } from '../lib/clock';
import { withMetadata } from './exif';
import { type Address, dir, joinAddress, readBytes, writeAt } from './files';

const JPEG_QUALITY = 0.9;

export interface Size {
  width: number;
  height: number;
}

let pictures = 0;

/** A name that no other picture of this folder has. */
const newPictureName = () => `${clock.now().getTime()}-${++pictures}.jpg`;

/** The size that fits into a square, with the proportions kept. */
export function fitInto({ width, height }: Size, maxPixels: number): Size {
  const scale = Math.min(1, maxPixels / Math.max(width, height));
  return { width: Math.max(1, Math.round(width * scale)), height: Math.max(1, Math.round(height * scale)) };
}

export function createCanvas({ width, height }: Size) {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext('2d', { willReadFrequently: true });
  if (!context) throw new Error('There is no room for the picture.');
  context.imageSmoothingQuality = 'high';
  return { canvas, context };
}

/** A picture drawn upright, at most as large as told. */
export async function draw(picture: Blob, maxPixels = Number.POSITIVE_INFINITY) {
  const bitmap = await createImageBitmap(picture);
  const drawn = createCanvas(fitInto(bitmap, maxPixels));
  drawn.context.drawImage(bitmap, 0, 0, drawn.canvas.width, drawn.canvas.height);
  const scale = drawn.canvas.width / bitmap.width;
  bitmap.close();
  return { ...drawn, scale };
}

/** The drawn picture as a JPEG file that still tells where and when its source was taken. */
export async function toJpeg(canvas: OffscreenCanvas, source: Blob, quality = JPEG_QUALITY) {
  const jpeg = await canvas.convertToBlob({ type: 'image/jpeg', quality });
  return withMetadata(await readBytes(jpeg), await readBytes(source));
}

export async function shrink(picture: Blob, maxPixels: number, quality?: number) {
  const { canvas, scale } = await draw(picture, maxPixels);
  return scale === 1 ? undefined : toJpeg(canvas, picture, quality);
}

/** Stands beside its source, which a record may keep for days. */
export const saveBeside = (source: Address, picture: Blob) =>
  writeAt(joinAddress(source.slice(0, source.lastIndexOf('/')), newPictureName()), picture);

/** For pictures that nobody keeps. */
export const saveForNow = async (picture: Blob) => writeAt(joinAddress(await dir('cache'), newPictureName()), picture);
