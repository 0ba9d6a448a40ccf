import { JOBS } from './jobs.ts';
import { ask, type QandA } from './questions.ts';
import { surveyFrom } from './surveys.ts';
import { assignmentNoOf, storeJobNoOf, VISIT_WITH_TASKS } from './visits.ts';
import { table } from './world.ts';

/** A small extra job, asked along with the questions of a visit. */
export interface IncrementalTask {
  No: number;
  assignmentNo: number;
  StoreJobNo: number;
  JobNo: number;
  Frequency: 'Always' | 'Once' | 'Until';
  Audience: 'Store' | 'Both' | 'Person';
  /** For "Until": the answer that ends the asking. */
  ProjectJobQuestionNo: number | null;
  QuestionOptionNo: number | null;
  QandA: QandA[];
  BranchingInfo: object[];
  Status: string | null;
  MeetsRequirement: boolean;
  StatusReasonNo: number | null;
  StatusReason: string;
}

export const incrementalTasks = table<IncrementalTask>(
  'Incremental task',
  task => task.No,
  () => {
    const assignmentNo = assignmentNoOf(VISIT_WITH_TASKS);
    const StoreJobNo = storeJobNoOf(VISIT_WITH_TASKS);
    const untouched = { Status: null, MeetsRequirement: false, StatusReasonNo: null, StatusReason: '' };
    const promotion = surveyFrom(
      {
        questions: [
          ask('photo', 'The oat bar promotion', { IsRequired: true }),
          ask('yesNo', 'Is the tester box full?', { IsRequired: true }),
        ],
      },
      JOBS.promotionTask,
      StoreJobNo,
    );
    const recall = surveyFrom(
      { questions: [ask('buttons', 'Does the recall notice hang at the tills?', { choices: ['Yes', 'Not yet'] })] },
      JOBS.recallTask,
      StoreJobNo,
    );
    return [
      {
        No: 1,
        assignmentNo,
        JobNo: JOBS.promotionTask,
        Frequency: 'Once',
        Audience: 'Store',
        ProjectJobQuestionNo: null,
        QuestionOptionNo: null,
        ...promotion,
        ...untouched,
      },
      {
        No: 2,
        assignmentNo,
        JobNo: JOBS.recallTask,
        Frequency: 'Until',
        Audience: 'Person',
        ProjectJobQuestionNo: recall.QandA[0].SurveyQuestionNo,
        QuestionOptionNo: 1,
        ...recall,
        ...untouched,
      },
    ];
  },
);
