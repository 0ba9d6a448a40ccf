import { isApp } from '../../device/platform';
import { connection } from '../../lib/connection';
import { AppModel } from '../../models/app';
import type { CardTransactionModel } from '../../models/card-transactions';
import { LocalizedStrings } from '../../nls/localized-strings';
import { ActionLevel, reportAppActionLog, reportButton } from '../../services/app-action-log';
import { format } from '../../services/format';
import { type PhotoRun, sendWaitingPhotos } from '../../services/photo-run';
import type { CardManagementPage } from './cardmanagement';
import { pickedFile } from './receipts';
import { updateModel } from './recovery';
import { keepReceiptsOffline } from './save-offline';

const DEFAULT_PIXELS = 2000;

/** Sends the new receipts, or keeps them for the way back online. False when the user has to stay with some of them. */
export async function saveReceiptPhotos(page: CardManagementPage): Promise<boolean> {
  reportButton('CardManagement', 'Back - saveReceiptPhotos', `StoreJobAssignmentNo=${page.sja.id}.`);
  const isOnline = connection.isOnline();
  if (isApp()) return isOnline ? sendTakenPhotos(page) : keepReceiptsOffline(page);
  return !isOnline || sendPickedFiles(page);
}

const runOf = ({ model }: CardManagementPage): PhotoRun => ({
  maxPixels: AppModel.featureNumber('Default_Maximum_Image_Dimension_ReceiptPhotos') || DEFAULT_PIXELS,
  place: 'CardTransactionView_UploadPhoto',
  unreadablePlace: 'CardTransaction_UploadPhoto',
  model,
});

const toUpload = ({ sja }: CardManagementPage, transaction: CardTransactionModel) => ({
  photoAnswerIdentifier: String(transaction.id),
  label: `CardTransactionNo: ${transaction.id}`,
  postbackurl: `${connection.serviceRoot}cardmanagement/${sja.get('StoreJobNo')}/${transaction.id}/savereceiptphoto`,
  failureText: format(
    LocalizedStrings.MobileClient_Views.CardTransactionView_PhotoNotStored,
    transaction.get('TransactionID'),
  ),
});

const storedAs = (photoNo: number) => ({ ReceiptPhotoNo: photoNo, OriginalReceiptPhotoNo: photoNo });

function sendPickedFiles(page: CardManagementPage) {
  reportAppActionLog(ActionLevel.photo, ['Diagnostic for photo', 'ReceiptPhoto', 'Upload from the browser']);
  const photos = page.cardTransactions.models.filter(pickedFile).map(transaction => ({
    ...toUpload(page, transaction),
    photo: pickedFile(transaction) as File,
    stored(photoNo: number) {
      transaction.FormData = undefined;
      transaction.set(storedAs(photoNo));
    },
  }));
  return sendWaitingPhotos(photos, runOf(page));
}

function sendTakenPhotos(page: CardManagementPage) {
  const waiting = page.cardTransactions.models.filter(transaction => transaction.get('ReceiptPhotoFilePath'));
  const photos = waiting.map(transaction => {
    const names = ['Diagnostic for photo', 'ReceiptPhotos', 'Upload from the device'];
    reportAppActionLog(ActionLevel.photo, names, `TransactionNo=${transaction.id}.`);
    return {
      ...toUpload(page, transaction),
      photo: transaction.get('ReceiptPhotoFilePath') as string,
      stored(photoNo: number) {
        page.trigger('ListenToModel');
        transaction.set({ ReceiptPhotoFilePath: null, ...storedAs(photoNo) });
        updateModel(page);
        page.trigger('StopListeningToModel');
      },
    };
  });
  return sendWaitingPhotos(photos, runOf(page));
}
