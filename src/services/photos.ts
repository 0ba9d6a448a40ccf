import { cleanUpCapture, pickPhoto, takePhoto } from '../device/camera';
import { type Address, copy, head } from '../device/files';
import { clock } from '../lib/clock';
import type { Popup } from '../lib/popups';
import { LocalizedStrings } from '../nls/localized-strings';
import { ActionLevel, reportAppActionLog } from './app-action-log';
import { reportErrorEx } from './error-log';
import { EventDispatcher } from './event-dispatcher';
import { MessageBox } from './message-box';

const PHOTO_KINDS = ['PictureAnswer', 'Evidence', 'SerialNumber', 'KeyRecPO', 'CardTransaction'] as const;
export type PhotoKind = (typeof PHOTO_KINDS)[number];

/** Travels with a capture, also through a restart; what the caller adds must survive as JSON. */
export interface PhotoCaptureOptions {
  targetType: PhotoKind;
  /** The folder that takes the photo. */
  path: string;
  /** 1 to 100. */
  quality?: number;
  /** Comes back after a message. */
  parent?: Popup;
  /** The application was stopped while the camera was open; the page rebuilds what asked for the photo. */
  fromRestore?: boolean;
  [own: string]: unknown;
}

export interface PendingPhotoCapture {
  btnid: string;
  options: PhotoCaptureOptions;
}

const PENDING_KEY = 'pendingPhotoCapture';
/** Of no use to a capture, and no business of a store that is not encrypted. */
const NEVER_STORED = ['parent', 'SessionID', 'ProductCardDigits', 'SupplyCardDigits'];
const DEFAULT_QUALITY = 60;
const SIGNATURE_BYTES = 3;

/** A file is known by what stands among its first bytes. */
const SIGNATURES = [
  ['\xff\xd8\xff', '.jpg'],
  ['PN', '.png'],
  ['BM', '.bmp'],
  ['GIF', '.gif'],
  ['II*', '.tif'],
  ['%PD', '.pdf'],
];

function extensionOf(bytes: Uint8Array, kind: PhotoKind) {
  const start = String.fromCharCode(...bytes);
  const accepted = kind === 'Evidence' ? SIGNATURES : SIGNATURES.slice(0, 1);
  return accepted.find(([signature]) => start.includes(signature))?.[1];
}

const tell = (header: string, text: string, parentPopup?: Popup) =>
  MessageBox.tell(header, text, { parentPopup, ShowParentAfterOk: true });

interface Capture {
  take: typeof takePhoto;
  /** How the logs name what the user pressed, and what answered. */
  names: { operation: string; button: string; cause: string; call: string; source: string };
  /** What the log tells besides size and quality. */
  settings(isUnchanged: boolean): string;
}

const camera: Capture = {
  take: takePhoto,
  names: {
    operation: 'getCameraPhoto',
    button: 'camerabutton',
    cause: 'camerabutton',
    call: 'takePhoto',
    source: 'camera',
  },
  settings: isUnchanged => `sourceType: 1, correctOrientation: ${!isUnchanged}, destinationType: 1`,
};

const gallery: Capture = {
  take: pickPhoto,
  names: {
    operation: 'getGalleryPhoto',
    button: 'gallerybutton',
    cause: 'gallery button',
    call: 'pickPhoto',
    source: 'gallery',
  },
  settings: () => 'sourceType: 0, destinationType: 1',
};

/** The system may stop the application while the camera is open. */
function keepRequest(request: PendingPhotoCapture) {
  const leaveOut = (name: string, value: unknown) => (NEVER_STORED.includes(name) ? undefined : value);
  try {
    localStorage.setItem(PENDING_KEY, JSON.stringify(request, leaveOut));
  } catch (error) {
    localStorage.removeItem(PENDING_KEY); // too large to keep; the photo is lost only if the application is stopped
    reportErrorEx(error, 'keepRequest', '', 'An error occurred while keeping a photo request.');
  }
}

async function capture(
  { take, names, settings }: Capture,
  btnid: string,
  maxPixels: number,
  options: PhotoCaptureOptions,
) {
  const isUnchanged = maxPixels <= 0;
  const quality = isUnchanged ? 100 : options.quality || DEFAULT_QUALITY;
  reportAppActionLog(
    ActionLevel.photo,
    ['Diagnostic for photo', 'Utils', `${names.operation} - ${names.button} Click/Client side pre processing/Camera`],
    `${settings(isUnchanged)}, maxPixels: ${maxPixels}, quality: ${quality}.`,
  );
  keepRequest({ btnid, options });
  let photo: Address;
  try {
    photo = await take({ maxPixels, quality });
  } catch (error) {
    const happened = `An error occurred in the ${names.cause}'s ${names.call} function.`;
    const message = `Error message: ${(error as Error).message}`;
    reportErrorEx(undefined, `${names.call} (from ${names.source})`, message, happened);
    return undefined;
  }
  localStorage.removeItem(PENDING_KEY);
  return validateFileType(photo, btnid, options);
}

/**
 * Takes a photo, at most `maxPixels` wide and high; 0 or less leaves it as it is. Answers the address of its copy,
 * which "photo_captured" tells too; nothing when the user cancels or the file is refused.
 */
export const getCameraPhoto = (btnid: string, maxPixels: number, options: PhotoCaptureOptions) =>
  capture(camera, btnid, maxPixels, options);

/** The same with a picture from the photo library. */
export const getGalleryPhoto = (btnid: string, maxPixels: number, options: PhotoCaptureOptions) =>
  capture(gallery, btnid, maxPixels, options);

async function refuse({ targetType, parent }: PhotoCaptureOptions) {
  const photos = LocalizedStrings['Strings_Kelterra.Controls.QandA.Silverlight'];
  const text =
    targetType === 'PictureAnswer'
      ? photos.PictureAnswerControl_IncorrectJPEGFormatText
      : LocalizedStrings.Strings_Evidence.Validate_Evidence_InvalidFileType;
  await tell(photos.PictureAnswerControl_IncorrectJPEGFormatTitle, text, parent);
}

async function tellFailure(error: { code?: string | number }, step: string, parent?: Popup) {
  const texts = LocalizedStrings.MobileClient_Views;
  const code = error.code === undefined ? '' : ` Error Code: ${error.code}`;
  reportErrorEx(undefined, 'validateFileType', '', step + code);
  await tell(texts.QandAView_PhotoSelect_ErrorTitle, texts.QandAView_PhotoSelect_ErrorMessage, parent);
}

/** Keeps a copy of a photo whose kind of file is accepted, and tells it by "photo_captured"(address, btnid, options). */
export async function validateFileType(uri: Address, btnid: string, options: PhotoCaptureOptions) {
  const { targetType, path, parent } = options;
  if (!PHOTO_KINDS.includes(targetType)) return undefined;
  let step = 'An error occurred attempting to retrieve the file object from the file entry object.';
  try {
    const extension = extensionOf(await head(uri, SIGNATURE_BYTES), targetType);
    if (!extension) {
      await refuse(options);
      return undefined;
    }
    step = 'An error occurred attempting to copy selected file to the local subdirectory.';
    const photo = await copy(uri, path, clock.now().getTime() + extension);
    void cleanUpCapture();
    EventDispatcher.trigger('photo_captured', photo, btnid, options);
    return photo;
  } catch (error) {
    await tellFailure(error as { code?: string | number }, step, parent);
    return undefined;
  }
}
