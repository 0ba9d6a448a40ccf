import type { Address } from '../../device/files';
import type { GridRow } from '../../models/answer';
import { isShown, missingCells } from '../../models/answer-checks';
import { QuestionType } from '../../models/question-definition';
import { LocalizedStrings } from '../../nls/localized-strings';
import { EventDispatcher } from '../../services/event-dispatcher';
import { format } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import type { PhotoCaptureOptions } from '../../services/photos';
import template from './grid-question.tpl';
import { GridRowView } from './grid-row';
import { takePhoto, toPhotoIdentifier } from './new-photos';
import { type QuestionOptions, QuestionView } from './question-view';

interface GridQuestionOptions extends QuestionOptions {
  /** Where the photos of its cells go. */
  PhotoPostbackURL: string;
  /** Rows can only be looked at. */
  HideDoneButton?: boolean;
}

/** A table of questions: each row is answered on a page of its own. */
export class GridQuestionListItemView extends QuestionView<GridQuestionOptions> {
  constructor(options: GridQuestionOptions) {
    super(options);
    this.listenTo(EventDispatcher, 'photo_captured', this.#takeRestoredPhoto);
  }

  /** The user may add rows. */
  get isDynamic() {
    return this.questionModel.get('QuestionType') === QuestionType.DynamicGrid;
  }

  get rows() {
    return this.answerModel.rows;
  }

  get mayDelete() {
    return !this.isDisabled && this.rows.length > Math.max(0, this.questionModel.get('GridDynamicMinRows') ?? 0);
  }

  override render() {
    if (this.isDynamic) for (const [index, row] of this.rows.entries()) row.GridQuestionRow.SequenceNo = index + 1;
    super.render();
  }

  drawAnswer() {
    return template(this);
  }

  getRowLabel({ GridQuestionRow, QuestionColumns, Answers }: GridRow) {
    if (!this.isDynamic) return GridQuestionRow.Description;
    const first = QuestionColumns[0]?.UniqueAnswer && Answers.at(0)?.get('AnswerText');
    return first ? `${GridQuestionRow.SequenceNo}. ${first}` : String(GridQuestionRow.SequenceNo);
  }

  countCells(row: GridRow) {
    const shown = row.Answers.models.filter(cell => isShown(row, cell));
    return {
      total: shown.length,
      answered: shown.filter(cell => cell.get('AnswerText')).length,
      isMissing: missingCells(row).length > 0,
    };
  }

  openRow(GridRow: GridRow) {
    const { PhotoPostbackURL, HideDoneButton } = this.options;
    new GridRowView({
      GridRow,
      PhotoPostbackURL,
      HideDoneButton,
      RowLabel: this.getRowLabel(GridRow),
      SurveyQuestionNo: this.surveyQuestionNo,
      PJQNo: this.PJQNo,
      Disabled: this.isDisabled,
      OnClose: photoPending => {
        if (photoPending) this.qandaModel?.set('PhotoUploadPending', true);
        this.render();
      },
    }).show();
  }

  addRow() {
    this.answerModel.addNewDynamicRow();
    this.#rowsChanged();
  }

  async deleteRow(row: GridRow) {
    const texts = LocalizedStrings['Strings_Kelterra.Controls.QandA.Silverlight'];
    const question = format(texts.GridDynamicRowsAnswerControl_msgDeleteWarningText, row.GridQuestionRow.SequenceNo);
    if (!(await MessageBox.confirm(texts.GridDynamicRowsAnswerControl_msgDeleteWarning_Tiltle, question))) return;
    this.answerModel.set(
      'GridAnswerRows',
      this.rows.filter(other => other !== row),
    );
    this.#rowsChanged();
  }

  #rowsChanged() {
    this.render();
    EventDispatcher.trigger('griddynamic_rowschanged');
  }

  /** After a restart the survey is open again, but not the row whose photo was being taken. */
  readonly #takeRestoredPhoto = (photo: Address, _button: string, options: PhotoCaptureOptions) => {
    if (!options.fromRestore) return;
    const { surveyQuestionNo, PJQNo } = this;
    const isMeant = (answerModel: GridRow['Answers']['models'][number]) =>
      toPhotoIdentifier({ answerModel, surveyQuestionNo, PJQNo }) === options.photoAnswerIdentifier;
    const cell = this.rows.flatMap(row => row.Answers.models).find(isMeant);
    if (!cell) return;
    takePhoto(cell, photo);
    this.render();
  };
}
