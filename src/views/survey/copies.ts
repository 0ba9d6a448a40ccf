import { isApp } from '../../device/platform';
import { sameKey } from '../../lib/address';
import type { CallReportModel } from '../../models/callreport';
import { IncrementalSurveyModel, IncrementalTaskCollection } from '../../models/incremental-survey';
import { SurveyModel } from '../../models/survey';

// biome-ignore lint/suspicious/noExplicitAny: the questions of the visit, or those of an extra task
export type AnySurvey = SurveyModel<any>;

interface Copies {
  /** None when the visit itself asks nothing. */
  primary?: SurveyModel;
  tasks: IncrementalTaskCollection;
}

/** The extra tasks that are answered with the open assignment. */
export const tasksOfAssignment = (model: CallReportModel) =>
  (model.get('IncrementalCallReportSurveysToSave')?.models ?? []).filter(task =>
    sameKey(task.get('PrimaryStoreJobAssignmentNo'), model.get('OriginalSJA').id),
  );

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

const makeCopies = (model: CallReportModel): Copies => ({
  primary: copyPrimary(model.get('Survey')),
  tasks: new IncrementalTaskCollection(tasksOfAssignment(model).map(copyTask)),
});

/**
 * What the user edits until Done. The installed application keeps the copies with the call report, so that they come
 * back after it was stopped.
 */
export function takeCopies(model: CallReportModel): Copies {
  if (!isApp()) return makeCopies(model);
  if (!model.get('EditableSurveys')) {
    const { primary, tasks } = makeCopies(model);
    // The page above may still listen, and would take the copies for an edit.
    model.set({ EditableSurveys: tasks, ...(primary && { EditableSurvey: primary }) }, { silent: true });
  }
  model.listenToAttribute('EditableSurveys', IncrementalTaskCollection);
  model.listenToAttribute('EditableSurvey', SurveyModel);
  return { primary: model.get('EditableSurvey'), tasks: model.get('EditableSurveys') };
}

export function dropCopies(model: CallReportModel) {
  for (const name of ['EditableSurvey', 'EditableSurveys'] as const) {
    const copy = model.get(name);
    if (copy) model.stopListening(copy);
    model.unset(name, { silent: true });
  }
}

/** The survey of the call report that a copy was made from. */
export function committedSurvey(model: CallReportModel, copy: AnySurvey): AnySurvey | undefined {
  // A task may belong to the same store job as the visit's own questions.
  if (!(copy instanceof IncrementalSurveyModel)) return model.get('Survey');
  const { StoreNo, IncrementalJobNo } = copy.attributes;
  return tasksOfAssignment(model).find(
    task => sameKey(task.get('StoreNo'), StoreNo) && sameKey(task.get('IncrementalJobNo'), IncrementalJobNo),
  );
}
