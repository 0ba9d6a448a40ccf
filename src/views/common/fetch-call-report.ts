import { connection } from '../../lib/connection';
import { recordStore } from '../../lib/record-store';
import { CallReportModel } from '../../models/callreport';
import { LocalizedStrings } from '../../nls/localized-strings';
import { application } from '../../services/application';
import { type LoadFailure, load } from '../../services/load';
import { MessageBox } from '../../services/message-box';

interface OpenAssignment {
  crid: string;
  sjaid: string;
}

export const tellNotStored = () =>
  MessageBox.tell(
    LocalizedStrings.MobileClient_Views.CallReportView_NotDownloaded_Header,
    LocalizedStrings.MobileClient_Views.CallReportView_NotDownloaded_Text,
  );

/** The device did not take it along. */
async function leaveMissing() {
  const fragment = location.hash;
  await tellNotStored();
  if (location.hash === fragment) application.VUVeruda.back(); // a notification may have led on
  return undefined;
}

/** A call report, with its open assignment as it was loaded; nothing when the user has been told of a failure. */
export async function fetchCallReport({ crid, sjaid }: OpenAssignment, failure: LoadFailure) {
  const report = new CallReportModel({ StoreJobNo: Number(crid) });
  const fetch = async () => {
    const isThere = connection.isOnline() || (await recordStore.get('CallReport', crid));
    return isThere ? report.fetch() : 'missing';
  };
  const answer = await load(fetch, { data: `SJA: ${sjaid}`, ...failure });
  if (answer === 'missing') return leaveMissing();
  if (!answer) return undefined;
  report.set({ OriginalSJA: report.getSJAByID(sjaid)?.snapshot() });
  report.keepAsSaved();
  return report;
}
