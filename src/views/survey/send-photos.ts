import { hasInternetConnection } from '../../device/network';
import { isApp } from '../../device/platform';
import type { FailedResponse } from '../../lib/http';
import { escapeMarkup } from '../../lib/markup';
import { LocalizedStrings } from '../../nls/localized-strings';
import { ActionLevel, reportAppActionLog } from '../../services/app-action-log';
import { reportErrorEx } from '../../services/error-log';
import { format } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { PhotoUploadFailure } from '../../services/photo-transfer';
import { uploadPhoto } from '../../services/photo-upload';
import { displayServerError, type ErrorResponse } from '../../services/server-errors';
import { type NewPhoto, photoStored } from './new-photos';

/** Tells that photos are on their way, since some never arrive. */
export const reportPhotos = (page: 'Survey' | 'Grid Row', detail = '') =>
  reportAppActionLog(
    ActionLevel.photo,
    ['Diagnostic for photo', page, `Save Photoanswer/Client side pre processing/isApp${isApp() ? '' : ' - False'}`],
    detail,
  );

export interface PhotoRun {
  /** The survey's address for photos, not yet encoded. */
  postbackurl: string;
  /** How the error log names the place. */
  place: 'SurveyView_UploadPhoto' | 'GridRowView_UploadPhoto';
  /** In place of the message about a photo of the device that fails without a connection; ends the run. */
  connectionLost?(photo: NewPhoto, failure: ErrorResponse, message: string): void;
}

function report({ place }: PhotoRun, data: string, failure?: FailedResponse) {
  const kind = place === 'GridRowView_UploadPhoto' ? 'grid photo' : 'photo';
  reportErrorEx(failure, place, data, `An error occurred while uploading a ${kind} to the webserver.`);
}

/** What the log tells of a transfer. */
function describe({ photoAnswerIdentifier }: NewPhoto, { place }: PhotoRun) {
  const parts = photoAnswerIdentifier.split('_');
  return place === 'GridRowView_UploadPhoto'
    ? `PhotoAnswerIdentifier: ${parts.join(',')}`
    : `SurveyQuestionNo: ${parts[0]}`;
}

const noConnection = () =>
  hasInternetConnection() ? '' : ` ${LocalizedStrings.MobileClient_Main.NoInternetConnection}`;

const tell = (text: string) => MessageBox.tell(LocalizedStrings.MobileClient_Literals.Errors, text);

/** Only the transfer's own failures have details; the others are the web service's answer. */
const isAnswer = (failure: FailedResponse): failure is PhotoUploadFailure =>
  failure instanceof PhotoUploadFailure && !failure.details;

/** The line about one photo of a device; nothing when the run ends here. */
function toLine(photo: NewPhoto, run: PhotoRun, failure: FailedResponse) {
  const text = format(LocalizedStrings.MobileClient_Views.SurveyView_PhotoUploadFailedFor, photo.sequenceNo);
  if (isAnswer(failure)) {
    const { ErrorMessage } = failure.body ?? {};
    return ErrorMessage ? `${text}: ${escapeMarkup(ErrorMessage)}` : text;
  }
  if (run.connectionLost && !hasInternetConnection()) {
    run.connectionLost(photo, failure, text);
    return undefined;
  }
  const details = failure instanceof PhotoUploadFailure ? failure.details : '';
  report(run, describe(photo, run) + details, failure);
  return text + noConnection();
}

/** A browser's run ends with its first failure. */
async function tellBrowserFailure(photo: NewPhoto, run: PhotoRun, failure: FailedResponse) {
  const { SurveyView_PhotoUploadFailed: whatHappened } = LocalizedStrings.MobileClient_Views;
  if (!isAnswer(failure)) {
    const data = `photoFormID: ${photo.photoAnswerIdentifier}`;
    await displayServerError({ errorResponse: failure, data, whatHappened });
    return;
  }
  const { ErrorMessage } = failure.body ?? {};
  report(run, ErrorMessage ?? '');
  await tell(ErrorMessage ? `${whatHappened}: ${escapeMarkup(ErrorMessage)}` : whatHappened + noConnection());
}

/**
 * Sends photos one at a time, the last first, and gives the answers their photo numbers. True when all are stored;
 * else the user has been told, and those that are left can be sent again.
 */
export async function sendPhotos(photos: readonly NewPhoto[], run: PhotoRun): Promise<boolean> {
  const lines: string[] = [];
  for (const [index, photo] of [...photos.entries()].reverse()) {
    try {
      const stored = await uploadPhoto({
        photo: photo.photo,
        photoAnswerIdentifier: photo.photoAnswerIdentifier,
        postbackurl: run.postbackurl,
        caption: photo.answer.get('AnswerPhotoCaption') ?? '',
        answeredAs: photo.answer.get('GridQuestionColumnNo'),
        loadingMessage: `${LocalizedStrings.MobileClient_Views.SurveyView_PhotoUploadCount} ${index + 1}`,
      });
      if (!stored) return false;
      photoStored(photo, stored.photoNo);
    } catch (error) {
      const failure = error as FailedResponse;
      if (!isApp()) {
        await tellBrowserFailure(photo, run, failure);
        return false;
      }
      const line = toLine(photo, run, failure);
      if (line === undefined) return false;
      lines.push(`${line}<br>`);
    }
  }
  if (lines.length) await tell(lines.join(''));
  return !lines.length;
}
