import { connection } from '../../lib/connection';
import { carryOut } from '../../services/ask';
import { sendChange } from '../common/send-change';
import { type AssignmentPage, withPart } from './parts';
import { storeAcknowledgement } from './save-offline';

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
