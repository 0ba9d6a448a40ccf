import { isApp } from '../../device/platform';
import { LocalizedStrings } from '../../nls/localized-strings';
import { ActionLevel, reportAppActionLog } from '../../services/app-action-log';
import { format } from '../../services/format';
import { type PhotoRun, sendWaitingPhotos } from '../../services/photo-run';
import { keepForLater, type NewPhoto, photoStored } from './new-photos';

/** Tells that photos are on their way, since some never arrive. */
export const reportPhotos = (page: 'Survey' | 'Grid Row', detail = '') =>
  reportAppActionLog(
    ActionLevel.photo,
    ['Diagnostic for photo', page, `Save Photoanswer/Client side pre processing/isApp${isApp() ? '' : ' - False'}`],
    detail,
  );

interface SurveyPhotoRun extends Pick<PhotoRun, 'model' | 'whatHappened'> {
  /** The survey's address for photos, not yet encoded. */
  postbackurl: string;
  place: 'SurveyView_UploadPhoto' | 'GridRowView_UploadPhoto';
}

function failureTextOf({ sequenceNo }: NewPhoto) {
  const { SurveyView_PhotoUploadFailed, SurveyView_PhotoUploadFailedFor } = LocalizedStrings.MobileClient_Views;
  return isApp() ? format(SurveyView_PhotoUploadFailedFor, sequenceNo) : SurveyView_PhotoUploadFailed;
}

function labelOf({ photoAnswerIdentifier }: NewPhoto, place: SurveyPhotoRun['place']) {
  const parts = photoAnswerIdentifier.split('_');
  return place === 'GridRowView_UploadPhoto'
    ? `PhotoAnswerIdentifier: ${parts.join(',')}`
    : `SurveyQuestionNo: ${parts[0]}`;
}

/** Sends photos and gives the answers their photo numbers; false when some are left, of which the user has been told. */
export function sendPhotos(photos: readonly NewPhoto[], { postbackurl, place, ...run }: SurveyPhotoRun) {
  const waiting = photos.map(photo => ({
    photo: photo.photo,
    photoAnswerIdentifier: photo.photoAnswerIdentifier,
    postbackurl,
    caption: photo.answer.get('AnswerPhotoCaption') ?? '',
    answeredAs: photo.answer.get('GridQuestionColumnNo'),
    label: labelOf(photo, place),
    failureText: failureTextOf(photo),
    stored: (photoNo: number) => photoStored(photo, photoNo),
    leftForLater: () => keepForLater(photo),
  }));
  return sendWaitingPhotos(waiting, { ...run, place, procedure: place, keepsFiles: true });
}
