import { sameKey } from '../../lib/address';
import type { Key } from '../../lib/record-store';
import type { CallReportModel } from '../../models/callreport';
import { IncrementalSurveyModel } from '../../models/incremental-survey';
import { SurveyModel } from '../../models/survey';

// biome-ignore lint/suspicious/noExplicitAny: the questions of the visit, or those of an extra task
export type AnySurvey = SurveyModel<any>;

/** The extra tasks that are answered with the open assignment. */
export const tasksOfAssignment = (model: CallReportModel) => model.tasksOf(model.get('OriginalSJA').id as Key);

function copyPrimary(survey?: SurveyModel) {
  if (!survey?.get('QandA')?.length) return undefined;
  const { StoreJobNo, QandA, BranchingInfo } = survey.attributes;
  return new SurveyModel({ StoreJobNo, BranchingInfo, QandA: QandA?.clone() });
}

function copyTask(task: IncrementalSurveyModel) {
  const { attributes } = task;
  return new IncrementalSurveyModel({
    IncrementalProjectJobDescription: attributes.IncrementalProjectJobDescription,
    IncrementalProjectJobID: attributes.IncrementalProjectJobID,
    IncrementalJobNo: attributes.IncrementalJobNo,
    IncrementalJobDuration: attributes.IncrementalJobDuration,
    StoreNo: attributes.StoreNo,
    StoreJobNo: attributes.StoreJobNo,
    SJANoAndJobNo: attributes.SJANoAndJobNo,
    BranchingInfo: attributes.BranchingInfo,
    QandA: attributes.QandA?.clone(),
  });
}

/** What the user edits until Done; leaving the page without it changes nothing. */
export const copySurveys = (model: CallReportModel) => ({
  /** None when the visit itself asks nothing. */
  primary: copyPrimary(model.get('Survey')),
  tasks: tasksOfAssignment(model).map(copyTask),
});

/** The survey of the call report that a copy was made from. */
export function committedSurvey(model: CallReportModel, copy: AnySurvey): AnySurvey | undefined {
  // A task may belong to the same store job as the visit's own questions.
  if (!(copy instanceof IncrementalSurveyModel)) return model.get('Survey');
  return tasksOfAssignment(model).find(task => sameKey(task.id, copy.id));
}
