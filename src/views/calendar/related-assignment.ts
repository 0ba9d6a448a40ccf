import { path } from '../../lib/address';
import { connection } from '../../lib/connection';
import { recordStore } from '../../lib/record-store';
import { SJAModel } from '../../models/assignment';
import { ask } from '../../services/ask';
import { callService } from '../../services/web-service';

interface TaskAnswer {
  HasIncrementalTasks: boolean;
  IsIncrementalTask: boolean;
  ParentStoreJobNo: number;
  ParentStoreJobAssignmentNo: number;
}

const failure = (sja: SJAModel, objectName: string) => ({
  objectName,
  data: `SJA: ${sja.id}`,
  whatHappened: 'An error occurred while opening call report.',
  isForPage: true,
});

/** Asks which assignment presents an incremental task: that is where it is worked. */
export async function findPresentingAssignment(task: SJAModel, objectName: string) {
  const address = path`hasincrementaltasks/${task.get('StoreJobNo')}/${task.id}`;
  const answer = await ask(() => callService('GET', address) as Promise<TaskAnswer>, failure(task, objectName));
  if (!answer) return undefined;
  const { ParentStoreJobNo: storeJobNo, ParentStoreJobAssignmentNo: sjaNo } = answer;
  return { isPresented: answer.HasIncrementalTasks || answer.IsIncrementalTask, storeJobNo, sjaNo };
}

const MENU = 'Call Report (btnCallReport_clicked)';

async function findKey(sja: SJAModel) {
  if (sja.get('IsIncrementalTask')) {
    const found = await findPresentingAssignment(sja, MENU);
    return found && (found.isPresented ? found.sjaNo : sja.id);
  }
  const request = async () => {
    const audited = (await callService('POST', path`auditedassignment/${sja.id}`)) as { PK: number } | null;
    return audited?.PK ?? 0;
  };
  return ask(request, failure(sja, MENU));
}

/** An incremental task is understood only beside the work that presents it, an audit beside the audited work. */
export const hasRelatedAssignment = (sja: SJAModel) =>
  Boolean(sja.get('IsIncrementalTask') || sja.get('JobInfo')?.get('SchedulingMode') === 'MgrAudit');

/** The work of an audit that was taken along for offline work came with its call report. */
async function readAuditedAssignment(sja: SJAModel) {
  const read = async () => (await recordStore.get('CallReport', sja.get('StoreJobNo'))) ?? {};
  const report = (await ask(read, failure(sja, MENU))) as { AuditedAssignment?: object | null } | undefined;
  return report && (report.AuditedAssignment ? new SJAModel(report.AuditedAssignment) : null);
}

/** Null for an audit of no particular work; nothing when it could not be had, and the user knows why. */
export async function fetchRelatedAssignment(sja: SJAModel) {
  if (!connection.isOnline() && !sja.get('IsIncrementalTask')) return readAuditedAssignment(sja);
  const PK = await findKey(sja);
  if (!PK) return PK === undefined ? undefined : null;
  const related = new SJAModel({ PK: Number(PK) });
  const answer = await ask(() => related.fetch(), {
    objectName: 'Assignment (getViewData)',
    data: `SJA: ${sja.id}`,
    whatHappened: 'An error occurred while fetching Assignment.',
    isForPage: true,
    goesBack: true,
  });
  return answer ? related : undefined;
}
