import { DataRecord } from '../lib/record';
import { RecordList } from '../lib/record-list';
import type { AnswerModel } from './answer';
import type { QuestionRecord } from './question-definition';

export interface QandA {
  /** Branching rules name questions by it. */
  SurveyQuestionNo: number;
  SequenceNo: number;
  Question: QuestionRecord;
  Answer: AnswerModel;
  /** Unset until the first branching pass. */
  IsEnabled: boolean;
  IsRequired: boolean;
  HeaderRtf: string;
  FooterRtf: string;
  PhotoUploadPending: boolean;
}

/** An option of one question that enables another question. */
export interface BranchingRule {
  FromProjectJobQuestionNo: number;
  FromQuestionOptionNo: number;
  ToProjectJobQuestionNo: number;
}

/** A question with its answer. */
export class QandAModel extends DataRecord<QandA> {
  static override readonly key = 'SurveyQuestionNo';
}

export class QandACollection extends RecordList<QandAModel, { branchingInfo?: BranchingRule[] | null }> {
  static override readonly record = QandAModel;
}
