import { connection } from '../../lib/connection';
import type { CallReportModel } from '../../models/callreport';
import { carryOut } from '../../services/ask';
import { sendChange } from '../common/send-change';
import { keepOriginal } from './original';
import { type AssignmentPage, withPart } from './parts';
import { storeAcknowledgement } from './save-offline';

/** The assignment to edit: it keeps a copy for its summary. Untouched work begins without times, the other goes on. */
export function openAssignment(model: CallReportModel, key: string) {
  const sja = model.getSJAByID(key) as AssignmentPage['sja']; // the route has made sure of it
  keepOriginal(model, sja);
  if (sja.get('Status') === 'Completed' || sja.get('IsDirty')) return sja;
  if (sja.isWorkedInPart())
    sja.set('IsDirty', true, { silent: true, received: true }); // the next save takes its hours too
  else sja.clearTime();
  return sja;
}

/** True once the findings of the last upload are seen to, with the reasons that were given for them. */
export function acknowledgeMessages(page: AssignmentPage, objectName: string) {
  const { model, sja } = page;
  const failure = {
    objectName,
    data: `SJA: ${sja.id}`,
    whatHappened: 'An error occurred while saving Messages Acknowledged.',
  };
  if (!connection.isOnline()) return carryOut(() => storeAcknowledgement(page), failure);
  const send = () => {
    const report = withPart(page, 'findings', { ValidationMessages: undefined, IgnoreWarnings: true });
    return connection.request('PUT', model.url(), { ...report, IgnoreWarnings: true });
  };
  return sendChange({ ...failure, record: sja, send });
}
