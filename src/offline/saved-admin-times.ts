import { sameKey } from '../lib/address';
import { AdminTimeCollection, type AdminTimeModel } from '../models/admin-time';
import type { SJAModel } from '../models/assignment';
import type { CallReportModel } from '../models/callreport';
import { isOverlap } from '../models/clock-time';
import { joinChanges } from './join-changes';
import { fetchPresentAssignment } from './send-record';

const textOf = (time: AdminTimeModel) => {
  const { begin, end } = time.period();
  return [time.id, begin, end].join();
};

/** What was added here and sent without a reply has another key by now: it is told by its time, and gives way as well. */
const isSame = (mine: AdminTimeModel, theirs: AdminTimeModel) =>
  sameKey(mine.id, theirs.id) || (Number(mine.id) < 0 && isOverlap(mine.period(), theirs.period()));

/** The user's changes go into the admin times as the web service has them by now; nothing where it does not show them. */
export async function adminTimesToSend(report: CallReportModel, sja: SJAModel, loaded = sja) {
  if (!sja.get('IsAdminTimesDirty')) return undefined;
  const sent = sja.get('SentAdminTimes') ?? [];
  const earlier = [loaded.savedAdminTimes(), ...sent];
  sja.set({ SentAdminTimes: [...sent, sja.get('AdminTimes')?.toJSON() ?? []] }, { silent: true, received: true });
  const answer = await fetchPresentAssignment(report, sja);
  if (!answer?.AdminTimes) return undefined;
  const [present, ...known] = [answer.AdminTimes as object[], ...earlier].map(
    times => new AdminTimeCollection(times).models,
  );
  const joined = joinChanges({ known, present, own: sja.get('AdminTimes').models }, textOf, isSame);
  return { AdminTimes: joined.map(time => time.toJSON()) };
}
