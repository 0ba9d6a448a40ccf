import type { ValidationMessage } from './validation-message';

/** What the web service answers to every save. */
export interface SaveReply {
  SaveSucceeded?: boolean;
  ValidationMessages?: ValidationMessage[] | null;
  /** Comes with findings about a call report or its answers: the questions as they are now. */
  ResultingSurvey?: { QandA?: { SurveyQuestionNo: number }[]; BranchingInfo?: object[] } | null;
}

/** A save refused without a reason that the user could act on. */
export const isRefused = ({ SaveSucceeded, ValidationMessages }: SaveReply) =>
  SaveSucceeded === false && !ValidationMessages?.length;
