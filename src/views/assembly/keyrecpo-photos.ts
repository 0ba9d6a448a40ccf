import type { Address } from '../../device/files';
import { isApp } from '../../device/platform';
import { connection } from '../../lib/connection';
import { groupBy } from '../../lib/group';
import { type AssemblyItemModel, getAssemblyItemSkuTypeGroupKey } from '../../models/assembly-item';
import { LocalizedStrings } from '../../nls/localized-strings';
import { ActionLevel, reportAppActionLog, reportButton } from '../../services/app-action-log';
import { format } from '../../services/format';
import { hideLoadingPrompt, showLoadingPrompt } from '../../services/loading-prompt';
import { MessageBox } from '../../services/message-box';
import { getElementsFromTextLines } from '../../services/recognised-text';
import { MLKitPluginSelectTextDialog, type SelectTextOptions } from '../survey/select-text';
import { AssemblyPhotoDialog, type AssemblyPhotoResult } from './assemblyphoto-dialog';
import type { KeyRecPOView } from './keyrecpo';
import {
  chosenFile,
  downloadPhoto,
  keyOfButton,
  type PhotoSource,
  readPhotoText,
  sendAssemblyPhotos,
  takePhoto,
} from './photo-files';

/** What stands before the numbers on a label, and what the reader takes it for. */
const KeyRecPrefixes = ['KEYREC', 'KEYREO', 'KEYRE0'];
const POPrefixes = ['PO', 'P0'];

/** Shows the photo of a group's label, or takes one when there is none. */
export async function getKeyRecPhoto(page: KeyRecPOView, key: string, source: PhotoSource) {
  reportButton('KeyRecPO', 'getKeyRecPhoto');
  const texts = LocalizedStrings.MobileClient_Views;
  if (page.getSkuTypeGroupModels(key)[0].hasKeyRecPhoto()) await openAssemblyPhotoDialog(page, key);
  else if (!page.disabled) await takeLabelPhoto(page, key, source);
  else await MessageBox.tell(texts.KeyRecPOView_AssemblyPhotoDialog_Title, texts.AssemblyPhotoDialog_PhotoDataMissing);
}

async function takeLabelPhoto(page: KeyRecPOView, key: string, source: PhotoSource) {
  const FormData = await takePhoto('KeyRecPO', key, source);
  if (FormData) for (const item of page.getSkuTypeGroupModels(key)) item.set({ FormData });
}

async function readLabel(page: KeyRecPOView, photo: Address) {
  showLoadingPrompt();
  page.photosBeingRead += 1;
  const text = LocalizedStrings.MobileClient_Views.KeyRecPOView_TextFromPhotoError_Text;
  return readPhotoText(photo, text).finally(() => {
    page.photosBeingRead -= 1;
    hideLoadingPrompt();
  });
}

/** Takes the numbers from the photo; those that cannot be found there are asked for. */
export async function mobileKeyRecPhotoCaptured(page: KeyRecPOView, button: string, photo: Address) {
  const key = keyOfButton(button);
  const read = await readLabel(page, photo);
  if (!read) return;
  const po = getElementsFromTextLines(read.lines, POPrefixes);
  const keyRec = getElementsFromTextLines(read.lines, KeyRecPrefixes);
  const found = `PO=${po ?? 'PO not found'} KeyRec=${keyRec ?? 'KeyRec not found'}`;
  reportAppActionLog(ActionLevel.function, ['Function', 'KeyRecPO', 'MLKit', 'auto-recognized'], found);
  for (const item of page.getSkuTypeGroupModels(key)) {
    const label = { KeyRecPhotoNo: null, KeyRecPhotoFilePath: photo };
    item.set({ PurchaseOrderID: po ?? '', KeyRec: keyRec ?? '', ...label });
  }
  if (!po || !keyRec) await openAssemblyPhotoDialog(page, key);
}

async function openAssemblyPhotoDialog(page: KeyRecPOView, key: string) {
  if (page.dialog) return; // a second tap
  const [first] = page.getSkuTypeGroupModels(key);
  const { KeyRec = '', PurchaseOrderID = '', KeyRecPhotoNo, KeyRecPhotoFilePath, FormData } = first.attributes;
  const dialog = new AssemblyPhotoDialog({
    parentPage: 'keyrecpo',
    disabled: page.disabled,
    keyrec: KeyRec,
    po: PurchaseOrderID,
    keyrecPrefixes: KeyRecPrefixes,
    poPrefixes: POPrefixes,
    photoNo: KeyRecPhotoNo,
    photoFilePath: KeyRecPhotoFilePath,
    photoFormData: chosenFile(FormData),
  });
  dialog.on('photoPathUpdated', (photo: Address) => first.set({ KeyRecPhotoFilePath: photo, KeyRecPhotoNo: null }));
  const result = (await show(page, dialog)) as AssemblyPhotoResult | undefined;
  if (page.disabled || !result) return;
  page.keyRecPO_changed(key, 'KeyRec', result.newKeyRec);
  page.keyRecPO_changed(key, 'PurchaseOrderID', result.newPO);
  if (result.action === 'getCameraPhoto') await takeLabelPhoto(page, key, 'camera');
  if (result.action === 'getGalleryPhoto') await takeLabelPhoto(page, key, 'gallery');
  if (result.action === 'showSelectText') await selectKeyRecPO(page, key);
}

/** The page cannot be left while one of its popups is open. */
async function show(page: KeyRecPOView, dialog: AssemblyPhotoDialog | MLKitPluginSelectTextDialog) {
  page.dialog = dialog;
  dialog.show();
  const result = await dialog.finished;
  page.dialog = undefined;
  return result;
}

async function findLabelPhoto(page: KeyRecPOView, key: string) {
  const { KeyRecPhotoFilePath, KeyRecPhotoNo } = page.getSkuTypeGroupModels(key)[0].attributes;
  if (KeyRecPhotoFilePath || !KeyRecPhotoNo) return KeyRecPhotoFilePath;
  showLoadingPrompt();
  return downloadPhoto(KeyRecPhotoNo, 'KeyRecPO', { name: 'TempKeyRecPOPhoto.jpg' });
}

/** Lets the user pick first the Key Rec and then the PO from the words of the photo. */
async function selectKeyRecPO(page: KeyRecPOView, key: string) {
  const photo = await findLabelPhoto(page, key);
  const read = photo && (await readLabel(page, photo));
  if (!read) return;
  const texts = LocalizedStrings.MobileClient_Views;
  if (!read.elements.length) {
    await MessageBox.tell(LocalizedStrings.MobileClient_Literals.Warnings, texts.KeyRecPOView_NoTextFromPhoto_Text);
    return;
  }
  const keyRec = await pickNumber(page, key, {
    name: 'KeyRec',
    imageUri: photo,
    texts: read.elements,
    selectPrefixes: KeyRecPrefixes,
    selectLabel: texts.KeyRecPOView_SelectKeyRecDialog_SelectLabelText,
  });
  if (keyRec === undefined) return;
  await pickNumber(page, key, {
    name: 'PO',
    imageUri: photo,
    texts: read.elements.filter(({ text }) => !keyRec || !text.includes(keyRec)),
    selectPrefixes: POPrefixes,
    selectLabel: texts.KeyRecPOView_SelectPODialog_SelectLabelText,
  });
}

interface NumberChoice extends SelectTextOptions {
  name: 'KeyRec' | 'PO';
}

/** Nothing when the user cancels. The popup takes labels off the words, so it gets copies. */
async function pickNumber(page: KeyRecPOView, key: string, { name, texts, ...options }: NumberChoice) {
  const dialog = new MLKitPluginSelectTextDialog({ ...options, texts: texts.map(word => ({ ...word })) });
  let picked: string | undefined;
  dialog.on('textSelected', (text: string) => {
    picked = text;
  });
  await show(page, dialog);
  if (picked === undefined) return undefined;
  const names = ['Dialog', 'KeyRecPO', `MLKit - Select${name}Dialog`, `${name} - SelectedText`];
  reportAppActionLog(ActionLevel.dialog, names, `Selected${name}=${picked}.`);
  page.keyRecPO_changed(key, name === 'KeyRec' ? name : 'PurchaseOrderID', picked);
  return picked;
}

/** Uploads the new photos, one a group; offline they wait on the device. False when one failed, which was told. */
export async function saveKeyRecPhotos(page: KeyRecPOView) {
  reportButton('KeyRecPO', 'Done - saveKeyRecPhotos');
  if (!connection.isOnline()) return true;
  const texts = LocalizedStrings.MobileClient_Views;
  const photoOf = (item: AssemblyItemModel) =>
    isApp() ? item.get('KeyRecPhotoFilePath') : chosenFile(item.get('FormData'));
  const waiting = groupBy(page.assemblyItems.models.filter(photoOf), getAssemblyItemSkuTypeGroupKey);
  const photos = [...waiting].map(([key, [item]]) => {
    const label = key === 'expense' ? texts.KeyRecPOView_ExpenseAssemblyHeader : item.get('RetailerDeptDescription');
    return {
      photo: photoOf(item),
      photoAnswerIdentifier: key,
      failureText: format(texts.KeyRecPOView_KeyRecPOPhotoPKMissing_Singular, label),
      stored(KeyRecPhotoNo: number) {
        for (const each of page.getSkuTypeGroupModels(key)) {
          each.set({ KeyRecPhotoNo, KeyRecPhotoFilePath: null, FormData: null });
        }
      },
    };
  });
  return sendAssemblyPhotos(photos, { kind: 'KeyRecPO', model: page.model, sja: page.sja });
}
