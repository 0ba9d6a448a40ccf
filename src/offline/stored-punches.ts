import dayjs from 'dayjs';
import { sameKey } from '../lib/address';
import { type Key, recordStore } from '../lib/record-store';
import type { PunchModel } from '../models/punch';

export interface StoredPunch {
  Type: string;
  Location?: { PK?: number; ClientDateTime?: string };
}

interface StoredAssignment {
  PK: Key;
  Punches?: StoredPunch[];
}

interface StoredCallReport {
  StoreJobNo: Key;
  Assignments?: StoredAssignment[];
}

const secondOf = ({ Location }: StoredPunch) => dayjs(Location?.ClientDateTime).unix();

const findAssignment = ({ Assignments = [] }: StoredCallReport, timeNo: Key) =>
  Assignments.find(({ PK }) => sameKey(PK, timeNo));

/** The web service may give the same time with another offset. */
export const isSamePunch = (one: StoredPunch, other: StoredPunch) =>
  one.Type === other.Type && secondOf(one) === secondOf(other);

export function replaceOrAppend(punches: StoredPunch[], punch: StoredPunch) {
  const position = punches.findIndex(other => isSamePunch(other, punch));
  return position < 0 ? [...punches, punch] : punches.with(position, punch);
}

/** Puts an accepted punch into its assignment on the device; whatever else was edited there stays. */
export async function joinStoredCallReport(punch: PunchModel) {
  const timeNo = punch.get('TimeNo');
  const reports = (await recordStore.getAll('CallReport')) as unknown as StoredCallReport[];
  const holder = reports.findLast(report => findAssignment(report, timeNo));
  if (!holder) return;
  await recordStore.update('CallReport', holder.StoreJobNo, stored => {
    const assignment = findAssignment(stored as unknown as StoredCallReport, timeNo);
    if (!assignment) return null;
    assignment.Punches = replaceOrAppend(assignment.Punches ?? [], punch.toJSON() as unknown as StoredPunch);
    return stored;
  });
}
