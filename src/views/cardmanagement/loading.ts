import type { SJAModel } from '../../models/assignment';
import { CallReportModel } from '../../models/callreport';
import { load } from '../../services/load';

export interface CardPageOptions {
  crid: string;
  sjaid: string;
}

/** The call report of an assignment's cards; nothing when the user has been told of a failure. */
export async function fetchCallReport({ crid, sjaid }: CardPageOptions, page: string) {
  const model = new CallReportModel({ StoreJobNo: Number(crid) });
  const answer = await load(() => model.fetch(), {
    objectName: `${page} (getLoadData)`,
    data: `SJA: ${sjaid}, StoreJobNo: ${crid}`,
    whatHappened: 'An error occurred while fetching the Call Report.',
  });
  return answer ? model : undefined;
}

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
    sja.original = model.get('OriginalSJA');
  }
  sja.original.set('CardTransactions', sja.get('CardTransactions'), { silent: true });
  return sja.original;
}
