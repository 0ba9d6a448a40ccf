import type { CallReportModel } from '../../models/callreport';
import { carryOut } from '../../services/ask';
import { keepOriginal } from './original';
import type { AssignmentPage } from './parts';
import { storeAcknowledgement } from './save-offline';

/** The assignment to edit: it keeps a copy for its summary. Untouched work begins without times, the other goes on. */
export function openAssignment(model: CallReportModel, key: string) {
  const sja = model.getSJAByID(key) as AssignmentPage['sja']; // the route has made sure of it
  keepOriginal(model, sja);
  if (sja.get('Status') === 'Completed' || sja.get('IsDirty')) return sja;
  if (sja.isWorkedInPart()) sja.takeUpWork();
  else sja.clearTime();
  return sja;
}

/** True once the findings of the last upload are off the device. */
export const acknowledgeMessages = (page: AssignmentPage, objectName: string) =>
  carryOut(() => storeAcknowledgement(page), {
    objectName,
    data: `SJA: ${page.sja.id}`,
    whatHappened: 'An error occurred while saving Messages Acknowledged.',
  });
