import { sameKey } from '../lib/address';
import { connection } from '../lib/connection';
import { AdminTimeCollection, type AdminTimeModel } from '../models/admin-time';
import type { SJAModel } from '../models/assignment';
import { isOverlap } from '../models/clock-time';
import { ifShown } from './send-record';

const textOf = (time: AdminTimeModel) => {
  const { begin, end } = time.period();
  return [time.id, begin, end].join();
};

function missingIn(others: AdminTimeCollection, times: AdminTimeCollection) {
  const known = new Set(others.models.map(textOf));
  return times.models.filter(time => !known.has(textOf(time)));
}

/**
 * Admin times are saved as a whole list, which others may have changed since this device got it: what the user has added,
 * changed or deleted goes into the list of by now. Two of them never overlap, so what was sent before without a reply
 * gives way to the user's own.
 */
export async function adminTimesToSend(sja: SJAModel, loaded = sja) {
  if (!sja.get('IsAdminTimesDirty')) return undefined;
  const answer = (await ifShown(() => connection.request('GET', sja.url()))) as { AdminTimes?: object[] } | undefined;
  if (!answer?.AdminTimes) return undefined;
  const known = new AdminTimeCollection(loaded.savedAdminTimes());
  const entered = sja.get('AdminTimes');
  const own = missingIn(known, entered);
  const replaced = missingIn(entered, known);
  const isKept = (time: AdminTimeModel) =>
    !replaced.some(each => sameKey(each.id, time.id)) && !own.some(each => isOverlap(each.period(), time.period()));
  const present = new AdminTimeCollection(answer.AdminTimes).models.filter(isKept);
  return { AdminTimes: [...present, ...own].map(time => time.toJSON()) };
}
