import dayjs from 'dayjs';
import { beforeAll, expect, test, vi } from 'vitest';
import { clock } from '../lib/clock';
import { loadLocalizedStrings, setDateLanguage } from '../nls/localized-strings';
import {
  DateBinding,
  DateTimeBinding,
  durationToHourMinutes,
  FormatDate,
  FormatDateTime,
  FormatTime,
  format,
  formatNumber,
  TimeBinding,
  toCurrency,
} from './format';

beforeAll(() => loadLocalizedStrings('en-US'));

test.each<[Parameters<typeof toCurrency>, string]>([
  [[-1234.5], '-$1,234.50'],
  [[1234567.891], '$1,234,567.89'],
  [[1.005], '$1.00'],
  [[-0.001], '-$0.00'],
  [[1234.5, '€', 0, ',', ' '], '€1 235'],
  [[Number('x')], '$0.00'],
])('%j is shown as %s', (args, text) => expect(toCurrency(...args)).toBe(text));

test('placeholders are filled once, and stay without a value', () => {
  expect(format('{0} {1} {0} {2} {01}', '{1}', '')).toBe('{1}  {1} {2} {01}');
});

test('a field reads back what it shows, with the offset of the device', () => {
  vi.spyOn(clock, 'now').mockReturnValue(new Date(2026, 6, 4, 9));
  const [date, time] = [DateBinding.toRecord('7/4/2024'), TimeBinding.toRecord('2:30 PM')];
  expect(date).toMatch(/^2024-07-04T00:00:00[+-]\d\d:\d\d$/);
  expect(time).toMatch(/^2026-07-04T14:30:00[+-]\d\d:\d\d$/);
  expect([DateBinding.toField(date), TimeBinding.toField(time)]).toEqual(['07/04/2024', '2:30 PM']);
  expect([DateBinding.toRecord(''), TimeBinding.toField(null)]).toEqual(['', '']);
});

test('a time that the clocks skip today can be given for another day', () => {
  vi.useFakeTimers({ now: new Date(2026, 2, 8, 9), toFake: ['Date'] });
  vi.spyOn(clock, 'now').mockImplementation(() => new Date());
  const times = ['1:30 AM', '2:30 AM', '3:30 AM'];
  expect(times.map(time => TimeBinding.toField(TimeBinding.toRecord(time)))).toEqual(times);
  vi.useRealTimers();
});

test.each([
  ['fr-CA', '2024-07-04', '14:30', '2024-07-04 14:30', '1,5'],
  ['es-MX', '07/04/2024', '2:30 PM', '07/04/2024 2:30 PM', '1.5'],
])('in %s dates, times and numbers have their own form', async (tag, date, time, both, number) => {
  await Promise.all([loadLocalizedStrings(tag), setDateLanguage(tag)]);
  const value = '2024-07-04T14:30:00';
  expect([FormatDate(value), FormatTime(value), FormatDateTime(value)]).toEqual([date, time, both]);
  expect(DateTimeBinding.toRecord(both)).toMatch(/^2024-07-04T14:30:00/);
  expect(TimeBinding.toField(TimeBinding.toRecord(time))).toBe(time);
  document.documentElement.lang = tag;
  expect(formatNumber(1.5)).toBe(number);
  dayjs.locale('en');
});

test.each([
  [1500, '25:00'],
  [90, '1:30'],
  [5, '0:05'],
])('%i minutes are %s', (minutes, text) => expect(durationToHourMinutes(minutes)).toBe(text));
