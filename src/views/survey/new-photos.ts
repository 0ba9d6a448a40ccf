import type { Address } from '../../device/files';
import type { AnswerModel } from '../../models/answer';
import type { QandAModel } from '../../models/question';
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

/** The new photos of a survey's shown questions, cells of grids included, in page order. */
// biome-ignore lint/suspicious/noExplicitAny: primary and incremental surveys
export function findNewPhotos(_survey: SurveyModel<any>): NewPhoto[] {
  return [];
}

/** Leaves a photo to the way back online. */
export function keepForLater(_photo: NewPhoto) {}
