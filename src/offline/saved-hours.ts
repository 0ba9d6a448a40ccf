import type { Json } from '../lib/plain';
import { SJAModel } from '../models/assignment';
import type { CallReportModel } from '../models/callreport';
import { FormatDate, FormatTime } from '../services/format';
import { fetchPresentAssignment } from './send-record';

const fetchAssignment = async (report: CallReportModel, sja: SJAModel) =>
  new SJAModel((await fetchPresentAssignment(report, sja)) ?? {});

/**
 * A work order brings hours along. It must not undo those saved elsewhere, or with a visit whose answer was lost, nor a
 * new plan.
 */
export const fetchWork = async (report: CallReportModel, sja: SJAModel) => (await fetchAssignment(report, sja)).work();

/**
 * Assembly work stays open for days after its hours were saved, and a manager may have corrected them since this device
 * got them. A user who has not changed them here saves them as they are by now.
 */
async function fetchSavedHours(report: CallReportModel, known?: SJAModel) {
  if (!known?.isWorkedInPart()) return undefined;
  const present = await fetchAssignment(report, known);
  const isWorked = present.get('Status') === 'Completed' || present.isWorkedInPart(); // not planned anew
  return isWorked ? present : undefined;
}

/** As the user sees them: their seconds and offsets may differ. */
function shownHours(sja: SJAModel) {
  const breaks = sja.get('BreakTimes')?.models ?? [];
  const times = [sja, ...breaks].flatMap(({ attributes }) => [attributes.BeginTime, attributes.EndTime]);
  return [FormatDate(sja.get('BeginDate')), ...times.map(time => time && FormatTime(time))].join();
}

/** For the save of the visit: nothing where the hours are the user's own. */
export async function untouchedHours(
  report: CallReportModel,
  sja: SJAModel,
  known?: SJAModel,
): Promise<Json | undefined> {
  const present = known && shownHours(known) === shownHours(sja) ? await fetchSavedHours(report, known) : undefined;
  present?.takeUpWork();
  return present?.work();
}
