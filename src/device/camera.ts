import { Camera, CameraResultType, CameraSource } from '@capacitor/camera';
import { Capacitor } from '@capacitor/core';
import { absent } from './absent';
import { chooseFile } from './chosen-files';
import { type Address, remove } from './files';
import { saveForNow, shrink } from './picture';
import { isApp } from './platform';

const DEFAULT_QUALITY = 60;

interface CaptureOptions {
  /** The largest width and height; 0 or less takes the picture without any change. */
  maxPixels: number;
  quality?: number;
}

let captures: Address[] = [];

async function captureInBrowser(source: CameraSource, maxPixels: number, quality: number) {
  const file = await chooseFile('image/*', source === CameraSource.Camera ? 'environment' : undefined);
  if (!file) throw new Error('No picture was taken.');
  return saveForNow((maxPixels > 0 && (await shrink(file, maxPixels, quality / 100))) || file);
}

async function captureOnPhone(source: CameraSource, maxPixels: number, quality: number) {
  const sized = { width: maxPixels, height: maxPixels, correctOrientation: source === CameraSource.Camera };
  const { path } = await Camera.getPhoto({
    source,
    quality,
    resultType: CameraResultType.Uri,
    ...(maxPixels > 0 ? sized : { correctOrientation: false }),
  });
  if (!path) throw new Error('The camera gave no file.');
  return path;
}

async function capture(source: CameraSource, { maxPixels, quality }: CaptureOptions): Promise<Address> {
  if (!isApp()) throw absent('The camera');
  const take = Capacitor.isNativePlatform() ? captureOnPhone : captureInBrowser;
  const photo = await take(source, maxPixels, maxPixels > 0 ? quality || DEFAULT_QUALITY : 100);
  captures.push(photo);
  return photo;
}

/** The address of a new photo; a cancelled camera is a failure with a text. */
export const takePhoto = (options: CaptureOptions) => capture(CameraSource.Camera, options);

/** The same from the photo library. */
export const pickPhoto = (options: CaptureOptions) => capture(CameraSource.Photos, options);

/** Removes what the camera left behind, once the photos are copied. */
export async function cleanUpCapture() {
  const left = captures;
  captures = [];
  await Promise.all(left.map(remove));
}
