import { View } from '../../lib/view';
import type { AnswerModel } from '../../models/answer';
import type { QandAModel } from '../../models/question';
import type { QuestionRecord } from '../../models/question-definition';

export interface QuestionOptions {
  QuestionModel: QuestionRecord;
  AnswerModel: AnswerModel;
  /** None for a cell of a grid. */
  QandAModel?: QandAModel;
  SequenceNo: number;
  SurveyQuestionNo: number;
  /** The survey's key, with "-" in place of its bar. */
  PJQNo: string;
  Disabled?: boolean;
  HeaderRtf?: string;
  FooterRtf?: string;
  /** The question opens its list, under the heading of the job. */
  IsHeaderSection?: boolean;
  IsIncremental?: boolean;
  ProjectJobID?: string;
  ProjectJobDescription?: string;
  IncrementalJobDuration?: number;
}

/** One question of a survey, with what it says when its answer is not accepted. */
export abstract class QuestionView<Options extends QuestionOptions = QuestionOptions> extends View {
  readonly sequenceNo: number;
  readonly surveyQuestionNo: number;
  readonly PJQNo: string;
  readonly questionModel: QuestionRecord;
  readonly answerModel: AnswerModel;
  readonly qandaModel?: QandAModel;

  constructor(readonly options: Options) {
    super(document.createElement('li'));
    this.sequenceNo = options.SequenceNo;
    this.surveyQuestionNo = options.SurveyQuestionNo;
    this.PJQNo = options.PJQNo;
    this.questionModel = options.QuestionModel;
    this.answerModel = options.AnswerModel;
    this.qandaModel = options.QandAModel;
  }

  /** Shows what is wrong with the answer; true when nothing is. */
  validate(_ignoreMissingRequiredAnswers?: boolean): boolean {
    return true;
  }

  /** Dims the question while others need the user's attention; it can still be answered. */
  showOverlay() {
    this.el.classList.add('dimmed');
  }

  hideOverlay() {
    this.el.classList.remove('dimmed');
  }

  /** Takes the answer back, where the question offers that. */
  clear() {}
}
