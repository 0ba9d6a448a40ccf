import { DataRecord, type Input, type RecordOptions } from '../lib/record';
import { RecordList } from '../lib/record-list';
import type { QandAModel } from './question';
import type { GridColumn, QuestionDefinition, QuestionRecord } from './question-definition';

export interface AnswerOption {
  QuestionOptionNo: number;
  Choice: string;
  IsSelected: boolean;
  /** Columns of the same grid row that this option shows. */
  ActivatedQuestionNos: number[];
  /** The numbers that select this option. */
  RangeMin?: number | null;
  RangeMax?: number | null;
}

export interface PhotoTag {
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

export class AnswerModel extends DataRecord<Answer> {
  question: QuestionRecord;
  /** None for a cell of a grid. */
  entry?: QandAModel;

  constructor(data: Input<Answer> = {}, { question, entry, ...options }: AnswerContext = {}) {
    super(data, options);
    this.question = question ?? new DataRecord<QuestionDefinition>();
    this.entry = entry;
  }
}

export class AnswerCollection extends RecordList<AnswerModel> {
  static override readonly record = AnswerModel;
}
