import { AppModel } from '../models/app';
import type { CallReportCollection } from '../models/callreport';
import { LocalizedStrings } from '../nls/localized-strings';
import { fetchAssemblyReasons } from '../services/assembly-reasons';
import { callService } from '../services/web-service';
import { getProductPhotoThumbnails } from './product-thumbnails';
import { orEnd, type Tell } from './switch-step';

/** Those whose products were taken along. */
let compplanlist: number[] = [];

const jobsOf = (reports: CallReportCollection) =>
  reports.fetchAssignments().flatMap(assignment => assignment.get('JobInfo') ?? []);

/** Kept without a notice: each would write the whole state, and the last one does. */
async function getSKURows(compPlanNo: number) {
  const request = callService('GET', 'sku/', { query: { compPlanNo }, cache: false });
  const { Collection } = (await orEnd(request, {
    objectName: 'Select SKU Offline',
    whatHappened: 'An error occurred while fetching SKU.',
  })) as { Collection: object[] };
  AppModel.set(compPlanNo > 0 ? `SKU-${compPlanNo}` : 'SKU', Collection, { silent: compPlanNo > 0 });
}

async function getAssemblyJustificationReasons() {
  const reasons = await orEnd(fetchAssemblyReasons(), {
    objectName: 'Get Justification Reasons Offline',
    whatHappened: 'An error occurred while fetching Offline Justification Reasons.',
  });
  AppModel.set('AssemblyJustificationReasons', reasons);
}

/** Takes along what assembly work chooses from, if there is any such work. */
export async function getOfflineSelectData(reports: CallReportCollection, tell: Tell) {
  const jobs = jobsOf(reports);
  if (!jobs.some(job => job.get('SystemActivityID') === 'Assembly')) return;
  compplanlist = [...new Set(jobs.map(job => Number(job.get('CompanyCompPlanNo'))))].filter(plan => plan > 0);
  tell(LocalizedStrings.MobileClient_Views.SyncEngine_DownloadSKUs);
  for (const plan of [0, ...compplanlist.toReversed()]) await getSKURows(plan);
  await getProductPhotoThumbnails(tell);
  tell(LocalizedStrings.MobileClient_Views.SyncEngine_DownloadJustificationReasons);
  await getAssemblyJustificationReasons();
}

/** Online they are asked for anew. */
export function clearSelectData() {
  for (const plan of compplanlist) AppModel.set(`SKU-${plan}`, '', { silent: true });
  AppModel.set({ SKU: '', AssemblyJustificationReasons: '' });
}
