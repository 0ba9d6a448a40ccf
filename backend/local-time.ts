import dayjs from 'dayjs';
import customParseFormat from 'dayjs/plugin/customParseFormat.js';
import utc from 'dayjs/plugin/utc.js';

dayjs.extend(utc);
dayjs.extend(customParseFormat);

/**
 * What the device's own clock shows, "2024-07-04T09:00:00", and "" when not set. Without an offset these texts sort by
 * time, and a server in another zone changes nothing. They are counted in UTC, where no hour is missing or doubled.
 */
export type LocalTime = string;

const FORM = 'YYYY-MM-DDTHH:mm:ss';
const SHOWN_FORMS = ['MM/DD/YYYY h:mm:ss A', 'MM/DD/YYYY h:mm A', 'MM/DD/YYYY', 'M/D/YYYY'];

/** Takes the clients' forms: with an offset, without a time, or as shown to the user. */
export function localTime(value?: string | null): LocalTime {
  if (!value) return '';
  if (/^\d{4}-\d\d-\d\d/.test(value)) return dayjs.utc(value.slice(0, 19).replace(' ', 'T')).format(FORM);
  const time = SHOWN_FORMS.map(form => dayjs.utc(value, form, true)).find(parsed => parsed.isValid());
  return time?.format(FORM) ?? '';
}

export const plusMinutes = (time: LocalTime, minutes: number): LocalTime =>
  dayjs.utc(time).add(minutes, 'minute').format(FORM);

export const plusDays = (time: LocalTime, days: number): LocalTime => dayjs.utc(time).add(days, 'day').format(FORM);

/** As the clock shows them: punched times have seconds, which must not cost a minute of pay. */
export const minutesBetween = (from: LocalTime, to: LocalTime) =>
  dayjs.utc(to).startOf('minute').diff(dayjs.utc(from).startOf('minute'), 'minute');

/** Midnight at the begin of a time's day. */
export const dayOf = (time: LocalTime): LocalTime => time && `${time.slice(0, 10)}T00:00:00`;

/** A time of day, "09:30" or taken from another time, on the given day. */
export const at = (day: LocalTime, timeOfDay: string): LocalTime =>
  `${day.slice(0, 10)}T${timeOfDay.includes('T') ? timeOfDay.slice(11, 19) : `${timeOfDay}:00`}`;

/** 0 is Sunday. */
export const weekday = (time: LocalTime) => dayjs.utc(time).day();

/** A time in a form for people, such as "M/D/YYYY". */
export const shown = (time: LocalTime, form: string) => (time ? dayjs.utc(time).format(form) : '');

/** The next moment with the given time of day that is not before `from`; "" stays "". */
export function nextAt(from: LocalTime, timeOfDay: LocalTime): LocalTime {
  if (!timeOfDay) return '';
  const time = at(from, timeOfDay);
  return time < from ? plusDays(time, 1) : time;
}

export interface Span {
  BeginDate?: string | null;
  BeginTime?: string | null;
  EndTime?: string | null;
}

/** Clients send a day and two times of day that may carry any date; the end can lie on the next day. */
export function spanOf(sent: Span) {
  const BeginDate = dayOf(localTime(sent.BeginDate));
  const begin = localTime(sent.BeginTime);
  const BeginTime = BeginDate && begin ? at(BeginDate, begin) : '';
  return { BeginDate, BeginTime, EndTime: BeginTime && nextAt(BeginTime, localTime(sent.EndTime)) };
}
