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
