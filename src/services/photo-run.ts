import { type Address, remove } from '../device/files';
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
import type { PhotoUpload, PhotoUploadFailure } from './photo-transfer';
import { uploadPhoto } from './photo-upload';
import { displayServerError } from './server-errors';

const UPLOAD_FAILED = 'An error occurred while uploading a photo to the webserver.';

/** A photo that the web service does not have yet. */
export interface WaitingPhoto extends Pick<PhotoUpload, 'photo' | 'postbackurl' | 'caption' | 'answeredAs'> {
  photoAnswerIdentifier: string;
  /** How the error log names it. */
  label: string;
  /** What the user is told when it is not stored. */
  failureText: string;
  /** The web service has it under this number. */
  stored(photoNo: number): void;
  /** The connection is lost, and the user may go on offline. */
  leftForLater?(): void;
}

export interface PhotoRun {
  /** Photos of the device are sent no larger; without it they are sent as they are. */
  maxPixels?: number;
  /** How the error log names the place, and the place of replies that cannot be read. */
  place: string;
  unreadablePlace?: string;
  /** The same for a transfer that fails on the device. */
  procedure?: string;
  whatHappened?: string;
  /** With it the user may go on offline, when the connection is lost. */
  model?: CallReportModel;
  /** The page goes on showing the files of the device; else each is removed once it is stored. */
  keepsFiles?: boolean;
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
  const { photo } = waiting;
  const { maxPixels } = run;
  const sent = photo instanceof File || !maxPixels ? photo : await downsize(photo, maxPixels, loadingMessage);
  if (!sent) return undefined;
  try {
    const reply = await uploadPhoto({ ...waiting, photo: sent, loadingMessage });
    if (!reply) return undefined;
    waiting.stored(reply.photoNo);
    if (!(run.keepsFiles || photo instanceof File)) void remove(photo);
    return '';
  } catch (error) {
    if (!(photo instanceof File)) return explainFailure(waiting, run, error as PhotoUploadFailure);
    await tellFileFailure(waiting, run, error as FailedResponse);
    return undefined;
  } finally {
    if (sent !== photo) void remove(sent as Address); // made for this upload alone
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
      text: LocalizedStrings.MobileClient_Views.Photo_DownsizeError,
    });
    return undefined;
  }
}

const noConnection = () =>
  hasInternetConnection() ? '' : ` ${LocalizedStrings.MobileClient_Main.NoInternetConnection}`;

/** One failed photo of a device does not keep the others, unless the user may go on offline. */
async function explainFailure(waiting: WaitingPhoto, run: PhotoRun, failure: PhotoUploadFailure) {
  const { failureText, label } = waiting;
  const { place, procedure = '', whatHappened = UPLOAD_FAILED, model } = run;
  const reason = failure.body?.ErrorMessage;
  if (failure.status === 200) return reason ? `${failureText}: ${reason}` : failureText;
  const data = label + failure.details;
  if (hasInternetConnection() || !model) {
    reportErrorEx(failure, procedure, data, whatHappened);
    return failureText + noConnection();
  }
  waiting.leftForLater?.();
  await application.CheckServerErrorForOfflineOption({
    errorResponse: failure,
    message: failureText,
    objectName: place,
    model,
    data,
    whatHappened,
  });
  return undefined;
}

/** With status 200 a reply has come, but the photo is not stored. */
async function tellFileFailure(
  { photoAnswerIdentifier, failureText }: WaitingPhoto,
  { place, unreadablePlace = place, whatHappened = UPLOAD_FAILED }: PhotoRun,
  errorResponse: FailedResponse,
) {
  if (errorResponse.status !== 200) {
    const data = `photoFormID: ${photoAnswerIdentifier}`;
    await displayServerError({ errorResponse, data, whatHappened: failureText });
    return;
  }
  const reason = errorResponse.body?.ErrorMessage;
  const message = reason ? `${failureText}: ${reason}` : failureText + noConnection();
  reportErrorEx(null, reason ? place : unreadablePlace, reason || message, whatHappened);
  await tellErrors(message);
}
