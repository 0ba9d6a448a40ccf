import { QuestionType } from '../../models/question-definition';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { AnswerControl } from './answer-control';
import { ChecklistControl, ChoiceControl, ChoiceListControl, YesNoControl } from './choice-controls';
import { DateTimeControl } from './date-time-control';
import { PhotoControl } from './photo-control';
import { type QuestionOptions, QuestionView } from './question-view';
import { LongTextControl, NumberControl, TextControl } from './text-controls';

interface QandAListItemOptions extends QuestionOptions {
  IsRequired?: boolean;
  /** Of a cell: no two rows may have the same answer. */
  IsUnique?: boolean;
}

const CONTROLS: Partial<Record<QuestionType, new (item: QandAListItemView) => AnswerControl>> = {
  [QuestionType.Text]: TextControl,
  [QuestionType.LongText]: LongTextControl,
  [QuestionType.Numeric]: NumberControl,
  [QuestionType.Currency]: NumberControl,
  [QuestionType.YesNo]: YesNoControl,
  [QuestionType.ChoiceButtons]: ChoiceControl,
  [QuestionType.ChoiceList]: ChoiceListControl,
  [QuestionType.Checklist]: ChecklistControl,
  [QuestionType.Date]: DateTimeControl,
  [QuestionType.Time]: DateTimeControl,
  [QuestionType.DateTime]: DateTimeControl,
  [QuestionType.Photo]: PhotoControl,
};

/** A question, or one cell of a grid's row, with the control that its type calls for. */
export class QandAListItemView extends QuestionView<QandAListItemOptions> {
  readonly #control?: AnswerControl;

  constructor(options: QandAListItemOptions) {
    super(options);
    const Control = CONTROLS[this.questionModel.get('QuestionType')];
    this.#control = Control && new Control(this);
    this.listenTo(this.answerModel, 'change', () => this.render());
  }

  override get marks() {
    const texts = LocalizedStrings['Strings_Kelterra.Controls.QandA.Silverlight'];
    const { IsRequired, IsUnique } = this.options;
    return [
      IsRequired ? texts.GridQuestionGridViewColumn_hdrRequiredText : '',
      IsUnique ? texts.GridQuestionGridViewColumn_hdrUniqueText : '',
    ].filter(Boolean);
  }

  drawAnswer() {
    return this.#control?.draw();
  }

  protected override findProblems(ignoreMissingRequiredAnswers?: boolean) {
    const gap = this.#control?.findGap?.();
    return gap ? [{ Message: gap }] : super.findProblems(ignoreMissingRequiredAnswers);
  }

  override clear() {
    this.#control?.clear?.();
    this.render();
  }

  override remove() {
    this.#control?.remove?.();
    super.remove();
  }
}
