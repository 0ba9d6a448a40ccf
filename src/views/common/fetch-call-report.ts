import { CallReportModel } from '../../models/callreport';
import { type LoadFailure, load } from '../../services/load';

interface OpenAssignment {
  crid: string;
  sjaid: string;
}

/** A call report, with its open assignment as it was loaded; nothing when the user has been told of a failure. */
export async function fetchCallReport({ crid, sjaid }: OpenAssignment, failure: LoadFailure) {
  const report = new CallReportModel({ StoreJobNo: Number(crid) });
  if (!(await load(() => report.fetch(), { data: `SJA: ${sjaid}`, ...failure }))) return undefined;
  report.set({ OriginalSJA: report.getSJAByID(sjaid)?.snapshot() });
  report.keepAsSaved();
  return report;
}
