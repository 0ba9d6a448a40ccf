import type { Address } from '../../device/files';
import { MLKit } from '../../device/plugins';
import { path } from '../../lib/address';
import { clock } from '../../lib/clock';
import { connection } from '../../lib/connection';
import type { Popup } from '../../lib/popups';
import { tellDeviceFailure } from '../../services/device-failure';
import { downloadAndReturnDownloadedPath } from '../../services/download';
import type { PhotoCaptureOptions } from '../../services/photos';

/** Photos of serial numbers are wanted as large as text needs to be read. */
export const AssemblyPhotoCapturePixels = 2000;
/** What a browser lets the user choose; the web service judges the file. */
export const PHOTO_TYPES = 'image/jpeg,image/heic,image/heif';

/** Each kind of photo has a folder of its name among the application's data. */
export type AssemblyPhotoKind = 'SerialNumber' | 'KeyRecPO';

export const captureOptions = (kind: AssemblyPhotoKind): PhotoCaptureOptions => ({
  targetType: kind,
  path: kind,
  quality: 100,
});

/** A photo chosen in a browser, under the name by which it is uploaded. */
export function toPhotoForm(identifier: string, file: File) {
  const form = new FormData();
  form.set(`image_${identifier}`, file);
  return form;
}

export const chosenFile = (form?: FormData | null) => form?.values().next().value as File | undefined;

export const storedPhotoAddress = (photoNo: number) => connection.serviceRoot + path`assemblyphotofile/${photoNo}`;

/** Fetches a stored photo to the device; nothing when that fails, which is told. */
export const downloadPhoto = (
  photoNo: number,
  kind: AssemblyPhotoKind,
  { name = `${clock.now().getTime()}.jpg`, parentPopup }: { name?: string; parentPopup?: Popup } = {},
) => downloadAndReturnDownloadedPath(storedPhotoAddress(photoNo), name, kind, { parentPopup, showParentAfterOK: true });

/** The text on a photo; nothing when it cannot be read, which is told. */
export async function readPhotoText(photo: Address, text: string, parentPopup?: Popup) {
  try {
    return await MLKit.readText(photo);
  } catch (error) {
    const whatHappened = 'An error occurred when trying to read text from a photo.';
    await tellDeviceFailure(error, { operation: 'MLKit.readText', whatHappened, text, parentPopup });
    return undefined;
  }
}
