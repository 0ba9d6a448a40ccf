import { withMetadata } from './exif';
import { type Address, readBlob, readBytes, writeAt } from './files';
import { createCanvas, draw, saveBeside, saveForNow, shrink, toJpeg } from './picture';

/** Turns a photo by a multiple of 90 degrees, clockwise, into a new file. */
export async function rotateImage(imageUri: Address, degrees: number): Promise<Address> {
  const photo = await readBlob(imageUri);
  const { canvas } = await draw(photo);
  const { width, height } = canvas;
  const isLying = degrees % 180 !== 0;
  const turned = createCanvas(isLying ? { width: height, height: width } : { width, height });
  turned.context.translate(turned.canvas.width / 2, turned.canvas.height / 2);
  turned.context.rotate((degrees * Math.PI) / 180);
  turned.context.drawImage(canvas, -width / 2, -height / 2);
  return saveBeside(imageUri, await toJpeg(turned.canvas, photo));
}

export const rotateImageClockwise = (imageUri: Address) => rotateImage(imageUri, 90);

export const rotateImageCounterClockwise = (imageUri: Address) => rotateImage(imageUri, -90);

/** The same photo when it is small enough already. */
export async function downsizeImage(imageUri: Address, maxPixels: number): Promise<Address> {
  const smaller = await shrink(await readBlob(imageUri), maxPixels);
  return smaller ? saveForNow(smaller) : imageUri;
}

/** Gives a photo the metadata of another one, without the named properties. */
export async function copyExifData(srcImageUri: Address, destImageUri: Address, propsToIgnore: string[] = []) {
  const [source, target] = await Promise.all([srcImageUri, destImageUri].map(readBytes));
  return writeAt(destImageUri, withMetadata(target, source, propsToIgnore));
}
