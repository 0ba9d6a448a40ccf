import dayjs, { type ConfigType, type Dayjs } from 'dayjs';
import { AppModel } from '../../models/app';
import type { SJAModel } from '../../models/assignment';
import { endAfter, minutesOfDay } from '../../models/clock-time';
import { readDay, Time } from '../../services/format';

export const SECONDS_PER_MINUTE = 60;
const SECONDS_PER_HOUR = 3600;

const MILLISECS_PER_SECOND = 1000;

export interface Span {
  begin: Dayjs;
  end: Dayjs;
}

/** Minutes; work begins and ends on this grid. */
export const timeInterval = () => Math.trunc(AppModel.featureNumber('TimeInterval', AppModel.get('TimeInterval') ?? 0));

/**
 * Moves a time to the nearest minute of the grid and keeps its seconds; without an interval it stays. Rounded up to where
 * the clocks change, it would be an hour off, so there it goes down.
 */
export function roundToInterval(time: ConfigType, interval: number) {
  const moment = dayjs(time);
  const minute = moment.minute();
  if (!interval) return moment;
  // Added, never set: in the hour that autumn repeats, a set minute would jump to the first of the two.
  const rounded = moment.add(Math.round(minute / interval) * interval - minute, 'minute');
  return rounded.utcOffset() === moment.utcOffset() ? rounded : rounded.subtract(interval, 'minute');
}

/** Pickers give a time the day on which it was picked, so only its time of day counts. */
function onDay(day: Dayjs, time: Dayjs) {
  if (time.isSame(day, 'day')) return time; // knows by its offset which of autumn's two hours it is
  return day.hour(time.hour()).minute(time.minute()).second(time.second()).millisecond(0);
}

/** The time of day in the minute of the begin or later, on the next day when it would lie before it. */
export function placeAfter(begin: Dayjs, time: ConfigType) {
  const earliest = begin.subtract(begin.second(), 'second'); // typed times have no seconds
  const own = dayjs(time);
  if (!own.isBefore(earliest) && own.isBefore(earliest.add(1, 'day'))) return own;
  const placed = onDay(begin, own);
  return placed.isBefore(earliest) ? placed.add(1, 'day') : placed;
}

export function workBegin(sja: SJAModel) {
  const { BeginDate, BeginTime } = sja.attributes;
  return BeginDate && BeginTime ? onDay(readDay(BeginDate), dayjs(BeginTime)) : undefined;
}

/** Breaks that are over, in the order of the working day, so that those after midnight come last. */
export function finishedBreaks(sja: SJAModel, workStart: Dayjs): Span[] {
  const spans = (sja.get('BreakTimes')?.models ?? []).flatMap(each => {
    const { BeginTime, EndTime } = each.attributes;
    if (!BeginTime || !EndTime) return [];
    const begin = placeAfter(workStart, BeginTime);
    return { begin, end: placeAfter(begin, EndTime) };
  });
  return spans.sort((a, b) => a.begin.diff(b.begin));
}

export const runningBreak = (sja: SJAModel) =>
  sja.get('BreakTimes')?.models.findLast(each => each.get('BeginTime') && !each.get('EndTime'));

/** The running clock stands still at the begin of a break. */
function runningEnd(sja: SJAModel, begin: Dayjs, now: Dayjs) {
  const breakBegin = runningBreak(sja)?.get('BeginTime');
  if (!breakBegin) return now;
  const end = placeAfter(begin, breakBegin);
  return end.isAfter(now) ? begin : end; // begun before the begin of the work, which was rounded up
}

/** What was recorded before work was taken up again, and what is running since. */
function workSpans(sja: SJAModel, startTime: Dayjs, now: Dayjs): Span[] {
  const begin = workBegin(sja);
  const { EndTime } = sja.attributes;
  const end = begin && EndTime ? placeAfter(begin, EndTime) : undefined;
  const recorded = begin && end ? [{ begin, end }] : [];
  const running = end?.isAfter(startTime) ? end : startTime; // an earlier end stays until work stops again
  return [...recorded, { begin: running, end: runningEnd(sja, running, now) }];
}

/**
 * Seconds worked, without the breaks. Work that is running counts as long as it really was, in seconds unless
 * `inMinutes`; what is recorded counts as on its card, by the clock.
 */
export function workSeconds(sja: SJAModel, startTime: Dayjs | null, now: ConfigType, inMinutes = false) {
  if (!startTime) return workBegin(sja) && sja.get('EndTime') ? sja.Duration() * SECONDS_PER_MINUTE : 0;

  const unit = inMinutes ? Time.MILLISECS_PER_MINUTE : MILLISECS_PER_SECOND;
  const cut = (time: Dayjs) => Math.floor(time.valueOf() / unit) * unit;
  const breaks = finishedBreaks(sja, workBegin(sja) ?? startTime);
  let worked = 0;
  for (const { begin, end } of workSpans(sja, startTime, dayjs(now))) {
    let from = cut(begin);
    for (const each of breaks) {
      worked += Math.max(0, Math.min(cut(each.begin), cut(end)) - from);
      from = Math.max(from, cut(each.end));
    }
    worked += Math.max(0, cut(end) - from);
  }
  return worked / MILLISECS_PER_SECOND;
}

/** Seconds of a break: as long as it really was while it is on, whole minutes by the clock once it is over. */
export function breakSeconds(begin: string | null | undefined, end: ConfigType, isOn: boolean) {
  if (!begin) return 0;
  if (isOn) return Math.max(0, placeAfter(dayjs(begin), end).diff(dayjs(begin).millisecond(0), 'second'));
  const beginMinutes = minutesOfDay(begin);
  return (endAfter(beginMinutes, minutesOfDay(end)) - beginMinutes) * SECONDS_PER_MINUTE;
}

/** Hours within a day, minutes, and seconds if wanted: "01:24". */
export function clockText(seconds: number, withSeconds: boolean) {
  const parts = [
    Math.floor(seconds / SECONDS_PER_HOUR) % Time.HOUR_PER_DAY,
    Math.floor(seconds / SECONDS_PER_MINUTE) % SECONDS_PER_MINUTE,
  ];
  if (withSeconds) parts.push(Math.floor(seconds) % SECONDS_PER_MINUTE);
  return parts.map(part => String(part).padStart(2, '0')).join(':');
}
