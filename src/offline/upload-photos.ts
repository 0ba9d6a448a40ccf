import { remove } from '../device/files';
import { path } from '../lib/address';
import type { FailedResponse } from '../lib/http';
import type { CallReportModel } from '../models/callreport';
import type { CardTransactionModel } from '../models/card-transactions';
import { hideLoadingPrompt, showLoadingPrompt } from '../services/loading-prompt';
import { uploadPhoto } from '../services/photo-upload';
import { displayServerError } from '../services/server-errors';
import { renewSession } from '../services/session';
import { callService } from '../services/web-service';
import { mayRetry } from './attempts';
import type { DevicePhoto } from './device-photos';
import { noteFailure } from './failed-photos';
import { write } from './findings';
import { TryAgain } from './switch-step';

/** Once it is sent, the call report is stored at once, so that no photo goes out twice. */
export async function putNextPhoto(report: CallReportModel, photo: DevicePhoto) {
  const { file } = photo;
  if (!file) return;
  const answer = await uploadPhoto({ ...photo, photo: file }).catch(() => null);
  if (answer === null && mayRetry(photo)) throw new TryAgain();
  if (answer) photo.end(answer.photoNo);
  else if (!report.isLossAccepted(file)) noteFailure(report, photo);
  const isKept = await write(report);
  // The page of an answer goes on showing its file, and items of two departments may share a label.
  if (answer && isKept && !JSON.stringify(report).includes(file)) await remove(file);
}

export async function deleteNextReceiptPhoto(report: CallReportModel, receipt: CardTransactionModel) {
  showLoadingPrompt();
  try {
    await callService('POST', path`cardmanagement/${receipt.id}/deletereceiptphoto`).finally(hideLoadingPrompt);
  } catch (error) {
    const errorResponse = error as FailedResponse;
    if (errorResponse.status === 401) {
      if (await renewSession()) throw new TryAgain();
      return undefined;
    }
    const isRefused = errorResponse.status === 403;
    errorResponse.forbiddenResponseHandled = isRefused; // the page for refusals would not say what was refused
    void displayServerError({
      errorResponse: { ...errorResponse, isTransfer: isRefused },
      objectName: 'CardTransaction',
      data: `TransactionNo: ${receipt.id}`,
      whatHappened: 'An error occurred while trying to delete Receipt Photo.',
    });
    return undefined;
  }
  receipt.FormData = undefined;
  receipt.FormDataImgSrc = undefined;
  const none = { ReceiptPhotoNo: null, ReceiptPhotoFilePath: null, OriginalReceiptPhotoNo: null, HasPhoto: false };
  receipt.set(none, { silent: true });
  return write(report);
}
