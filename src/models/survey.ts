import { type Children, DataRecord } from '../lib/record';
import { type BranchingRule, QandACollection } from './question';
import type { SaveReply } from './save-reply';

export interface Survey extends SaveReply {
  StoreJobNo: number;
  QandA: QandACollection;
  BranchingInfo: BranchingRule[];
  /** Answers that the web service does not have yet; stored, since the survey may be left and opened offline. */
  IsQandADirty: boolean;
  /** The user changed an answer since the survey was loaded. */
  changedAfterFetch: boolean;
  /** Another user has the answers open. */
  EditedByOther: boolean;
  EditorInfo: string;
  IgnoreWarnings: boolean;
}

export class SurveyModel<A extends Survey = Survey> extends DataRecord<A> {
  static override readonly key: string = 'StoreJobNo';
  static override readonly path = 'surveys/';
  static override readonly children: Children = { QandA: QandACollection };
}
