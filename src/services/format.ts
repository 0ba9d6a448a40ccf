import dayjs, { type ConfigType } from 'dayjs';
import customParseFormat from 'dayjs/plugin/customParseFormat';
import { clock } from '../lib/clock';
import { LocalizedStrings } from '../nls/localized-strings';

dayjs.extend(customParseFormat);

export const Time = {
  HOUR_PER_DAY: 24,
  MILLISECS_PER_MINUTE: 60_000,
  MILLISECS_PER_HOUR: 3_600_000,
  MILLISECS_PER_DAY: 24 * 3_600_000,
};

export const MinDate = new Date(1900, 0, 1);
/** In the address of a time off: it keeps its own dates. */
export const MinDateText = '1900-01-01';
export const MaxDate = new Date(2100, 11, 31);

/** Fills "{0}", "{1}" in one pass; a placeholder without a value stays. */
export const format = (text: string, ...values: unknown[]) =>
  text.replace(/\{(\d+)\}/g, (placeholder, digits) => (digits in values ? String(values[digits]) : placeholder));

/** Rounds on the exact stored value; the sign is that of the value before rounding. */
export function toCurrency(value: number, symbol = '$', decimals = 2, mark = '.', separator = ',') {
  const number = Number.isNaN(Number(value)) ? 0 : Number(value);
  const [whole, fraction] = Math.abs(number).toFixed(Math.abs(decimals)).split('.');
  const grouped = whole.replace(/\B(?=(\d{3})+$)/g, separator);
  return (number < 0 ? '-' : '') + symbol + grouped + (fraction ? mark + fraction : '');
}

/** A number as the device's language and region write it: "1.5" in Mexico, "1,5" in Spain. */
export const formatNumber = (value: number, options?: Intl.NumberFormatOptions) =>
  value.toLocaleString(document.documentElement.lang || 'en', options);

type DatePattern = 'DateFormat' | 'TimeFormat' | 'DateTimeFormat' | 'DateTimeFormatWithSeconds';
const patternOf = (name: DatePattern) => LocalizedStrings.MobileClient_Literals[name];

/** A value that cannot be read as a date shows nothing. */
function write(value: ConfigType, pattern: string) {
  const date = dayjs(value);
  return date.isValid() ? date.format(pattern) : '';
}

/**
 * A time of day as its text has it. Read on its own date, a time in the hour that the clocks skip in spring would
 * move; on New Year's Day they skip none.
 */
export const readTimeOfDay = (value: ConfigType) =>
  dayjs(typeof value === 'string' ? value.replace(/^\d{4}-\d\d-\d\d(?=T[\d:.]+$)/, '2000-01-01') : value);

/** A picked day is the midnight of where it was picked, and stays the same day wherever the device is taken. */
export const readDay = (value: ConfigType) =>
  dayjs(typeof value === 'string' ? value.replace(/(T00:00:00)[+-]\d\d:\d\d$/, '$1') : value);

export const FormatDate = (value: ConfigType = clock.now()) => write(readDay(value), patternOf('DateFormat'));
export const FormatTime = (value: ConfigType = clock.now()) => write(readTimeOfDay(value), patternOf('TimeFormat'));
export const FormatDateTime = (value: ConfigType = clock.now()) => write(value, patternOf('DateTimeFormat'));
export const FormatDateTimeWithSeconds = (value: ConfigType = clock.now()) =>
  write(value, patternOf('DateTimeFormatWithSeconds'));
export const FormatSystemDate = (value: ConfigType = clock.now()) => write(value, 'YYYY-MM-DD');
export const FormatSystemDateTime = (value: ConfigType = clock.now()) => write(value, 'YYYY-MM-DDTHH:mm:ss');
/** The form in which records carry a time that the user gave: local, with its offset. */
export const FormatOffsetDateTime = (value: ConfigType = clock.now()) => write(value, 'YYYY-MM-DDTHH:mm:ssZ');

/** A time of today, or of yesterday where the clocks skip it today: it may be meant for another day's work. */
export function placeToday(hour: number, minute: number) {
  const today = dayjs(clock.now()).startOf('day');
  const time = today.hour(hour).minute(minute);
  return time.hour() === hour ? time : today.subtract(1, 'day').hour(hour).minute(minute);
}

/** Reads a display text; a time alone is one of today. */
export function readDisplayed(text: string, name: DatePattern) {
  const lenient = patternOf(name).replace(/\b(MM|DD|HH|hh)\b/g, ([digit]) => digit); // "7/4/2024" is a date too
  if (name !== 'TimeFormat') return dayjs(text.trim(), lenient);
  const date = dayjs(`2000-01-01 ${text.trim()}`, `YYYY-MM-DD ${lenient}`); // alone it is read on today, where it may be skipped
  if (!date.isValid()) return date;
  return placeToday(date.hour(), date.minute());
}

const toField = (show: (value: ConfigType) => string) => (value: string | null | undefined) =>
  value ? show(value) : '';
const toRecord = (name: DatePattern) => (text: string) => (text ? FormatOffsetDateTime(readDisplayed(text, name)) : '');

/** Converters between a record's date texts and its fields. */
export const DateBinding = { toField: toField(FormatDate), toRecord: toRecord('DateFormat') };
export const TimeBinding = { toField: toField(FormatTime), toRecord: toRecord('TimeFormat') };
export const DateTimeBinding = { toField: toField(FormatDateTime), toRecord: toRecord('DateTimeFormat') };

export function durationToHourMinutes(minutes: number) {
  const whole = Math.trunc(minutes);
  return `${Math.trunc(whole / 60)}:${String(Math.abs(whole % 60)).padStart(2, '0')}`;
}
