import { toImageSource } from '../device/files';
import { isApp } from '../device/platform';
import { path, withQuery } from '../lib/address';
import { clock } from '../lib/clock';
import { connection } from '../lib/connection';
import { toPlain } from '../lib/plain';
import { DataRecord, type RecordOptions } from '../lib/record';
import { RecordList } from '../lib/record-list';
import { checkAnswer, isRequiredUnanswered, isUnanswered, readNumber } from './answer-checks';
import { AppModel } from './app';
import type { QandAModel } from './question';
import { type GridColumn, type QuestionDefinition, type QuestionRecord, QuestionType } from './question-definition';

interface AnswerOption {
  QuestionOptionNo: number;
  Choice: string;
  IsSelected: boolean;
  /** Columns of the same grid row that this option shows. */
  ActivatedQuestionNos: number[];
  /** The numbers that select this option. */
  RangeMin?: number | null;
  RangeMax?: number | null;
}

interface PhotoTag {
  PhotoTagNo: number;
  PhotoTagDescription: string;
  IsSelected: boolean;
}

/** Whether a grid row shows a column: always, or while an option of the row activates it. */
export interface ColumnBranching {
  Key: number;
  Value: { Active: boolean; EnabledByOthers: boolean };
}

export interface GridRow {
  PK: number;
  GridQuestionRow: { GridQuestionRowNo: number; Description: string; Required: boolean; SequenceNo: number };
  QuestionColumns: GridColumn<QuestionRecord>[];
  BranchingInfo: ColumnBranching[];
  /** One cell a column. */
  Answers: AnswerCollection;
}

export interface Answer {
  PK: number;
  /** Never null; empty when there is no answer. */
  AnswerText: string;
  AnswerTrue: boolean;
  AnswerNumber: number | null;
  AnswerOptions: AnswerOption[];
  AnswerPhotoNo: number | null;
  AnswerPhotoCaption: string;
  AnswerRepPhotoTags: PhotoTag[];
  GridAnswerRows: GridRow[];
  GridDynamicBlankAnswers: Partial<Answer>[];
  GridDynamicBranchingInfo: ColumnBranching[];
  /** A cell's place: its column, and its row in a grid of fixed or of added rows. */
  GridQuestionColumnNo: number;
  GridQuestionRowNo: number;
  GridDynamicRowID: number;
  /** The photo is a file of this device. */
  IsPhotoLocal: boolean;
  IsPhotoDirty: boolean;
  PhotoThumbnailUrl: string;
  IsReadOnly: boolean;
  PhotoUploadPending: boolean;
  PhotoAnswerIdentifier: string;
}

interface AnswerContext extends RecordOptions {
  question?: QuestionRecord;
  entry?: QandAModel;
}

/** A grid's row as it travels. */
interface RowData extends Omit<GridRow, 'QuestionColumns' | 'BranchingInfo' | 'Answers'> {
  QuestionColumns: GridColumn[];
  BranchingInfo?: ColumnBranching[] | null;
  Answers: Partial<Answer>[] | null;
}

export const BLANK_PHOTO = './css/images/100x100blank.jpg';
const SESSION = 'sessionID';

/** The firm may let assignments be completed although required questions are open. */
export const mayCompleteWithoutAnswers = () => AppModel.featureText('Allow_Assignment_Completion_wo_Answers') === '1';

const toQuestion = (data: Partial<QuestionDefinition>): QuestionRecord => new DataRecord<QuestionDefinition>(data);

/** The answer to one question, or one cell of a grid. */
export class AnswerModel extends DataRecord<Answer> {
  question: QuestionRecord;
  /** None for a cell of a grid. */
  entry?: QandAModel;
  /** Chosen in a browser and not yet uploaded, with the text that stood for the photo before. */
  chosenPhoto?: { file: File; formerText: string };
  readonly allowsCompletionWithoutAnswers = mayCompleteWithoutAnswers();

  constructor(data: object = {}, { question = toQuestion({}), entry, ...options }: AnswerContext = {}) {
    super(data, options);
    this.question = question;
    this.entry = entry;
    if (this.isGrid() && this.has('GridAnswerRows')) {
      this.attributes.GridAnswerRows = this.#toRows(this.rows as object[] as RowData[]);
    }
    if (this.#is(QuestionType.Numeric, QuestionType.Currency)) this.on('change:AnswerText', this.answerTextChanged);
  }

  #is(...types: QuestionType[]) {
    return types.includes(this.question.get('QuestionType'));
  }

  isGrid() {
    return this.#is(QuestionType.Grid, QuestionType.DynamicGrid);
  }

  get rows() {
    return this.get('GridAnswerRows') ?? [];
  }

  #toRows(rows: RowData[]): GridRow[] {
    const columns = this.question.get('GridQuestionColumns') ?? [];
    const questions = new Map(columns.map(column => [column.GridQuestionColumnNo, toQuestion(column.Question)]));
    const toCell = (data: Partial<Answer>) =>
      new AnswerModel(data, { question: questions.get(data.GridQuestionColumnNo as number) });
    return rows.map(({ QuestionColumns, BranchingInfo, Answers, ...row }) => {
      const cells = new AnswerCollection((Answers ?? []).map(toCell));
      this.listenTo(cells, 'change', this.#cellChanged);
      const asRecords = QuestionColumns.map(column => ({ ...column, Question: toQuestion(column.Question) }));
      return { ...row, QuestionColumns: asRecords, BranchingInfo: BranchingInfo ?? [], Answers: cells };
    });
  }

  #cellChanged() {
    this.triggerBaseChange();
    this.refreshBranching();
  }

  /** Something is answered, in a grid in any cell. */
  hasText(): boolean {
    return this.isGrid()
      ? this.rows.some(row => row.Answers.models.some(cell => cell.hasText()))
      : !!this.get('AnswerText');
  }

  answerTextChanged() {
    this.set('AnswerNumber', readNumber(this.get('AnswerText') ?? ''));
    this.setNumericOptionsIsSelected();
  }

  /** The options' own marks are set in place, so that one change tells the whole answer. */
  setNumericOptionsIsSelected() {
    const number = this.get('AnswerNumber');
    for (const option of this.get('AnswerOptions') ?? []) {
      const { RangeMin, RangeMax } = option;
      option.IsSelected =
        number != null && RangeMin != null && RangeMax != null && RangeMin <= number && number <= RangeMax;
    }
  }

  /** For the page, after it has marked options in place. */
  answerOptionsChanged() {
    if (this.#is(QuestionType.ChoiceButtons, QuestionType.ChoiceList, QuestionType.Checklist)) {
      this.updateMultipleChoiceAnswerText();
    }
  }

  /** For the page, after it has marked photo tags in place. */
  answerRepPhotoTagsChanged() {
    if (this.#is(QuestionType.Photo)) this.trigger('change', this);
  }

  updateMultipleChoiceAnswerText() {
    const selected = (this.get('AnswerOptions') ?? []).filter(option => option.IsSelected);
    this.set('AnswerText', selected.map(option => option.Choice).join(', '));
  }

  hasOptionSelected(optionNo: number) {
    return !!this.get('AnswerOptions')?.find(option => option.QuestionOptionNo === optionNo)?.IsSelected;
  }

  /** Holds the session on the way to the web service, so it is asked for whenever the photo is drawn. */
  getPhotoThumbnailUrl() {
    if (isApp() && this.get('IsPhotoLocal')) return toImageSource(this.get('AnswerText'));
    const photo = this.get('AnswerPhotoNo') ?? 0;
    if (photo <= 0) return BLANK_PHOTO;
    return withQuery(connection.serviceRoot + path`thumbnails/${photo}`, {
      [SESSION]: AppModel.get('SessionID'),
      // The photo may have been turned or replaced since the browser kept it.
      tmp: isApp() ? undefined : Math.floor(clock.now().getTime() / 1000),
    });
  }

  /** Adds an empty row to a grid that the user extends. */
  addNewDynamicRow() {
    const key = Math.max(-1, ...this.rows.map(row => Number.parseInt(String(row.PK), 10))) + 1;
    const data = {
      PK: key,
      GridQuestionRow: { GridQuestionRowNo: key, Description: '', Required: true, SequenceNo: 0 },
      QuestionColumns: this.question.get('GridQuestionColumns'),
      BranchingInfo: this.get('GridDynamicBranchingInfo'),
      Answers: (this.get('GridDynamicBlankAnswers') ?? []).map(blank => ({ ...blank, GridDynamicRowID: key })),
    };
    const [row] = this.#toRows([toPlain(data) as RowData]);
    for (const cell of row.Answers) {
      if (cell.#is(QuestionType.Photo)) cell.set('PhotoThumbnailUrl', BLANK_PHOTO, { silent: true });
    }
    this.set('GridAnswerRows', [...this.rows, row]);
  }

  /** Shows and hides the columns of each row; a cell activates columns only while it is shown itself. */
  refreshBranching() {
    for (const { BranchingInfo, Answers } of this.rows) {
      const columns = new Map(BranchingInfo.map(({ Key, Value }) => [Key, Value]));
      for (const column of columns.values()) column.Active = false;
      for (const cell of Answers) {
        const column = columns.get(cell.get('GridQuestionColumnNo'));
        if (!column) continue;
        column.Active ||= !column.EnabledByOthers;
        if (column.Active) cell.#activate(columns);
      }
    }
    this.trigger('gridQuestionbranchingChanged', this);
  }

  #activate(columns: Map<number, ColumnBranching['Value']>) {
    const selected = (this.get('AnswerOptions') ?? []).filter(option => option.IsSelected);
    for (const no of selected.flatMap(option => option.ActivatedQuestionNos ?? [])) {
      const column = columns.get(no);
      if (column) column.Active = true;
    }
  }

  IsUnanswered(ignoreGridAnswer?: boolean) {
    return isUnanswered(this, ignoreGridAnswer);
  }

  IsRequiredUnanswered(ignoreGridAnswer?: boolean) {
    return isRequiredUnanswered(this, ignoreGridAnswer);
  }

  beforeUpdate(ignoreMissingRequiredAnswers?: boolean, ignoreGridAnswer?: boolean) {
    return checkAnswer(this, ignoreMissingRequiredAnswers, ignoreGridAnswer);
  }

  /** An address that holds the session neither travels nor is stored. */
  override toJSON() {
    const data = super.toJSON();
    if (String(data.PhotoThumbnailUrl).includes(SESSION)) delete data.PhotoThumbnailUrl;
    return data;
  }

  override clone() {
    const copy = new AnswerModel(this.toJSON(), { question: this.question });
    copy.chosenPhoto = this.chosenPhoto;
    return copy as this;
  }
}

/** The cells of one row of a grid. */
class AnswerCollection extends RecordList<AnswerModel> {
  static override readonly record = AnswerModel;

  /** One cell a column; new cells have no key of their own yet. */
  protected override memberKey(data: Partial<Answer>) {
    return data.GridQuestionColumnNo;
  }
}
