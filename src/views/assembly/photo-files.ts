import { choosePhoto } from '../../device/chosen-files';
import type { Address } from '../../device/files';
import { isApp } from '../../device/platform';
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
import { settleLocationPrompt } from '../../services/location-prompt';
import { sendWaitingPhotos, type WaitingPhoto } from '../../services/photo-run';
import { getCameraPhoto, getGalleryPhoto, type PhotoCaptureOptions } from '../../services/photos';

/** Text needs large photos to be read. */
const AssemblyPhotoCapturePixels = 2000;
const DEFAULT_PIXELS = 1200;

/** Each kind of photo has a folder of its name among the application's data. */
type AssemblyPhotoKind = 'SerialNumber' | 'KeyRecPO';
export type PhotoSource = 'camera' | 'gallery';

/**
 * Asks for a photo. A browser answers with the chosen file, under the name by which it is uploaded; a device tells of
 * the photo by an event, which also comes after a restart.
 */
export async function takePhoto(kind: AssemblyPhotoKind, key: string, source: PhotoSource) {
  if (!isApp()) return chooseFormData(key);
  const options: PhotoCaptureOptions = { targetType: kind, path: kind, quality: 100 };
  if (source === 'camera') await settleLocationPrompt();
  const capture = source === 'camera' ? getCameraPhoto : getGalleryPhoto;
  await capture(`${source}_${key}`, AssemblyPhotoCapturePixels, options);
  return undefined;
}

async function chooseFormData(key: string) {
  const file = await choosePhoto();
  if (!file) return undefined;
  const form = new FormData();
  form.set(`image_${key}`, file);
  return form;
}

/** What the photo of a button belongs to. */
export const keyOfButton = (button: string) => button.slice(button.indexOf('_') + 1);

export const chosenFile = (form?: FormData | null) => form?.values().next().value as File | undefined;

export const storedPhotoAddress = (photoNo: number) => connection.serviceRoot + path`assemblyphotofile/${photoNo}`;

/** Fetches a stored photo to the device; nothing when that fails, which is told. */
export const downloadPhoto = (
  photoNo: number,
  kind: AssemblyPhotoKind,
  { name = `${clock.now().getTime()}.jpg`, parentPopup }: { name?: string; parentPopup?: Popup } = {},
) => downloadAndReturnDownloadedPath(storedPhotoAddress(photoNo), name, kind, { parentPopup });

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

interface AssemblyPhotoRun {
  kind: AssemblyPhotoKind;
  /** With it the user may go on offline, when the connection is lost. */
  model: CallReportModel;
  sja: SJAModel;
}

type WaitingAssemblyPhoto = Omit<WaitingPhoto, 'photo' | 'postbackurl' | 'label'> & { photo?: Address | File | null };

const hasPhoto = <Photo extends { photo?: unknown }>(
  waiting: Photo,
): waiting is Photo & { photo: NonNullable<Photo['photo']> } => Boolean(waiting.photo);

/** Uploads those that have a photo; false when one failed, and the user has been told. */
export function sendAssemblyPhotos(photos: readonly WaitingAssemblyPhoto[], { kind, model, sja }: AssemblyPhotoRun) {
  const postbackurl = `${connection.serviceRoot}assemblyphoto/${sja.get('StoreJobNo')}`;
  const name = kind === 'SerialNumber' ? 'AssemblyItemDetailNo' : 'SKUTypeGroupKey';
  const waiting = photos
    .filter(hasPhoto)
    .map(photo => ({ ...photo, postbackurl, label: `${name}: ${photo.photoAnswerIdentifier}` }));
  for (const _ of waiting) reportAppActionLog(ActionLevel.photo, ['Diagnostic for photo', kind]);
  return sendWaitingPhotos(waiting, {
    maxPixels: AppModel.featureNumber('Default_Maximum_Image_Dimension_Assembly') || DEFAULT_PIXELS,
    place: `${kind}View_UploadPhoto`,
    model,
  });
}
