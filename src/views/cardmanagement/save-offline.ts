import { carryOut } from '../../services/ask';
import { storeCallReport, storePart } from '../callreport/save-offline';
import { resetModelDirty } from '../common/recovery';
import type { CardManagementPage } from './cardmanagement';
import { photoChangesPending } from './receipts';

/** Stores new and deleted receipts for the way back online; false when that has failed. */
export async function keepReceiptsOffline(page: CardManagementPage) {
  return !photoChangesPending(page) || saveCallReport(page);
}

/** The call report with its assignment as it was loaded: edits of the work itself are saved on their own page. */
function withOriginal({ model, sja }: CardManagementPage) {
  const copy = model.clone();
  const original = (sja.original ?? sja).clone();
  original.set('IsBeingSaved', true);
  copy.get('Assignments').remove(sja);
  copy.get('Assignments').add(original);
  copy.set('IgnoreWarnings', true);
  return { copy, original };
}

async function saveCallReport(page: CardManagementPage) {
  const { model, sja } = page;
  page.trigger('StopListeningToModel');
  const { copy, original } = withOriginal(page);
  const isStored = await carryOut(
    async () => {
      const { CardTransactions, CardActivation } = sja.attributes;
      return (
        (await storePart(model, sja, { CardTransactions, CardActivation })) ?? storeCallReport(copy, sja.get('PK'))
      );
    },
    {
      objectName: 'CardTransaction',
      data: `SJA: ${sja.id}`,
      whatHappened: 'An error occurred while trying to save call report(Receipt Photos offline).',
    },
  );
  if (!isStored) return false;
  page.trigger('ListenToModel');
  sja.original = original.clone();
  model.set('OriginalSJA', sja.original);
  page.trigger('StopListeningToModel');
  resetModelDirty();
  return true;
}
