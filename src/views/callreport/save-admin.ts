import { connection } from '../../lib/connection';
import type { ValidationMessage } from '../../models/validation-message';
import { reportButton } from '../../services/app-action-log';
import { carryOut } from '../../services/ask';
import { sendChange } from '../common/send-change';
import { validate } from '../common/validation-dialog';
import { whileSaving } from '../common/while-saving';
import type { adminView } from './admin';
import { onlyAdminTimesChangesPending } from './guard';
import { withSchedule } from './open-assignment';
import { keepOffline, storePart } from './save-offline';

/** Save: checks on the device first, then saves the whole call report. */
export function validateCallReport(page: adminView) {
  return whileSaving(page, async () => {
    const { sja } = page;
    reportButton('Admin', 'Save - ValidateCallReport', `SJA=${sja.id}`);
    page.trigger('StopListeningToModel');
    const messages: ValidationMessage[] = [];
    sja.clone().beforeUpdate(messages);
    if (messages.length && !(await validate(messages, { record: sja }))) return;
    if (await saveCallReport(page)) page.saveCallReportSucceeded();
  });
}

function saveCallReport(page: adminView) {
  const { sja } = page;
  return withSchedule(sja, onlyAdminTimesChangesPending(page), async () => {
    sja.set('IsBeingSaved', true, { silent: true });
    return connection.isOnline() ? saveOnline(page) : saveOffline(page);
  });
}

/** A new copy each time: the answer to a save goes into the record that was sent. */
const saveOnline = ({ model, sja }: adminView) =>
  sendChange({
    objectName: 'Admin Times (saveCallReport - Online)',
    data: `SJA: ${sja.id}`,
    whatHappened: 'An error occurred while saving Admin Times.',
    record: sja,
    send: IgnoreWarnings => model.clone().save({ IgnoreWarnings }),
  });

function saveOffline(page: adminView) {
  const { model, sja } = page;
  sja.adjustAdminTimes();
  return carryOut(
    async () => {
      const { AdminTimes, Justifications } = sja.attributes;
      const part = { AdminTimes, Justifications, IsAdminTimesDirty: true };
      return (await storePart(model, sja, part)) ?? keepOffline(page, model.clone());
    },
    {
      objectName: 'Call Report (saveCallReport - Admin Times)',
      data: `SJA: ${sja.id}`,
      whatHappened: 'An error occurred while saving Call Report.',
    },
  );
}
