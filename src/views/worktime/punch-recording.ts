import type { ConfigType } from 'dayjs';
import type { Punch, PunchModel } from '../../models/punch';
import type { WorkTimeNewView } from './work-time';

/** The store of the call report, as plain data. */
export interface StoreLocation {
  PK?: number;
  Address?: { Latitude?: number | null; Longitude?: number | null } | null;
}

/** Makes a punch and records it, with the position when the employee has agreed to it. */
export async function createNewPunch(
  _block: WorkTimeNewView,
  _type: Punch['Type'],
  _time: ConfigType,
  _cause: Punch['Cause'] = null,
) {}

/** Explains where a punch was made; null for a time without a punch. */
export async function displayLocationAlerts(_block: WorkTimeNewView, _punch: PunchModel | null) {}

/** Minutes between two periodic punches. */
export const periodicPunchMinutes = () => 5;

/** One timer an assignment, kept on it; the page ends it when the call report is left for good. */
export function startPeriodicPunches(_block: WorkTimeNewView) {}
