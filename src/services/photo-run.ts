import type { Address } from '../device/files';
import { hasInternetConnection } from '../device/network';
import { ImageUtils } from '../device/plugins';
import type { FailedResponse } from '../lib/http';
import { escapeMarkup } from '../lib/markup';
import type { CallReportModel } from '../models/callreport';
import { LocalizedStrings } from '../nls/localized-strings';
import { application } from './application';
import { tellDeviceFailure } from './device-failure';
import { reportErrorEx } from './error-log';
import { showLoadingPrompt } from './loading-prompt';
import { MessageBox } from './message-box';
import type { PhotoUploadFailure } from './photo-transfer';
import { uploadPhoto } from './photo-upload';
import { displayServerError } from './server-errors';

const UPLOAD_FAILED = 'An error occurred while uploading a photo to the webserver.';

/** A photo that the web service does not have yet. */
export interface WaitingPhoto {
  /** On the device, or as chosen in a browser. */
  photo: Address | File;
  photoAnswerIdentifier: string;
  /** Where it goes, not yet encoded. */
  postbackurl: string;
  /** What the user is told when it is not stored. */
  failureText: string;
  /** The web service has it under this number. */
  stored(photoNo: number): void;
}

export interface PhotoRun {
  /** Photos of the device are sent no larger. */
  maxPixels: number;
  /** How the error log names the place, and the place of replies that cannot be read. */
  place: string;
  unreadablePlace?: string;
  /** What the photos' identifiers are, for the error log. */
  label: string;
  /** With it the user may go on offline, when the connection is lost. */
  model: CallReportModel;
}

/**
 * Sends photos one at a time, the last first. True when all are stored; else the user has been told, and those that
 * are left wait for the next run.
 */
export async function sendWaitingPhotos(photos: readonly WaitingPhoto[], run: PhotoRun): Promise<boolean> {
  const failures: string[] = [];
  for (const [index, photo] of [...photos.entries()].reverse()) {
    const { SurveyView_PhotoUploadCount } = LocalizedStrings.MobileClient_Views;
    const failure = await send(photo, run, `${SurveyView_PhotoUploadCount} ${index + 1}`);
    if (failure === undefined) return false;
    if (failure) failures.push(failure);
  }
  if (failures.length) await tellErrors(...failures);
  return !failures.length;
}

const tellErrors = (...errors: string[]) =>
  MessageBox.tell(LocalizedStrings.MobileClient_Literals.Errors, errors.map(escapeMarkup).join('<br>'));

/** What to tell of the photo at the end, "" when it is stored; nothing when the run is over. */
async function send(waiting: WaitingPhoto, run: PhotoRun, loadingMessage: string) {
  const { photo, photoAnswerIdentifier, postbackurl } = waiting;
  const sent = photo instanceof File ? photo : await downsize(photo, run.maxPixels, loadingMessage);
  if (!sent) return undefined;
  try {
    const reply = await uploadPhoto({ photo: sent, photoAnswerIdentifier, postbackurl, loadingMessage });
    if (!reply) return undefined;
    waiting.stored(reply.photoNo);
    return '';
  } catch (error) {
    if (!(photo instanceof File)) return explainFailure(waiting, run, error as PhotoUploadFailure);
    await tellFileFailure(waiting, run, error as FailedResponse);
    return undefined;
  }
}

async function downsize(photo: Address, maxPixels: number, loadingMessage: string) {
  showLoadingPrompt(loadingMessage);
  try {
    return await ImageUtils.downsizeImage(photo, maxPixels);
  } catch (error) {
    await tellDeviceFailure(error, {
      operation: 'ImageUtils.downsizeImage',
      whatHappened: 'An error occurred when trying to resize a photo.',
      text: 'Error downsizing photo',
    });
    return undefined;
  }
}

/** One failed photo of a device does not keep the others, unless the connection is lost. */
async function explainFailure(
  { photoAnswerIdentifier, failureText }: WaitingPhoto,
  { place, label, model }: PhotoRun,
  failure: PhotoUploadFailure,
) {
  const reason = failure.body?.ErrorMessage;
  if (failure.status === 200) return reason ? `${failureText}: ${reason}` : failureText;
  const data = `${label}: ${photoAnswerIdentifier}${failure.details}`;
  if (hasInternetConnection()) {
    reportErrorEx(failure, '', data, UPLOAD_FAILED);
    return failureText;
  }
  await application.CheckServerErrorForOfflineOption({
    errorResponse: failure,
    message: failureText,
    objectName: place,
    model,
    data,
    whatHappened: UPLOAD_FAILED,
  });
  return undefined;
}

/** With status 200 a reply has come, but the photo is not stored. */
async function tellFileFailure(
  { photoAnswerIdentifier, failureText }: WaitingPhoto,
  { place, unreadablePlace = place }: PhotoRun,
  errorResponse: FailedResponse,
) {
  if (errorResponse.status !== 200) {
    const data = `photoFormID: ${photoAnswerIdentifier}`;
    await displayServerError({ errorResponse, data, whatHappened: failureText });
    return;
  }
  const reason = errorResponse.body?.ErrorMessage;
  if (reason) {
    reportErrorEx(null, place, reason, UPLOAD_FAILED);
    await tellErrors(`${failureText}: ${reason}`);
    return;
  }
  const { NoInternetConnection } = LocalizedStrings.MobileClient_Main;
  const message = hasInternetConnection() ? failureText : `${failureText} ${NoInternetConnection}`;
  reportErrorEx(null, unreadablePlace, message, UPLOAD_FAILED);
  await tellErrors(message);
}
