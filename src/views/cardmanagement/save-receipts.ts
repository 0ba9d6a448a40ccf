import { hasInternetConnection } from '../../device/network';
import { isApp } from '../../device/platform';
import { ImageUtils } from '../../device/plugins';
import { connection } from '../../lib/connection';
import type { FailedResponse } from '../../lib/http';
import { escapeMarkup } from '../../lib/markup';
import { AppModel } from '../../models/app';
import type { CardTransactionModel } from '../../models/card-transactions';
import { LocalizedStrings } from '../../nls/localized-strings';
import { ActionLevel, reportAppActionLog, reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { reportErrorEx } from '../../services/error-log';
import { format } from '../../services/format';
import { hideLoadingPrompt, showLoadingPrompt } from '../../services/loading-prompt';
import { MessageBox } from '../../services/message-box';
import type { PhotoUploadFailure } from '../../services/photo-transfer';
import { uploadPhoto } from '../../services/photo-upload';
import { displayServerError } from '../../services/server-errors';
import type { CardManagementPage } from './cardmanagement';
import { pickedFile } from './receipts';
import { updateModel } from './recovery';
import { keepReceiptsOffline } from './save-offline';

const DEFAULT_PIXELS = 2000;
const UPLOAD_FAILED = 'An error occurred while uploading a photo to the webserver.';
const NOT_STORED =
  'The photo for TransactionID {0} failed to upload properly. Please try saving again, or attach a new photo.';

const failureText = (transaction: CardTransactionModel) => format(NOT_STORED, transaction.get('TransactionID'));

const tellErrors = (...errors: string[]) =>
  MessageBox.tell(LocalizedStrings.MobileClient_Literals.Errors, errors.map(escapeMarkup).join('<br>'));

/** Sends the new receipts, or keeps them for the way back online. False when the user has to stay with some of them. */
export async function saveReceiptPhotos(page: CardManagementPage): Promise<boolean> {
  reportButton('CardManagement', 'Back - saveReceiptPhotos', `StoreJobAssignmentNo=${page.sja.id}.`);
  const isOnline = application.VUVeruda.onlineState();
  if (isApp()) return isOnline ? sendTakenPhotos(page) : keepReceiptsOffline(page);
  return !isOnline || sendPickedFiles(page);
}

/** One photo of several, with their number as the user sees it go down. */
function toUpload({ sja }: CardManagementPage, { id }: CardTransactionModel, leftCount: number) {
  return {
    photoAnswerIdentifier: String(id),
    postbackurl: `${connection.serviceRoot}cardmanagement/${sja.get('StoreJobNo')}/${id}/savereceiptphoto`,
    loadingMessage: `${LocalizedStrings.MobileClient_Views.SurveyView_PhotoUploadCount} ${leftCount}`,
  };
}

const storedAs = (photoNo: number) => ({ ReceiptPhotoNo: photoNo, OriginalReceiptPhotoNo: photoNo });

async function sendPickedFiles(page: CardManagementPage) {
  reportAppActionLog(ActionLevel.photo, ['Diagnostic for photo', 'ReceiptPhoto', 'Upload from the browser']);
  const waiting = page.cardTransactions.models.filter(pickedFile);
  for (const [index, transaction] of [...waiting.entries()].reverse()) {
    if (!(await sendPickedFile(page, transaction, index + 1))) return false;
  }
  return true;
}

async function sendPickedFile(page: CardManagementPage, transaction: CardTransactionModel, leftCount: number) {
  const photo = pickedFile(transaction) as File;
  try {
    const stored = await uploadPhoto({ ...toUpload(page, transaction, leftCount), photo });
    if (!stored) return false;
    transaction.FormData = undefined;
    transaction.set(storedAs(stored.photoNo));
    return true;
  } catch (error) {
    await tellPickedFileFailure(error as FailedResponse, transaction);
    return false;
  }
}

/** A reply with status 200 has come, but the photo is not stored. */
async function tellPickedFileFailure(errorResponse: FailedResponse, transaction: CardTransactionModel) {
  const text = failureText(transaction);
  if (errorResponse.status !== 200) {
    await displayServerError({ errorResponse, data: `photoFormID: ${transaction.id}`, whatHappened: text });
    return;
  }
  const reason = errorResponse.body?.ErrorMessage;
  if (reason) {
    reportErrorEx(null, 'CardTransactionView_UploadPhoto', reason, UPLOAD_FAILED);
    await tellErrors(`${text}: ${reason}`);
    return;
  }
  const { NoInternetConnection } = LocalizedStrings.MobileClient_Main;
  const message = hasInternetConnection() ? text : `${text} ${NoInternetConnection}`;
  reportErrorEx(null, 'CardTransaction_UploadPhoto', message, UPLOAD_FAILED);
  await tellErrors(message);
}

/** One failed photo does not keep the others; all failures are told at the end. */
async function sendTakenPhotos(page: CardManagementPage) {
  const waiting = page.cardTransactions.models.filter(transaction => transaction.get('ReceiptPhotoFilePath'));
  for (const { id } of waiting) {
    const names = ['Diagnostic for photo', 'ReceiptPhotos', 'Upload from the device'];
    reportAppActionLog(ActionLevel.photo, names, `TransactionNo=${id}.`);
  }
  const failures: string[] = [];
  for (const [index, transaction] of [...waiting.entries()].reverse()) {
    const failure = await sendTakenPhoto(page, transaction, index + 1);
    if (failure === 'ended') return false;
    if (failure) failures.push(failure);
  }
  if (failures.length) await tellErrors(...failures);
  return !failures.length;
}

async function downsize(transaction: CardTransactionModel, loadingMessage: string) {
  const maxPixels = AppModel.featureNumber('Default_Maximum_Image_Dimension_ReceiptPhotos') || DEFAULT_PIXELS;
  showLoadingPrompt(loadingMessage);
  try {
    return await ImageUtils.downsizeImage(transaction.get('ReceiptPhotoFilePath') as string, maxPixels);
  } catch (error) {
    hideLoadingPrompt();
    const reason = error instanceof Error ? error.message : String(error);
    const happened = 'An error occurred when trying to resize a photo.';
    reportErrorEx(null, 'ImageUtils.downsizeImage', `Error message: ${reason}`, happened);
    await tellErrors(`Error downsizing photo: ${reason}`);
    return undefined;
  }
}

/** What to tell of a photo that is not stored; "ended" when the others cannot be sent either. */
async function sendTakenPhoto(page: CardManagementPage, transaction: CardTransactionModel, leftCount: number) {
  const upload = toUpload(page, transaction, leftCount);
  const photo = await downsize(transaction, upload.loadingMessage);
  if (!photo) return 'ended';
  try {
    const stored = await uploadPhoto({ ...upload, photo });
    if (!stored) return 'ended';
    page.trigger('ListenToModel');
    transaction.set({ ReceiptPhotoFilePath: null, ...storedAs(stored.photoNo) });
    updateModel(page);
    page.trigger('StopListeningToModel');
    return undefined;
  } catch (error) {
    return explainFailure(page, transaction, error as PhotoUploadFailure);
  }
}

async function explainFailure(
  page: CardManagementPage,
  transaction: CardTransactionModel,
  failure: PhotoUploadFailure,
) {
  const text = failureText(transaction);
  const reason = failure.body?.ErrorMessage;
  if (failure.status === 200) return reason ? `${text}: ${reason}` : text;
  const data = `CardTransactionNo: ${transaction.id}${failure.details}`;
  if (hasInternetConnection()) {
    reportErrorEx(failure, '', data, UPLOAD_FAILED);
    return text;
  }
  await application.CheckServerErrorForOfflineOption({
    errorResponse: failure,
    message: text,
    objectName: 'CardTransactionView_UploadPhoto',
    model: page.model,
    data,
    whatHappened: UPLOAD_FAILED,
  });
  return 'ended';
}
