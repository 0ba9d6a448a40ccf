import { sameKey } from '../../lib/address';
import type { Key } from '../../lib/record-store';
import type { CallReportModel } from '../../models/callreport';
import type { IncrementalSurveyModel } from '../../models/incremental-survey';

/** Tasks for which the user still owes answers or a reason. */
export const unansweredTasks = (report: CallReportModel, assignment: Key) =>
  report.tasksOf(assignment).filter(task => !task.isSeenTo());

/** The one answer on which a repeated task ends was given. */
function isDecided(task: IncrementalSurveyModel) {
  const decider = task.get('QandA').models.find(entry => sameKey(entry.id, task.get('ProjectJobQuestionNo')));
  const options = decider?.get('Answer')?.get('AnswerOptions') ?? [];
  return options.some(option => option.IsSelected === true && option.QuestionOptionNo === task.get('QuestionOptionNo'));
}

function meetsRequirement(task: IncrementalSurveyModel, isCompleted: boolean) {
  const frequency = task.get('Frequency');
  if (frequency === 'Always' || !isCompleted) return false;
  if (frequency === 'Once') return true;
  if (frequency === 'Until' && task.get('ProjectJobQuestionNo')) return isDecided(task);
  return task.get('MeetsRequirement');
}

/** States for each task of the assignment whether it was done, and whether it need be asked again. */
export function updateIncrementalCallReportSurveys(report: CallReportModel, assignment: Key) {
  for (const task of report.tasksOf(assignment)) {
    const isCompleted = task.HasAnsweredQuestions();
    const MeetsRequirement = meetsRequirement(task, isCompleted);
    task.set({ Status: isCompleted ? 'Completed' : 'Skip Approved', MeetsRequirement });
    if (!isCompleted) continue;
    task.unset('StatusReasonNo'); // given before the user answered after all
    task.unset('StatusReason');
  }
}
