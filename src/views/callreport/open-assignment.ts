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

/** The assignment to edit: it keeps a copy for its summary. Untouched work begins without times, the other goes on. */
export function openAssignment(model: CallReportModel, key: string) {
  const sja = model.getSJAByID(key) as SJAModel; // the route has made sure of it
  keepOriginal(model, sja);
  if (sja.get('Status') === 'Completed' || sja.get('IsDirty')) return sja;
  if (sja.isWorkedInPart())
    sja.set('IsDirty', true, { silent: true, received: true }); // the next save takes its hours too
  else sja.clearTime();
  return sja;
}
