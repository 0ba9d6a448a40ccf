import type { Key } from '../lib/record-store';
import type { SJAModel } from '../models/assignment';
import type { CallReportModel } from '../models/callreport';

/**
 * What of the work on this device still goes out, and what was refused or discarded and waits to be saved again. The stored
 * call report tells it by these marks; those with a * lie on its assignments. Photos are told by `device-photos.ts`.
 *
 * | mark                          | set when                                   | ended when                           |
 * | ----------------------------- | ------------------------------------------ | ------------------------------------ |
 * | `IsBeingSaved` *              | any part of the work is saved              | the visit is discarded               |
 * | `IsVisitSettled` *            | it is sent, or another part alone is saved | visit or admin times are saved       |
 * | `IsDirty` *                   | hours are edited                           | fetched anew                         |
 * | `IsAdminTimesDirty` *         | admin times are edited                     | sent                                 |
 * | `IsDirty`                     | visit or admin times are saved             | all such are sent                    |
 * | `Status` null, of a task      | its visit is discarded                     | the visit is saved                   |
 * | `AreNumbersGivenUp`           | a visit with assembly items is discarded   | the visit is saved                   |
 * | `IsQandADirty`, of the survey | answers are edited, to go with a visit     | sent or discarded                    |
 * | `SavingAnswers`               | answers are saved alone                    | sent, discarded, or a visit is saved |
 * | `SaveAnswersSourceSJAid`      | the same, or answers are discarded         | sent, or a visit is saved            |
 * | `AssemblyItemsIsDirty`        | the work order is saved                    | sent or discarded                    |
 * | `IsOrderGivenUp`              | the work order is discarded                | the work order is saved              |
 *
 * Saves set them in `save-offline.ts` and `save-work-order.ts`, uploads in `upload-records.ts`, discards in
 * `discard-updates.ts`. Pages read them by the questions below.
 */

/** Its visit or its admin times go out with the next way online; work that was sent, or just a receipt, does not. */
export const isWaiting = (assignment: SJAModel) =>
  assignment.get('IsBeingSaved') === true && assignment.get('IsVisitSettled') !== true;

/** The answers go out, alone or with a visit. */
export const areAnswersWaiting = (report: CallReportModel) =>
  report.get('SavingAnswers') === true ||
  (report.get('Survey')?.get('IsQandADirty') === true && report.get('Assignments').models.some(isWaiting));

/** The assignment on whose page the answers were saved, or else a visit. */
export function savedAssignment(report: CallReportModel) {
  const { models } = report.get('Assignments');
  return report.getSJAByID(report.get('SaveAnswersSourceSJAid')) ?? models.find(isWaiting) ?? models[0];
}

/** The answers here are newer than those of the web service, even if they were discarded. */
export const hasOwnAnswers = (report: CallReportModel) =>
  Boolean(report.get('Survey')?.get('IsQandADirty') || report.get('SaveAnswersSourceSJAid'));

const hasFindings = (assignment: SJAModel) => assignment.get('ValidationMessages')?.length > 0;

/** The visit, its admin times, tasks or numbers were refused or discarded: the user may save them again as they are. */
export const isVisitHeldBack = (report: CallReportModel, assignment: SJAModel) =>
  Boolean(
    hasFindings(assignment) ||
      (report.get('OriginalSJA')?.get('IsDirty') && !assignment.get('IsBeingSaved')) ||
      (assignment.get('IsAdminTimesDirty') && !isWaiting(assignment)) ||
      report.get('AreNumbersGivenUp') ||
      report.tasksOf(assignment.id as Key).some(task => task.get('Status') === null && task.isSeenTo()),
  );

/** The same for answers that were saved alone. */
export const areAnswersHeldBack = (report: CallReportModel, assignment: SJAModel) =>
  report.has('SaveAnswersSourceSJAid') && (hasFindings(assignment) || report.get('SavingAnswers') !== true);

/** The same for the work order. */
export const isOrderHeldBack = (report: CallReportModel, assignment?: SJAModel | null) =>
  report.get('IsOrderGivenUp') === true ||
  Boolean(assignment?.get('ValidationMessages')?.some(({ Piece }) => Piece === 'order'));
