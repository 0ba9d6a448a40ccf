import type { timeBase } from './time';

/** Texts of one form, so that they sort as times; work without a schedule goes by its window. */
const KEYS: ((time: timeBase) => string | null)[] = [
  time => time.get('BeginDate') || time.get('EarliestBeginDate'),
  time => time.get('BeginTime') || time.get('EarliestBeginTime'),
  time => time.EndDate() || time.get('LatestEndDate'),
  time => time.get('EndTime') || time.get('LatestEndTime'),
];

export const compareTexts = (a: string, b: string) => (a === b ? 0 : a < b ? -1 : 1);

/** The order of the calendar: by day and time, assignments of one time by their store. */
export function compareTimes(a: timeBase, b: timeBase): number {
  for (const keyOf of KEYS) {
    const order = compareTexts(keyOf(a) || '', keyOf(b) || '');
    if (order) return order;
  }
  if (a.get('Type') !== 'Assignment' || b.get('Type') !== 'Assignment') return 0;
  return compareTexts(a.get('StoreLongName') || '', b.get('StoreLongName') || '');
}
