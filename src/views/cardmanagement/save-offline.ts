import { carryOut } from '../../services/ask';
import { storePart } from '../callreport/save-offline';
import { resetModelDirty } from '../common/recovery';
import type { CardManagementPage } from './cardmanagement';
import { photoChangesPending } from './receipts';

/** Stores new and deleted receipts for the way back online; false when that has failed. */
export async function keepReceiptsOffline(page: CardManagementPage) {
  if (!photoChangesPending(page)) return true;
  page.trigger('StopListeningToModel');
  const isStored = await carryOut(() => storePart(page, 'receipts'), {
    objectName: 'CardTransaction',
    data: `SJA: ${page.sja.id}`,
    whatHappened: 'An error occurred while trying to save call report(Receipt Photos offline).',
  });
  if (isStored) resetModelDirty();
  return isStored;
}
