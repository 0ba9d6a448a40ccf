import dayjs, { type Dayjs } from 'dayjs';
import { FormatSystemDateTime, Time } from '../../services/format';
import { roundToInterval, type Span } from './durations';

/**
 * The steps in which punches make work, each from the time of its punch: the running clock takes them one by one, and a
 * restore all at once.
 */

/** Where work may begin and end. */
export interface Grid {
  /** In minutes. */
  interval: number;
  /** Of the user's other work; it may have been rounded up past its last punch, and this work begun meanwhile. */
  otherEnd?: string | null;
}

/** Counted, never asked by unit: in the hour that autumn repeats, the start of a minute lies in the first of the two. */
const minuteOf = (time: Dayjs) => Math.floor(time.valueOf() / Time.MILLISECS_PER_MINUTE);

const shownMinute = (time: Dayjs) => FormatSystemDateTime(time).slice(0, 'YYYY-MM-DDTHH:mm'.length);

/**
 * The hour that autumn repeats would put an end on the next day that reads earlier than its begin, and leave no time to
 * one that reads the same. So the begin is told by the clock that shows the end.
 */
export function beginByClockOf(end: Dayjs, begin: Dayjs) {
  const isReversed = minuteOf(begin) < minuteOf(end) && shownMinute(end) <= shownMinute(begin);
  return isReversed ? begin.add(end.utcOffset() - begin.utcOffset(), 'minute') : begin;
}

/** Where work begins. Rounded into other work it goes up to the end of that: else the time would be reported twice. */
export function start(time: Dayjs, { interval, otherEnd }: Grid) {
  const begin = roundToInterval(time, interval);
  const isInside = otherEnd && begin.isBefore(otherEnd) && dayjs(otherEnd).diff(time, 'minute') < interval;
  return isInside ? dayjs(otherEnd) : begin;
}

/**
 * The begins of a break and of the work around it. Rounded up past the break's, that of the work goes a step back; where
 * this would lead into other work, the break begins with this one.
 */
export function endBreak(taken: Span, work: Dayjs | undefined, { interval, otherEnd }: Grid) {
  const begin = beginByClockOf(taken.end, taken.begin);
  const earlier = work?.subtract(interval, 'minute');
  const isRoundedPast = work && earlier && minuteOf(work) > minuteOf(begin) && minuteOf(earlier) <= minuteOf(begin);
  if (!isRoundedPast) return { work, begin }; // one that was typed stays
  const isTaken = otherEnd && minuteOf(earlier) < minuteOf(dayjs(otherEnd)) && minuteOf(work) < minuteOf(taken.end);
  return isTaken ? { work, begin: work } : { work: earlier, begin };
}

/** Who goes home from a break ends work with it: rounded down into the break, the end goes up to the next step. */
function endAfterBreak(time: Dayjs, breakEnd: Dayjs | undefined, interval: number) {
  const end = roundToInterval(time, interval);
  const later = end.add(interval, 'minute');
  const isTaken = breakEnd && !breakEnd.isAfter(time); // one that is planned or was typed may end at any time
  const isRoundedInto = isTaken && minuteOf(end) < minuteOf(breakEnd) && minuteOf(later) >= minuteOf(breakEnd);
  return isRoundedInto ? later : end;
}

/**
 * The end of work whose begin and end may round to one and the same time: from half a step on it counts as a whole one,
 * since work of no length cannot be saved. An end before the begin would read as the next day.
 */
function endFrom(begin: Dayjs, end: Dayjs, workedMinutes: number, interval: number) {
  if (minuteOf(end) > minuteOf(begin)) return end;
  return workedMinutes * 2 < interval ? begin : begin.add(interval, 'minute');
}

interface Running {
  begin?: Dayjs;
  /** When the clock was really started. */
  started?: Dayjs | null;
  /** Of the last break. */
  breakEnd?: Dayjs;
}

/** Begin and end of work that stops. */
export function stop(time: Dayjs, { begin: recorded, started, breakEnd }: Running, { interval }: Grid) {
  const end = endAfterBreak(time, breakEnd, interval);
  if (!recorded) return { end };
  const begin = beginByClockOf(end, recorded);
  const worked = time.diff(started, 'minute'); // negative for a begin typed ahead
  return { begin, end: worked >= 0 ? endFrom(begin, end, worked, interval) : end };
}
