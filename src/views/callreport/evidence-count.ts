import { hasInternetConnection } from '../../device/network';
import { path } from '../../lib/address';
import { connection } from '../../lib/connection';
import type { Key } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import { ask } from '../../services/ask';
import { callService } from '../../services/web-service';
import type { CallReportView } from './callreport';
import { fetchEvidence } from './fetch-evidence';

/** Both are asked for beside the work: after a login the user goes on without them. */
const ASIDE = { isAskedOnce: true, isForPage: true };

/** Assembly pages choose from the products, also when the connection is lost later. */
async function getSKURows({ model }: CallReportView) {
  const compPlanNo = model.get('JobInfo').CompanyCompPlanNo || 0;
  const key = compPlanNo ? (`SKU-${compPlanNo}` as const) : 'SKU';
  if (!hasInternetConnection() || AppModel.get(key) || !connection.isOnline()) return true;
  const request = () => callService('GET', 'sku/', { query: { compPlanNo } }) as Promise<{ Collection: object[] }>;
  const answer = await ask(request, { ...ASIDE, objectName: 'Select SKU', isQuiet: true });
  if (answer) AppModel.set(key, answer.Collection);
  return Boolean(answer);
}

export async function displayEvidenceCount(page: CallReportView) {
  if (page.isAssembly && !(await getSKURows(page))) return;
  const failure = {
    ...ASIDE,
    data: `SJA: ${page.selectedSJA}`,
    whatHappened: 'An error occurred while fetching Evidence Counts.',
  };
  const isCounted = connection.isOnline()
    ? await ask(() => fetchEvidenceCount(page), {
        ...failure,
        objectName: 'Evidence Counts (displayEvidenceCount)',
        model: page.model,
      })
    : await ask(() => getOfflineEvidenceCount(page), {
        ...failure,
        objectName: 'Evidence Count (getOfflineEvidenceCount)',
        goesBack: true,
      });
  if (isCounted) page.update();
}

async function fetchEvidenceCount({ model, selectedSJA, sja }: CallReportView) {
  const answer = await callService('GET', path`evidence/count/${model.id}/${selectedSJA}`, { cache: false });
  const { EvidenceCount } = answer as { EvidenceCount: number };
  sja.set({ EvidenceCount }, { silent: true, received: true });
  return true;
}

/** Evidence taken offline waits on the device. */
async function getOfflineEvidenceCount(page: CallReportView) {
  const evidence = await fetchEvidence(page.model.id as Key, page.selectedSJA);
  if (!connection.isOnline()) page.storedEvidenceCount = evidence.length;
  return true;
}
