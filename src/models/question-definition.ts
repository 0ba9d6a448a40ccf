import type { DataRecord } from '../lib/record';

export const QuestionType = {
  Text: 0,
  YesNo: 1,
  ChoiceButtons: 2,
  ChoiceList: 3,
  Date: 4,
  Time: 6,
  Checklist: 8,
  Photo: 10,
  LongText: 11,
  Numeric: 12,
  Currency: 13,
  DateTime: 14,
  Grid: 15,
  DynamicGrid: 16,
} as const;
export type QuestionType = (typeof QuestionType)[keyof typeof QuestionType];

export interface QuestionDefinition {
  QuestionType: QuestionType;
  QuestionText: string;
  Instructions: string;
  IsRequired: boolean;
  /** Smallest number. */
  MinValueOrLen?: number | null;
  /** Largest number, longest text, or the largest side of a photo in pixels, 0 for any. */
  MaxValueOrLen?: number | null;
  DecimalPlaces: number;
  /** Largest side of a photo whose question sets none. */
  DefaultMaxImageDimension: number;
  AllowBarcodeScan: boolean;
  GridQuestionColumns: GridColumn[];
  /** The user may delete rows only while there are more. */
  GridDynamicMinRows: number;
}

export type QuestionRecord = DataRecord<QuestionDefinition>;

export interface GridColumn<Q = Partial<QuestionDefinition>> {
  GridQuestionColumnNo: number;
  Question: Q;
  SequenceNo: number;
  Required: boolean;
  /** No two rows may give the same answer. */
  UniqueAnswer: boolean;
}
