import { choosePhoto, readAsDataUrl } from '../../device/chosen-files';
import { type Address, toImageSource } from '../../device/files';
import { isApp } from '../../device/platform';
import { path, withQuery } from '../../lib/address';
import { connection } from '../../lib/connection';
import { escapeMarkup } from '../../lib/markup';
import { AppModel } from '../../models/app';
import type { CardTransactionModel } from '../../models/card-transactions';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { carryOut } from '../../services/ask';
import type { VarnBaseDialog } from '../../services/dialog';
import { FormatDateTime, format, toCurrency } from '../../services/format';
import { settleLocationPrompt } from '../../services/location-prompt';
import { MessageBox } from '../../services/message-box';
import { getCameraPhoto, getGalleryPhoto, type PhotoCaptureOptions } from '../../services/photos';
import { callService } from '../../services/web-service';
import { PhotoViewerDialog } from '../common/photo-viewer';
import type { CardManagementPage } from './cardmanagement';
import { ReceiptPhotoDialog } from './receiptphoto-dialog';
import { updateModel } from './recovery';

const CAPTURE: PhotoCaptureOptions = { targetType: 'CardTransaction', path: 'CardTransaction', quality: 100 };
const NO_RECEIPT = { ReceiptPhotoNo: null, ReceiptPhotoFilePath: null, HasPhoto: false };

/** Names the transaction of a photo, also after a restart. */
const buttonOf = (transaction: CardTransactionModel) => `btn${transaction.id}`;

const fieldOf = (transaction: CardTransactionModel) => `image_${transaction.id}`;

export const pickedFile = (transaction: CardTransactionModel) =>
  (transaction.FormData?.get(fieldOf(transaction)) ?? undefined) as File | undefined;

export const hasStoredReceipt = (transaction: CardTransactionModel) => (transaction.get('ReceiptPhotoNo') ?? 0) > 0;

const isReplacedOrDeleted = (transaction: CardTransactionModel) =>
  (transaction.get('OriginalReceiptPhotoNo') || null) !== (transaction.get('ReceiptPhotoNo') || null);

/** Some receipt has changed since the web service last heard of it. */
export const photoChangesPending = ({ cardTransactions, keptPhotos }: CardManagementPage) =>
  cardTransactions.models.some(transaction => {
    const file = transaction.get('ReceiptPhotoFilePath');
    return (
      transaction.FormData ||
      file ||
      keptPhotos.has(transaction.id) || // one that waited is gone
      isReplacedOrDeleted(transaction)
    );
  });

const reportReceiptButton = (place: string, button: string, transaction: CardTransactionModel) =>
  reportButton(place, button, `TransactionNo=${transaction.id}.`);

export async function takeReceiptPhoto(transaction: CardTransactionModel, source: 'camera' | 'gallery') {
  reportReceiptButton('CardManagement', 'TakeReceiptPhoto', transaction);
  if (!isApp()) return pickReceipt(transaction);
  if (source === 'gallery') return void getGalleryPhoto(buttonOf(transaction), 0, CAPTURE);
  await settleLocationPrompt();
  await getCameraPhoto(buttonOf(transaction), 0, CAPTURE);
}

async function pickReceipt(transaction: CardTransactionModel) {
  const file = await choosePhoto();
  if (!file) return;
  const form = new FormData();
  form.set(fieldOf(transaction), file);
  Object.assign(transaction, { FormDataImgSrc: await readAsDataUrl(file), FormData: form });
  transaction.set('HasPhoto', true, { silent: true });
  transaction.triggerBaseChange(); // it may have had another photo
}

/** A photo whose button is not of this page belongs to another one. */
export async function mobileReceiptPhotoCaptured(page: CardManagementPage, btnid: string, photo: Address) {
  const transaction = page.cardTransactions.models.find(each => buttonOf(each) === btnid);
  if (!transaction) return;
  const receipt = page.isOpenCVSupported ? await cropReceipt(page, photo) : photo;
  if (!receipt) return;
  transaction.set({
    ReceiptPhotoFilePath: receipt,
    ReceiptPhotoNo: null,
    isReceiptPhotoUploadFailed: false,
    HasPhoto: true,
  });
  updateModel(page);
}

const cropReceipt = (page: CardManagementPage, imgSrc: Address) =>
  show(page, new ReceiptPhotoDialog({ imgSrc })) as Promise<Address | undefined>;

/** The page cannot be left while a photo is open. */
function show(page: CardManagementPage, dialog: VarnBaseDialog) {
  page.dialog = dialog;
  dialog.show();
  return dialog.finished.finally(() => {
    if (page.dialog === dialog) page.dialog = undefined;
  });
}

/** Made whenever it is drawn, since it holds the session; a browser is kept from showing an older copy. */
function thumbnailAddress(transaction: CardTransactionModel, drawnAt?: number) {
  const address = connection.serviceRoot + path`thumbnails/${transaction.get('ReceiptPhotoNo')}`;
  return withQuery(address, { sessionID: AppModel.get('SessionID'), tmp: drawnAt });
}

/** Nothing when there is no picture. */
export function getReceiptPhotoThumbnailUrl(transaction: CardTransactionModel, openedAt: Date) {
  const own = isApp() ? transaction.get('ReceiptPhotoFilePath') : transaction.FormDataImgSrc;
  if (own) return toImageSource(own);
  const seconds = isApp() ? undefined : Math.floor(openedAt.getTime() / 1000);
  return hasStoredReceipt(transaction) ? thumbnailAddress(transaction, seconds) : undefined;
}

export function thumbnail_click(page: CardManagementPage, transaction: CardTransactionModel) {
  const photoFormData = pickedFile(transaction);
  const photoFilePath = transaction.get('ReceiptPhotoFilePath') ?? undefined;
  const photoNo = photoFormData ? null : transaction.get('ReceiptPhotoNo');
  if (!photoNo && !photoFilePath && !photoFormData) return;
  const title = escapeMarkup(transaction.get('TransactionID'));
  const parentPage = 'cardmanagement';
  void show(page, new PhotoViewerDialog({ parentPage, title, photoNo, photoFilePath, photoFormData }));
}

export async function deleteReceiptPhoto(page: CardManagementPage, transaction: CardTransactionModel) {
  reportReceiptButton('CardTransaction', 'DeleteReceiptPhoto', transaction);
  const texts = LocalizedStrings.MobileClient_Views;
  const { TransactionID, PurchaseAmount = 0, PurchaseDateTime } = transaction.attributes;
  const question = format(
    texts.CardManagementView_DeleteTransactionReceipt_WarningText,
    escapeMarkup(TransactionID),
    toCurrency(PurchaseAmount),
    FormatDateTime(PurchaseDateTime),
  );
  const isSure = await MessageBox.confirm(texts.CardManagementView_DeleteTransactionReceipt_HeaderText, question);
  if (isSure) await deletePhoto(page, transaction);
}

/** Offline the number of the stored photo stays, by which it is deleted on the way online. */
async function deletePhoto(page: CardManagementPage, transaction: CardTransactionModel) {
  const isSent = connection.isOnline() && Boolean(transaction.get('ReceiptPhotoNo'));
  if (isSent && !(await deleteStoredPhoto(transaction))) return;
  Object.assign(transaction, { FormData: undefined, FormDataImgSrc: undefined });
  transaction.set({ ...NO_RECEIPT, ...(isSent && { OriginalReceiptPhotoNo: null }) });
  updateModel(page);
}

function deleteStoredPhoto({ id }: CardTransactionModel) {
  return carryOut(() => callService('POST', path`cardmanagement/${id}/deletereceiptphoto`), {
    objectName: 'CardTransaction',
    data: `TransactionNo: ${id}`,
    whatHappened: 'An error occurred while trying to delete Receipt Photo.',
  });
}
