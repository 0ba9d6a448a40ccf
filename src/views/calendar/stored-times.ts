import { sameKey } from '../../lib/address';
import { recordStore } from '../../lib/record-store';
import { SJACollection, type SJAModel } from '../../models/assignment';
import { UserModel } from '../../models/user';
import { ask } from '../../services/ask';
import type { TimeData } from './day-records';

const isOwn = (sja: SJAModel) => sameKey(sja.get('EmployeeNo'), UserModel.get('Employee')?.id);

/** The end stands on the day of the begin, also of work past midnight. */
const withRealEnd = (sja: SJAModel) => ({ ...sja.toJSON(), EndTime: sja.EndDateTime() });

/** The work in the call reports on the device, also admin times of others; nothing when they cannot be read. */
export async function readStoredTimes() {
  const reports = await ask(() => recordStore.getAll('CallReport') as Promise<{ Assignments?: object[] }[]>, {
    objectName: 'callReports (calendar - Offline)',
    whatHappened: 'An error occurred while fetching CallReports.',
    goesBack: true,
  });
  if (!reports) return undefined;
  const sourceTimes = reports.flatMap(({ Assignments }) => new SJACollection(Assignments).models);
  const sourceScheduledTimes: TimeData[] = sourceTimes.flatMap(sja => [
    ...(sja.get('BeginDate') && isOwn(sja) ? [withRealEnd(sja)] : []),
    ...(sja.get('AdminTimes')?.toJSON() ?? []),
  ]);
  return { sourceTimes, sourceScheduledTimes };
}
