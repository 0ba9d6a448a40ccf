import { MINUTES_A_DAY, type Span } from '../../models/work-schedule';

export const QUARTER_MINUTES = 15;
const HOURS_A_DAY = 24;

/** The length in minutes of what one touch takes. */
export type Timescale = 60 | 30 | 15;
export const nextScale: Record<Timescale, Timescale> = { 60: 15, 15: 30, 30: 60 };

/** A quarter of an hour in the column of a day. */
export interface Cell {
  day: number;
  minute: number;
}

/** Several days, all at the same time. */
export interface Area {
  firstDay: number;
  lastDay: number;
  begin: number;
  end: number;
}

/** The rectangle of whole slots between two cells, whichever was touched first. */
export function areaBetween(one: Cell, other: Cell, scale: Timescale): Area {
  const slotStart = (minute: number) => minute - (minute % scale);
  return {
    firstDay: Math.min(one.day, other.day),
    lastDay: Math.max(one.day, other.day),
    begin: slotStart(Math.min(one.minute, other.minute)),
    end: slotStart(Math.max(one.minute, other.minute)) + scale,
  };
}

export const isWithin = ({ day, minute }: Cell, { firstDay, lastDay, begin, end }: Area) =>
  day >= firstDay && day <= lastDay && minute >= begin && minute < end;

/** Row by row, as they are applied. */
export function slotsOf({ firstDay, lastDay, begin, end }: Area, scale: Timescale): Span[] {
  const slots: Span[] = [];
  for (let minute = begin; minute < end; minute += scale) {
    for (let day = firstDay; day <= lastDay; day++) {
      const start = day * MINUTES_A_DAY + minute;
      slots.push({ begin: start, end: start + scale });
    }
  }
  return slots;
}

const quarterOf = (minute: number) => Math.floor(minute / QUARTER_MINUTES);

/** A time between two quarters shows as the earlier one. */
export function isUnavailable({ day, minute }: Cell, periods: readonly Span[]) {
  const quarter = quarterOf(day * MINUTES_A_DAY + minute);
  return periods.some(({ begin, end }) => quarter >= quarterOf(begin) && quarter < quarterOf(end));
}

/** Where a day is higher than its place by so many pixels, every second to fourth hour is left out. */
export function shownHours(excess: number) {
  const hours = Array.from({ length: HOURS_A_DAY }, (_, hour) => hour);
  if (excess <= 5) return hours;
  const step = excess > 30 ? 2 : excess > 20 ? 3 : 4;
  return hours.filter(hour => (hour + 1) % step);
}
