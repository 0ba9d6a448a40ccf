import type { Address } from '../../device/files';
import { isApp } from '../../device/platform';
import { type AnswerModel, BLANK_PHOTO, type GridRow } from '../../models/answer';
import type { QandAModel } from '../../models/question';
import { QuestionType } from '../../models/question-definition';
import type { SurveyModel } from '../../models/survey';

/** A photo answer that the web service does not have yet. */
export interface NewPhoto {
  photo: Address | File;
  /** Question, in a grid also row and column, and survey, as in "51_884" and "51_3_7_884". */
  photoAnswerIdentifier: string;
  answer: AnswerModel;
  /** The number under which the user knows the question. */
  sequenceNo: number;
  /** The question, for a cell that of its grid. */
  entry?: QandAModel;
}

/** The question or cell that a photo belongs to. */
interface PhotoPlace {
  answerModel: AnswerModel;
  surveyQuestionNo: number;
  PJQNo: string;
}

/** A survey's key as it stands in names: an incremental one's has a bar between its two numbers. */
export const toSurveyKey = ({ id }: SurveyModel) => String(id).replace('|', '-');

export function toPhotoIdentifier({ answerModel, surveyQuestionNo, PJQNo }: PhotoPlace) {
  const { GridQuestionColumnNo: column, GridQuestionRowNo, GridDynamicRowID } = answerModel.attributes;
  const row = GridQuestionRowNo ?? GridDynamicRowID ?? -1;
  const place = column == null || row < 0 ? [] : [row, column];
  return [surveyQuestionNo, ...place, PJQNo].join('_');
}

function toNewPhotos(place: PhotoPlace, sequenceNo: number, entry?: QandAModel): NewPhoto[] {
  const { answerModel: answer } = place;
  const path = answer.get('IsPhotoDirty') ? answer.get('AnswerText') : '';
  const photo = isApp() ? path : answer.chosenPhoto?.file;
  return photo ? [{ photo, photoAnswerIdentifier: toPhotoIdentifier(place), answer, sequenceNo, entry }] : [];
}

/** Those of one row, each under the number of its column. */
export const findNewPhotosOfRow = (row: GridRow, question: Omit<PhotoPlace, 'answerModel'>) =>
  row.QuestionColumns.flatMap(({ GridQuestionColumnNo, SequenceNo }) => {
    const answerModel = row.Answers.get(GridQuestionColumnNo);
    return answerModel ? toNewPhotos({ ...question, answerModel }, SequenceNo) : [];
  });

/** The new photos of a survey's shown questions, cells of grids included, in page order. */
export function findNewPhotos(survey: SurveyModel): NewPhoto[] {
  const PJQNo = toSurveyKey(survey);
  const shown = survey.get('QandA').models.filter(entry => entry.get('IsEnabled') === true);
  return shown.flatMap(entry => {
    const { Answer, SurveyQuestionNo: surveyQuestionNo = 0, SequenceNo = 0 } = entry.attributes;
    const answers = Answer?.isGrid() ? Answer.rows.flatMap(row => row.Answers.models) : [Answer as AnswerModel];
    return answers.flatMap(answerModel => toNewPhotos({ answerModel, surveyQuestionNo, PJQNo }, SequenceNo, entry));
  });
}

/** Leaves a photo to the way back online. */
export function keepForLater({ answer, entry, photoAnswerIdentifier }: NewPhoto) {
  if (!answer.entry) answer.set({ PhotoUploadPending: true, PhotoAnswerIdentifier: photoAnswerIdentifier });
  entry?.set('PhotoUploadPending', true);
}

/** Leaves a survey's new photos to the way back online, but none of a question that has been switched off since. */
export function keepShownForLater(survey: SurveyModel) {
  for (const entry of survey.get('QandA')) {
    if (entry.get('PhotoUploadPending') && !entry.get('IsEnabled')) entry.set('PhotoUploadPending', false);
  }
  for (const photo of findNewPhotos(survey)) keepForLater(photo);
}

/** Whether something of a question still waits for the way back online. */
function refreshPending(entry: QandAModel) {
  const cells = entry.get('Answer').rows.flatMap(row => row.Answers.models);
  entry.set(
    'PhotoUploadPending',
    cells.some(cell => cell.get('PhotoUploadPending')),
  );
}

/** The web service has the photo under this number. */
export function photoStored({ answer, entry }: NewPhoto, AnswerPhotoNo: number) {
  answer.chosenPhoto = undefined;
  const silent = !isApp(); // nothing that the user did, but on a device the number must outlive a crash
  answer.set({ AnswerPhotoNo, IsPhotoDirty: false, PhotoUploadPending: false }, { silent });
  if (entry?.get('PhotoUploadPending')) refreshPending(entry);
}

/** A photo of this device becomes the answer. */
export const takePhoto = (answer: AnswerModel, photo: Address) =>
  answer.set({ AnswerText: photo, IsPhotoDirty: true, IsPhotoLocal: true });

/** So does a file chosen in a browser, which stays in memory until it is uploaded. */
export function choosePhoto(answer: AnswerModel, file: File, AnswerText: string) {
  const formerText = answer.chosenPhoto?.formerText ?? answer.get('AnswerText');
  answer.chosenPhoto = { file, formerText };
  answer.set({ AnswerText, IsPhotoLocal: true });
  answer.triggerBaseChange(); // another file may have the same name
}

/** The file is given up, and the photo before it is the answer again. */
export function dropChosenPhoto(answer: AnswerModel) {
  const { chosenPhoto } = answer;
  answer.chosenPhoto = undefined;
  if (chosenPhoto) answer.set({ AnswerText: chosenPhoto.formerText, IsPhotoLocal: false });
}

export function clearPhoto(answer: AnswerModel) {
  answer.chosenPhoto = undefined;
  for (const tag of answer.get('AnswerRepPhotoTags') ?? []) tag.IsSelected = false;
  answer.set({
    AnswerText: '',
    AnswerPhotoCaption: '',
    AnswerPhotoNo: null,
    PhotoThumbnailUrl: BLANK_PHOTO,
    IsPhotoLocal: false,
    IsPhotoDirty: false,
    PhotoUploadPending: false,
    PhotoAnswerIdentifier: '',
  });
  answer.entry?.set('PhotoUploadPending', false);
  answer.answerRepPhotoTagsChanged();
}

export const isPhoto = (answer: AnswerModel) => answer.question.get('QuestionType') === QuestionType.Photo;
