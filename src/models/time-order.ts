import { FormatSystemDateTime } from '../services/format';
import type { timeBase } from './time';

/** The form of the web service, whose texts sort as times; a text that was written on the device has an offset. */
const localText = (text: string | null) =>
  text && /([+-]\d\d:\d\d|Z)$/.test(text) ? FormatSystemDateTime(text) : (text ?? '');
const DAY_LENGTH = 'YYYY-MM-DD'.length;
const dayOf = (text: string | null) => localText(text).slice(0, DAY_LENGTH);
/** A time that the user picked bears the day of picking. */
const timeOf = (text: string | null) => localText(text).slice(DAY_LENGTH);

/** Work without a schedule goes by its window. */
const KEYS: ((time: timeBase) => string)[] = [
  time => dayOf(time.get('BeginDate') || time.get('EarliestBeginDate')),
  time => timeOf(time.get('BeginTime') || time.get('EarliestBeginTime')),
  time => dayOf(time.EndDate() || time.get('LatestEndDate')),
  time => timeOf(time.get('EndTime') || time.get('LatestEndTime')),
];

export const compareTexts = (a: string, b: string) => (a === b ? 0 : a < b ? -1 : 1);

/** The order of the calendar: by day and time, assignments of one time by their store. */
export function compareTimes(a: timeBase, b: timeBase): number {
  for (const keyOf of KEYS) {
    const order = compareTexts(keyOf(a), keyOf(b));
    if (order) return order;
  }
  if (a.get('Type') !== 'Assignment' || b.get('Type') !== 'Assignment') return 0;
  return compareTexts(a.get('StoreLongName') || '', b.get('StoreLongName') || '');
}
