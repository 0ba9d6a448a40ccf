import type { SJAModel } from '../../models/assignment';
import type { CallReportModel } from '../../models/callreport';

/** The open assignment as it was loaded, for its summary and for whoever saves only a part of the work. */
export function keepOriginal(model: CallReportModel, sja: SJAModel) {
  if (!sja.get('CardTransactions')) {
    const CardActivation = sja.get('CardActivation'); // without its cards it would get new ones
    sja.merge({ CardTransactions: [], CardActivation }, { received: true, silent: true });
  }
  if (!model.get('OriginalSJA')) model.set('OriginalSJA', sja.snapshot());
  return model.get('OriginalSJA');
}
