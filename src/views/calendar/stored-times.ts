import { sameKey } from '../../lib/address';
import type { SJAModel } from '../../models/assignment';
import { CallReportCollection } from '../../models/callreport';
import { UserModel } from '../../models/user';
import { ask } from '../../services/ask';
import type { TimeData } from './day-records';

const isOwn = (sja: SJAModel) => sameKey(sja.get('EmployeeNo'), UserModel.get('Employee')?.id);
const isPlaced = (sja: SJAModel) => Boolean(sja.get('BeginDate') && sja.get('BeginTime') && sja.get('EndTime'));

/** The work in the call reports on the device, also admin times of others; nothing when they cannot be read. */
export async function readStoredTimes() {
  const reports = new CallReportCollection([], { online: false });
  const answer = await ask(() => reports.fetch(), {
    objectName: 'callReports (calendar - Offline)',
    whatHappened: 'An error occurred while fetching CallReports.',
    goesBack: true,
  });
  if (!answer) return undefined;
  const sourceTimes = reports.fetchAssignments();
  const sourceScheduledTimes: TimeData[] = sourceTimes.flatMap(sja => [
    ...(isPlaced(sja) && isOwn(sja) ? [sja.toJSON()] : []),
    ...(sja.get('AdminTimes')?.toJSON() ?? []),
  ]);
  return { sourceTimes, sourceScheduledTimes };
}
