import dayjs, { type ConfigType } from 'dayjs';
import type { Json } from '../lib/plain';
import { FormatOffsetDateTime, readDay, readTimeOfDay, Time } from '../services/format';

export const MINUTES_PER_HOUR = 60;
export const MINUTES_PER_DAY = 1440;

/** Minutes as clocks show them. A night on which the clocks change is as long as any other, as pay counts it. */
export interface Period {
  begin: number;
  end: number;
}

export function minutesOfDay(time: ConfigType) {
  const moment = readTimeOfDay(time);
  return moment.hour() * MINUTES_PER_HOUR + moment.minute();
}

/** The day of the one at the hours and minutes of the other. */
export function placeTime(day: ConfigType, time: ConfigType) {
  const date = readDay(day);
  return Date.UTC(date.year(), date.month(), date.date()) / Time.MILLISECS_PER_MINUTE + minutesOfDay(time);
}

/** An end before the begin lies on the next day. */
export const endAfter = (begin: number, end: number) => (end < begin ? end + MINUTES_PER_DAY : end);

export function placePeriod(day: ConfigType, beginTime: ConfigType, endTime: ConfigType): Period {
  const begin = placeTime(day, beginTime);
  return { begin, end: endAfter(begin, placeTime(day, endTime)) };
}

/** A time that the clocks skip becomes the one that they show instead. */
export const toDate = (minutes: number) => new Date(1970, 0, 1, 0, minutes);

/** The form in which records carry a time; one that the clocks skip stays as it is, which no offset allows. */
export function toText(minutes: number) {
  const text = FormatOffsetDateTime(toDate(minutes));
  if (!text) return '';
  const meant = new Date(minutes * Time.MILLISECS_PER_MINUTE).toISOString().slice(0, 'YYYY-MM-DDTHH:mm:ss'.length);
  return text.startsWith(meant) ? text : meant;
}

const HAS_OFFSET = /([+-]\d\d:\d\d|Z)$/;

/**
 * Writes the times of a record in the device's present offset. The web service drops the offsets and keeps the times of
 * day, so work that was begun in one time zone and ended in another would be paid by the wrong hours.
 */
export function alignOffsets(data: Json) {
  for (const name of ['BeginDate', 'BeginTime', 'EndTime']) {
    const time = data[name];
    if (typeof time !== 'string' || !HAS_OFFSET.test(time)) continue;
    data[name] = FormatOffsetDateTime(name === 'BeginDate' ? readDay(time) : time);
  }
  return data;
}

const dayOf = (time: unknown) => dayjs(String(time).slice(0, 'YYYY-MM-DD'.length));

/**
 * A record that was entered in another time zone, as it is told here. A day that was picked is a midnight there, and goes
 * along when the begin comes to lie on another day.
 */
export function tellHere<T extends object>(data: T): T {
  const { BeginDate, BeginTime } = data as Json;
  if (!HAS_OFFSET.test(String(BeginTime)) || !/T00:00:00/.test(String(BeginDate))) return data;
  const days = dayOf(FormatOffsetDateTime(BeginTime as string)).diff(dayOf(BeginTime), 'day');
  if (!days) return data;
  return alignOffsets({ ...data, BeginDate: FormatOffsetDateTime(dayOf(BeginDate).add(days, 'day')) }) as T;
}

/** Periods that only touch do not overlap. */
export const isOverlap = (a: Period, b: Period) => a.end > b.begin && b.end > a.begin;

/** The minutes of a time that is set do not divide by the interval; without an interval every time fits. */
export const isOffGrid = (time: ConfigType, interval: number) =>
  Boolean(time && interval && dayjs(time).minute() % interval);

/** How far ahead work may end when it is reported. */
const MINUTES_AHEAD = 30;

export const isTooFarAhead = ({ end }: Period, now: Date) =>
  toDate(end).getTime() > now.getTime() + MINUTES_AHEAD * Time.MILLISECS_PER_MINUTE;

export const isSameDay = (a: string | null | undefined, b: ConfigType) => Boolean(a) && readDay(a).isSame(b, 'day');
