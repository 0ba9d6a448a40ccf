import type { Address } from '../../device/files';
import { MLKit } from '../../device/plugins';
import { path } from '../../lib/address';
import { clock } from '../../lib/clock';
import { connection } from '../../lib/connection';
import type { Popup } from '../../lib/popups';
import { AppModel } from '../../models/app';
import type { SJAModel } from '../../models/assignment';
import type { CallReportModel } from '../../models/callreport';
import { ActionLevel, reportAppActionLog } from '../../services/app-action-log';
import { tellDeviceFailure } from '../../services/device-failure';
import { downloadAndReturnDownloadedPath } from '../../services/download';
import { sendWaitingPhotos, type WaitingPhoto } from '../../services/photo-run';
import type { PhotoCaptureOptions } from '../../services/photos';

/** Photos of serial numbers are wanted as large as text needs to be read. */
export const AssemblyPhotoCapturePixels = 2000;
const DEFAULT_PIXELS = 1200;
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

export type PhotoSource = 'camera' | 'gallery';

interface AssemblyPhotoRun {
  kind: AssemblyPhotoKind;
  /** With it the user may go on offline, when the connection is lost. */
  model: CallReportModel;
  sja: SJAModel;
}

type WaitingAssemblyPhoto = Omit<WaitingPhoto, 'photo' | 'postbackurl'> & { photo?: Address | File | null };

const hasPhoto = <Photo extends { photo?: unknown }>(
  waiting: Photo,
): waiting is Photo & { photo: NonNullable<Photo['photo']> } => Boolean(waiting.photo);

/** Uploads those that have a photo; false when one failed, and the user has been told. */
export function sendAssemblyPhotos(photos: readonly WaitingAssemblyPhoto[], { kind, model, sja }: AssemblyPhotoRun) {
  const postbackurl = `${connection.serviceRoot}assemblyphoto/${sja.get('StoreJobNo')}`;
  const waiting = photos.filter(hasPhoto).map(photo => ({ ...photo, postbackurl }));
  for (const _ of waiting) reportAppActionLog(ActionLevel.photo, ['Diagnostic for photo', kind]);
  return sendWaitingPhotos(waiting, {
    maxPixels: AppModel.featureNumber('Default_Maximum_Image_Dimension_Assembly') || DEFAULT_PIXELS,
    place: `${kind}View_UploadPhoto`,
    label: kind === 'SerialNumber' ? 'AssemblyItemDetailNo' : 'SKUTypeGroupKey',
    model,
  });
}
