import { announceFailure, type FailedResponse } from '../lib/http';
import { EventDispatcher } from './event-dispatcher';
import { readPhotoReply } from './photo-reply';
import { type PhotoUpload, PhotoUploadFailure, sendPhoto } from './photo-transfer';
import { hasOwnPage } from './server-errors';
import { currentSession, renewSession } from './session';

/** An outdated client has a page of its own; of a device's transfer nobody else hears. */
function answerFailure(error: FailedResponse) {
  if (error.status === 401) return { ...readPhotoReply(''), code: 401 };
  if (!hasOwnPage(error)) throw error;
  if (error instanceof PhotoUploadFailure) announceFailure(error);
  return undefined;
}

/**
 * Sends one photo, if need be again after a new login. Answers its new number; nothing when the user gives up or is
 * led elsewhere, which ends the whole run. Fails with a `PhotoUploadFailure` or `FailedResponse` when it is not stored.
 */
export async function uploadPhoto(photo: PhotoUpload): Promise<{ photoNo: number } | undefined> {
  if (!photo.photo) return undefined; // nothing was taken
  const { photoAnswerIdentifier, answeredAs, isNumbered = true, postbackurl } = photo;
  const session = currentSession();
  const reply = await sendPhoto(photo).catch(answerFailure);
  if (!reply) return undefined;
  const { code, errorMessage: ErrorMessage, isSaved, numbers } = reply;
  if (code === 401) return (await renewSession(session)) ? uploadPhoto(photo) : undefined;
  if (code === 403 && photo.photo instanceof File) {
    EventDispatcher.trigger('forbiddenResponse', ErrorMessage);
    return undefined;
  }
  const photoNo = numbers.get(String(photoAnswerIdentifier)) ?? numbers.get(String(answeredAs)) ?? 0;
  if (isSaved && (photoNo > 0 || !isNumbered)) return { photoNo };
  throw new PhotoUploadFailure(200, '', postbackurl, { ErrorMessage });
}
