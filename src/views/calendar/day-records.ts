import dayjs, { type ConfigType, type Dayjs } from 'dayjs';
import type { TimeRecord, TimeType } from '../../models/time';

/** A time record as the web service sends it: a month of them is counted, and only one day's become records. */
export type TimeData = Partial<TimeRecord>;

const toMoment = (value: ConfigType) => dayjs(value || null).valueOf();
const toMidnight = (value: ConfigType) =>
  dayjs(value || null)
    .startOf('day')
    .valueOf();

/** Work whose end is not known yet stands on the day of its begin alone. */
const endOf = ({ BeginDate, EndTime }: TimeData) => (EndTime ? toMoment(EndTime) : toMidnight(BeginDate) + 1);

/** The records of each day, in their order; work that ends at midnight does not reach the day that begins then. */
export function recordsOfDays(records: readonly TimeData[], days: readonly Dayjs[]) {
  const spans = records
    .filter(({ BeginDate }) => BeginDate)
    .map(record => ({ record, begin: toMidnight(record.BeginDate), end: endOf(record) }));
  return days.map(day => {
    const midnight = day.valueOf();
    return spans.filter(({ begin, end }) => begin <= midnight && midnight < end).map(({ record }) => record);
  });
}

/** All-day records end with the midnight that begins their end day, in every time zone. */
export function isOnDate(record: TimeData, date: Dayjs) {
  const { BeginDate, EndDate, DisplayTime } = record;
  if (!BeginDate) return false;
  const midnight = date.valueOf();
  const end = DisplayTime === 'All Day' ? toMidnight(EndDate) : endOf(record);
  return toMidnight(BeginDate) <= midnight && midnight < end;
}

const KINDS = {
  unavailability: 'Unavailability',
  assignment: 'Assignment',
  travel: 'Travel',
  time: 'Time',
  timeOff: 'TimeOff',
} as const satisfies Record<string, TimeType>;
type Kind = keyof typeof KINDS;

/** One picture in a day's cell, for all the records of its kinds. */
export interface IconStack {
  kinds: Kind[];
  bitmapName: string;
  count: number;
}

/** The first of those that matter most. */
const leadOf = (records: readonly TimeData[]) =>
  records.reduce((lead, record) =>
    (record.BitmapPriorityLevel ?? 0) > (lead.BitmapPriorityLevel ?? 0) ? record : lead,
  );

/** The last kind that the day has gives the picture. */
function stackOf(records: readonly TimeData[], ...kinds: Kind[]): IconStack {
  const found = kinds
    .map(kind => ({ kind, members: records.filter(({ Type }) => Type === KINDS[kind]) }))
    .filter(({ members }) => members.length > 0);
  const shown = found.at(-1);
  return {
    kinds: found.map(({ kind }) => kind),
    bitmapName: (shown && leadOf(shown.members).BitmapName) ?? '',
    count: found.reduce((sum, { members }) => sum + members.length, 0),
  };
}

/** What a day's cell shows; a narrow one has a single picture for all work. */
export function iconStacks(records: readonly TimeData[], isCompact: boolean) {
  const work = isCompact
    ? [stackOf(records, 'time', 'travel', 'assignment')]
    : [stackOf(records, 'assignment'), stackOf(records, 'travel'), stackOf(records, 'time')];
  return {
    unavailability: stackOf(records, 'unavailability'),
    stacks: [...work, stackOf(records, 'timeOff')].filter(({ count }) => count > 0),
  };
}
