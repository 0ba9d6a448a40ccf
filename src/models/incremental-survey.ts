import { path } from '../lib/address';
import { connection } from '../lib/connection';
import { RecordList } from '../lib/record-list';
import { type Survey, SurveyModel } from './survey';

export interface IncrementalSurvey extends Survey {
  /** Assignment and incremental job, as in "12|7". */
  SJANoAndJobNo: string;
  IncrementalJobNo: number;
  /** Heading of its questions. */
  IncrementalProjectJobID: string;
  IncrementalProjectJobDescription: string;
  IncrementalJobDuration: number;
  StoreNo: number;
  /** The assignment on whose call report it is answered. */
  PrimaryStoreJobAssignmentNo: number;
  /** The assignment that the task belongs to. */
  ParentStoreJobAssignmentNo: number;
  /** None until it is saved with its visit. */
  Status: 'Completed' | 'Skip Approved' | null;
  StatusReasonNo: number | string;
  StatusReason: string;
  Frequency: 'Always' | 'Once' | 'Until';
  /** Whom a met requirement covers: the store, else the person. */
  Audience: string;
  /** The answer that meets a requirement of frequency "Until". */
  ProjectJobQuestionNo: number;
  QuestionOptionNo: number;
  MeetsRequirement: boolean;
}

/** The survey of an extra job that is answered during the same store visit. */
export class IncrementalSurveyModel extends SurveyModel<IncrementalSurvey> {
  static override readonly key = 'SJANoAndJobNo';
  static override readonly storeName = 'IncrementalSurvey';

  /** The user has answered it, or has given a reason why not. */
  isSeenTo() {
    return this.HasAnsweredQuestions() || Boolean(this.get('StatusReasonNo'));
  }

  /** With everything that offline work needs. */
  fetchOffline() {
    const [, assignment, job] = /^([^|]*)\|(.*)$/.exec(this.get('SJANoAndJobNo')) ?? [];
    return this.fetch({
      url: connection.serviceRoot + path`incrementalcallreportsurveys/${assignment}/${job}/offline`,
    });
  }
}

export class IncrementalTaskCollection extends RecordList<IncrementalSurveyModel> {
  static override readonly record = IncrementalSurveyModel;
  static override readonly storeName = 'IncrementalSurvey';
}
