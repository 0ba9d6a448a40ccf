import { connection } from '../../lib/connection';
import type { ValidationMessage } from '../../models/validation-message';
import { reportButton } from '../../services/app-action-log';
import { carryOut } from '../../services/ask';
import { sendChange, sendOrKeep } from '../common/send-change';
import { validate } from '../common/validation-dialog';
import { whileSaving } from '../common/while-saving';
import type { adminView } from './admin';
import { withPart } from './parts';
import { storeAdminTimes } from './save-offline';

/** Save: checks on the device first, then saves the admin times alone. */
export async function validateCallReport(page: adminView) {
  const isSaved = await whileSaving(page, async () => {
    const { sja } = page;
    reportButton('Admin', 'Save - ValidateCallReport', `SJA=${sja.id}`);
    page.trigger('StopListeningToModel');
    const messages: ValidationMessage[] = [];
    sja.clone().beforeUpdate(messages);
    if (messages.length && !(await validate(messages, { record: sja }))) return false;
    return saveCallReport(page);
  });
  if (isSaved) page.closeView();
}

function saveCallReport(page: adminView) {
  const { model, sja } = page;
  const data = `SJA: ${sja.id}`;
  const online = {
    objectName: 'Admin Times (saveCallReport - Online)',
    data,
    whatHappened: 'An error occurred while saving Admin Times.',
    record: sja,
  };
  const offline = {
    objectName: 'Call Report (saveCallReport - Admin Times)',
    data,
    whatHappened: 'An error occurred while saving Call Report.',
  };
  const send = (IgnoreWarnings: boolean) =>
    connection.request('PUT', model.url(), { ...withPart(page, 'adminTimes'), IgnoreWarnings });
  return sendOrKeep(
    () => sendChange({ ...online, send }),
    () => carryOut(() => storeAdminTimes(page), offline),
  );
}
