import dayjs from 'dayjs';
import type { Punch, PunchModel } from '../../models/punch';

/** Time off the clock: a stop and the start that follows it, as far as there are both. */
export type PunchPair = Partial<Record<Punch['Type'], PunchModel>>;

/** Pairs punches that stand in time order; a periodic punch takes a place of its own or that of the missing start. */
export function pairPunches(punches: readonly PunchModel[]) {
  const pairs: PunchPair[] = [];
  let current: PunchPair = {};
  const commit = () => {
    pairs.push(current);
    current = {};
  };
  for (const punch of punches) {
    const type = punch.get('Type');
    if (type === 'Stop' && current.Stop) commit();
    current[type] = punch;
    if (type !== 'Stop') commit();
  }
  if (current.Stop) commit();
  return pairs;
}

export const timeOf = (punch: PunchModel) => punch.get('Location')?.get('ClientDateTime') ?? '';

/** Too short to count as a meal break. */
export function isShortBreak({ Stop, Start }: PunchPair, minimumMinutes: number) {
  if (!Stop || !Start) return false;
  return Math.abs(dayjs(timeOf(Start)).diff(timeOf(Stop), 'minute')) < minimumMinutes;
}
