import { sameKey } from '../../lib/address';
import type { SJAModel } from '../../models/assignment';
import type { CallReportModel } from '../../models/callreport';

/**
 * Gives the assignment its untouched copy, for the summary. Both have one list of transactions: whoever stores the copy
 * in the assignment's place then stores the new receipts too.
 */
export function keepOriginal(model: CallReportModel, sja: SJAModel) {
  if (!sja.get('CardTransactions')) {
    const CardActivation = sja.get('CardActivation'); // without its cards it would get new ones
    sja.merge({ CardTransactions: [], CardActivation }, { received: true, silent: true });
  }
  if (!sja.original) {
    if (!model.get('OriginalSJA')) model.set('OriginalSJA', sja.clone());
    const held = model.get('OriginalSJA');
    sja.original = sameKey(held.id, sja.id) ? held : sja.clone(); // it may be of an assignment opened before
  }
  sja.original.set('CardTransactions', sja.get('CardTransactions'), { silent: true });
  return sja.original;
}
