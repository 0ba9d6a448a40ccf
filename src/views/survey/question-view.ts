import { markup } from '../../lib/markup';
import { View } from '../../lib/view';
import type { AnswerModel } from '../../models/answer';
import type { QandAModel } from '../../models/question';
import type { QuestionRecord } from '../../models/question-definition';
import type { ValidationMessage } from '../../models/validation-message';
import { LocalizedStrings } from '../../nls/localized-strings';
import { MessageBox } from '../../services/message-box';
import './questions.css';
import template from './question-view.tpl';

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
  /** Cleaned once: every key that is typed draws the question again. */
  readonly rich: Record<'header' | 'text' | 'instructions' | 'footer', unknown>;
  /** Told under the question; may hold markup. */
  errors: readonly string[] = [];

  constructor(readonly options: Options) {
    super(document.createElement('li'));
    this.el.className = 'question';
    this.sequenceNo = options.SequenceNo;
    this.surveyQuestionNo = options.SurveyQuestionNo;
    this.PJQNo = options.PJQNo;
    this.questionModel = options.QuestionModel;
    this.answerModel = options.AnswerModel;
    this.qandaModel = options.QandAModel;
    this.rich = {
      header: markup(options.HeaderRtf),
      text: markup(this.questionModel.get('QuestionText')),
      instructions: markup(this.questionModel.get('Instructions')),
      footer: markup(options.FooterRtf),
    };
  }

  /** Where the user answers. */
  abstract drawAnswer(): unknown;

  /** Said behind the question, as that it must be answered. */
  get marks(): readonly string[] {
    return [];
  }

  /** Tells the controls of a page apart, those of several surveys and of a grid's row included. */
  get id() {
    return `${this.sequenceNo}${this.qandaModel ? '' : '_grid'}_${this.PJQNo}`;
  }

  get isDisabled() {
    return Boolean(this.options.Disabled || this.answerModel.get('IsReadOnly'));
  }

  render() {
    this.draw(template(this));
  }

  protected findProblems(ignoreMissingRequiredAnswers?: boolean): Pick<ValidationMessage, 'Message'>[] {
    return this.answerModel.beforeUpdate(ignoreMissingRequiredAnswers);
  }

  /** Shows what is wrong with the answer; true when nothing is. A question that is switched off is always right. */
  validate(ignoreMissingRequiredAnswers?: boolean): boolean {
    const isOff = this.qandaModel?.get('IsEnabled') === false;
    const errors = isOff ? [] : this.findProblems(ignoreMissingRequiredAnswers).map(({ Message }) => Message);
    const isNew = errors.join() !== this.errors.join();
    this.errors = errors;
    if (isNew) this.render(); // the survey asks all its questions after every key
    return !errors.length;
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

  popup_click() {
    const { IncrementalTask_Header, IncrementalTask_TooltipMessage } = LocalizedStrings.MobileClient_Views;
    void MessageBox.tell(IncrementalTask_Header, IncrementalTask_TooltipMessage);
  }
}
