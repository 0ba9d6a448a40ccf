import type { Dayjs } from 'dayjs';

/** Time in which an employee cannot work, every week. Only weekdays and times of day count. */
export interface UnavailablePeriod {
  /** Empty for one that was never saved. */
  PK: number | '' | null;
  /** 1 for Sunday to 7 for Saturday. */
  BeginDay: number;
  EndDay: number;
  /** Each time twice, under the names of a date and of a time. */
  BeginDate: string | null;
  BeginTime: string | null;
  EndDate: string | null;
  EndTime: string | null;
}

/** When an employee can work, week by week. */
export interface WorkSchedule {
  /** None for a schedule that does not exist yet. */
  PK: number | null;
  EmployeeNo: number;
  BeginDate: string | null;
  EndDate: string | null;
  BlackOuts: UnavailablePeriod[];
}

/** What the web service has of an employee. */
export interface WorkSchedules {
  CurrentWorkSchedule: WorkSchedule;
  FutureWorkSchedule: WorkSchedule;
}

/** In minutes since the start of the week: by the clock on the wall, which knows no summer time. */
export interface Span {
  begin: number;
  end: number;
}

export const DAYS_A_WEEK = 7;
export const MINUTES_A_DAY = 24 * 60;
const MINUTES_A_WEEK = DAYS_A_WEEK * MINUTES_A_DAY;

function minuteOfDay(time: string) {
  const [, hours = 0, minutes = 0] = /T(\d\d):(\d\d)/.exec(time) ?? [];
  return Number(hours) * 60 + Number(minutes);
}

/** A period that ends no later than it begins runs into the next week. */
function spanOf({ BeginDay, EndDay, BeginDate, EndDate }: UnavailablePeriod, firstWeekday: number): Span | undefined {
  if (!BeginDate || !EndDate) return undefined;
  const startOf = (day: number) => ((day - 1 - firstWeekday + DAYS_A_WEEK) % DAYS_A_WEEK) * MINUTES_A_DAY;
  const begin = startOf(BeginDay) + minuteOfDay(BeginDate);
  const end = startOf(EndDay) + minuteOfDay(EndDate);
  return { begin, end: end > begin ? end : end + MINUTES_A_WEEK };
}

/** The periods as one week shows them; what runs into the next week stands at its beginning. 0 is Sunday. */
export function readPeriods({ BlackOuts }: WorkSchedule, firstWeekday = 0): Span[] {
  return BlackOuts.flatMap(period => {
    const span = spanOf(period, firstWeekday);
    if (!span) return [];
    const { begin, end } = span;
    if (end <= MINUTES_A_WEEK) return [span];
    return [
      { begin, end: MINUTES_A_WEEK },
      { begin: 0, end: end - MINUTES_A_WEEK },
    ];
  });
}

export const availableMinutes = (schedule: WorkSchedule) =>
  readPeriods(schedule).reduce((minutes, { begin, end }) => minutes - (end - begin), MINUTES_A_WEEK);

/** Periods that only touch belong together too. */
const touches = (one: Span, other: Span) => one.begin <= other.end && one.end >= other.begin;
const join = (one: Span, other: Span): Span => ({
  begin: Math.min(one.begin, other.begin),
  end: Math.max(one.end, other.end),
});

/** Adds a span; the first period that it meets grows by it, and by all others that it then reaches. */
export function mark(periods: readonly Span[], slot: Span): Span[] {
  const first = periods.findIndex(period => touches(period, slot));
  if (first < 0) return [...periods, slot];
  let joined = join(periods[first], slot);
  const kept = periods.filter((period, index) => {
    if (index === first || !touches(period, joined)) return true;
    joined = join(joined, period);
    return false;
  });
  return kept.map(period => (period === periods[first] ? joined : period));
}

/** Takes a span out; what is left of a period around it goes to the end. */
export function erase(periods: readonly Span[], slot: Span): Span[] {
  const rests: Span[] = [];
  const kept = periods.flatMap(period => {
    const { begin, end } = period;
    if (begin >= slot.end || end <= slot.begin) return [period];
    const isAround = begin <= slot.begin && end >= slot.end;
    const parts = [
      { begin, end: slot.begin },
      { begin: slot.end, end },
    ].filter(part => part.begin < part.end);
    if (!isAround) return parts;
    rests.push(...parts);
    return [];
  });
  return [...kept, ...rests];
}

const toTwoDigits = (count: number) => String(Math.floor(count)).padStart(2, '0');

/** The periods of the week that begins on a day, in the stored ones' places: those keep their keys in this order. */
export function writePeriods(
  periods: readonly Span[],
  stored: readonly UnavailablePeriod[],
  weekStart: Dayjs,
): UnavailablePeriod[] {
  const write = (minute: number) => {
    const day = weekStart.add(Math.floor(minute / MINUTES_A_DAY), 'day');
    const [hours, minutes] = [(minute % MINUTES_A_DAY) / 60, minute % 60].map(toTwoDigits);
    return { weekday: day.day() + 1, text: `${day.format('YYYY-MM-DD')}T${hours}:${minutes}:00` };
  };
  return periods.map((period, index) => {
    const begin = write(period.begin);
    const end = write(period.end);
    return {
      ...stored[index],
      PK: stored[index]?.PK || '',
      BeginDay: begin.weekday,
      EndDay: end.weekday,
      BeginDate: begin.text,
      BeginTime: begin.text,
      EndDate: end.text,
      EndTime: end.text,
    };
  });
}
