import type { Address } from '../../device/files';
import { isApp } from '../../device/platform';
import { sameKey } from '../../lib/address';
import { connection } from '../../lib/connection';
import { type AssemblyItemDetail, AssemblyItemDetailHasPhoto } from '../../models/assembly-item-details';
import { LocalizedStrings } from '../../nls/localized-strings';
import { ActionLevel, reportAppActionLog, reportButton } from '../../services/app-action-log';
import { format } from '../../services/format';
import { AssemblyPhotoDialog, type AssemblyPhotoResult } from './assemblyphoto-dialog';
import { chosenFile, keyOfButton, type PhotoSource, sendAssemblyPhotos, takePhoto } from './photo-files';
import type { SerialNumberPage } from './serialnumber';

/** As they stand on labels, and as the reader takes them for. */
const SN_PREFIXES = ['S/N', 'SN', 'SIN', 'S|N'];

/** Who may only look gets no camera, except for a photo that could not be sent. */
const isOnlyShown = ({ disabled }: SerialNumberPage, detail: AssemblyItemDetail) =>
  disabled && !detail.isSNPhotoUploadFailed;

/** Shows the unit's photo, or takes one when there is none. */
export async function getSerialPhoto(page: SerialNumberPage, detail: AssemblyItemDetail, source: PhotoSource) {
  reportButton('SerialNumber', 'GetSerialPhoto', `AssemblyItemDetailNo=${detail.PK}.`);
  if (AssemblyItemDetailHasPhoto(detail) || isOnlyShown(page, detail)) await openAssemblyPhotoDialog(page, detail);
  else await takeSerialPhoto(page, detail, source);
}

async function takeSerialPhoto(page: SerialNumberPage, detail: AssemblyItemDetail, source: PhotoSource) {
  const chosen = await takePhoto('SerialNumber', detail.PK, source);
  if (!chosen) return;
  detail.FormData = chosen;
  showNewPhoto(page, detail);
}

/** The number of the former photo goes with it; one whose photo could not be sent is still right. */
export function mobileSerialPhotoCaptured(page: SerialNumberPage, button: string, PhotoFilePath: Address) {
  const detail = page.details.find(({ PK }) => sameKey(PK, keyOfButton(button)));
  if (!detail) return;
  if (!detail.isSNPhotoUploadFailed) detail.SerialNumber = '';
  Object.assign(detail, { PhotoFilePath, PhotoNo: null, isSNPhotoUploadFailed: false });
  showNewPhoto(page, detail);
}

function showNewPhoto(page: SerialNumberPage, detail: AssemblyItemDetail) {
  page.takeChange();
  if (!page.hasfailedSNPhotos) void openAssemblyPhotoDialog(page, detail);
}

async function openAssemblyPhotoDialog(page: SerialNumberPage, detail: AssemblyItemDetail) {
  if (page.openPhoto) return; // a second tap
  const { PhotoNo: photoNo, PhotoFilePath: photoFilePath } = detail;
  const dialog = new AssemblyPhotoDialog({
    parentPage: 'serialnumber',
    disabled: page.disabled,
    serialNumber: detail.SerialNumber ?? '',
    snPrefixes: SN_PREFIXES,
    photoNo,
    photoFilePath,
    photoFormData: chosenFile(detail.FormData),
  });
  page.openPhoto = { dialog, detail };
  dialog.on('photoPathUpdated', (PhotoFilePath: Address) => {
    Object.assign(detail, { PhotoFilePath, PhotoNo: null });
    page.updateModel();
  });
  dialog.show();
  const result = (await dialog.finished) as AssemblyPhotoResult | undefined;
  page.openPhoto = undefined;
  if (page.disabled || !result) return;
  page.serialChanged(detail, result.newSerialNumber);
  if (result.action === 'getCameraPhoto') await takeSerialPhoto(page, detail, 'camera');
  if (result.action === 'getGalleryPhoto') await takeSerialPhoto(page, detail, 'gallery');
}

/** Uploads the new photos; offline they wait on the device. False when one failed, and the user has been told. */
export async function saveSerialPhotos(page: SerialNumberPage) {
  const { PK } = page.assemblyItem;
  reportButton('SerialNumber', 'Done - saveSerialPhotos', `AssemblyItemNo=${PK}.`);
  if (!connection.isOnline()) return true;
  const { SerialNumberView_SerialNumberPhotoPKMissing_Singular } = LocalizedStrings.MobileClient_Views;
  const photos = page.details.map((detail, index) => ({
    photo: isApp() ? detail.PhotoFilePath : chosenFile(detail.FormData),
    photoAnswerIdentifier: detail.PK,
    failureText: format(SerialNumberView_SerialNumberPhotoPKMissing_Singular, index + 1),
    stored(PhotoNo: number) {
      Object.assign(detail, { PhotoNo, PhotoFilePath: null, FormData: null });
      const keys = `AssemblyItemNo=${PK} AssemblyItemDetailNo=${detail.PK}`;
      const names = ['Function', 'SerialNumber', 'saveSerialPhotos-NewPhotoNo'];
      reportAppActionLog(ActionLevel.function, names, `${keys} PhotoNo=${PhotoNo}.`);
      page.updateModel();
    },
  }));
  return sendAssemblyPhotos(photos, { kind: 'SerialNumber', model: page.model, sja: page.sja });
}
