import type { SJAModel } from '../../models/assignment';
import type { CallReportModel } from '../../models/callreport';
import { hideLoadingPrompt, showLoadingPrompt } from '../../services/loading-prompt';
import { displayServerError, type ErrorResponse } from '../../services/server-errors';
import { keepOriginal } from './original';

/** What the pages that edit an assignment have in common. */
interface AssignmentPage {
  model: CallReportModel;
  sja: SJAModel;
}

/** The assignment to edit: it keeps a copy for its summary, and untouched work begins without times. */
export function openAssignment(model: CallReportModel, key: string) {
  const sja = model.getSJAByID(key) as SJAModel; // the route has made sure of it
  keepOriginal(model, sja);
  if (sja.get('Status') !== 'Completed' && !sja.get('IsDirty')) sja.clearTime();
  return sja;
}

/** Untouched work, open without times, is saved with its schedule; what is not saved stays as it was. */
export async function withSchedule(sja: SJAModel, isUntouched: boolean, save: () => Promise<boolean>) {
  const isCleared = isUntouched && !sja.get('BeginDate') && !sja.get('BeginTime') && !sja.get('EndTime');
  if (isCleared) sja.restoreTime();
  const isSaved = await save();
  if (isCleared && !isSaved) sja.clearTime();
  return isSaved;
}

/** The user has dealt with what the last upload found, so the next one ignores its warnings; true once that is kept. */
export function acknowledgeMessages({ model, sja }: AssignmentPage, objectName: string) {
  const files = (sja.get('ValidationMessages') ?? []).flatMap(({ Piece, Items = [] }) =>
    Piece === 'punch' ? [] : Items,
  );
  sja.set('AcceptedFiles', [...(sja.get('AcceptedFiles') ?? []), ...files]);
  sja.submitAgain(true);
  model.refreshResolutionRequired();
  return withSchedule(sja, !sja.get('IsDirty'), async () => {
    showLoadingPrompt();
    try {
      await model.save().finally(hideLoadingPrompt);
      return true;
    } catch (error) {
      await displayServerError({
        errorResponse: error as ErrorResponse,
        objectName,
        data: `SJA: ${sja.id}`,
        whatHappened: 'An error occurred while saving Messages Acknowledged.',
      });
      return false;
    }
  });
}
