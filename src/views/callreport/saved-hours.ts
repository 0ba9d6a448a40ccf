import { connection } from '../../lib/connection';
import type { Json } from '../../lib/plain';
import { SJAModel } from '../../models/assignment';
import { ifShown } from '../../offline/send-record';
import type { AssignmentPage } from './parts';

/**
 * Assembly work stays open for days after its hours were saved, and a manager may have corrected them since the call
 * report was opened. Who has not changed them here saves them as they are by now.
 */
export async function fetchSavedHours({ model, sja }: AssignmentPage) {
  if (!model.get('OriginalSJA')?.isWorkedInPart()) return undefined;
  const present = new SJAModel(((await ifShown(() => connection.request('GET', sja.url()))) ?? {}) as Json);
  return present.isWorkedInPart() ? present : undefined;
}

const timesOf = (sja: SJAModel) => ['BeginDate', 'BeginTime', 'EndTime'].map(name => sja.toJSON()[name]).join();

function isUntouched({ model, sja }: AssignmentPage) {
  const opened = model.get('OriginalSJA')?.snapshot();
  opened?.takeUpWork();
  return opened && !sja.get('IsBreakTimesDirty') && timesOf(opened) === timesOf(sja);
}

/** For the save of the visit: nothing where the hours are the user's own. */
export async function untouchedHours(page: AssignmentPage): Promise<Json | undefined> {
  const present = isUntouched(page) ? await fetchSavedHours(page) : undefined;
  present?.takeUpWork();
  return present?.work();
}
