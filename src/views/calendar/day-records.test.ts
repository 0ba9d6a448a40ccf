import dayjs from 'dayjs';
import { expect, test } from 'vitest';
import type { TimeType } from '../../models/time';
import { iconStacks, isOnDate, recordsOfDays, type TimeData } from './day-records';
import { firstDate, keyOf, Scheduler, type ViewName } from './scheduler';
import { timeBlocks } from './time-blocks';

const SUNDAY = 0;
const MONDAY = 1;

test.each<[string, ViewName, number, number, string, string, string]>([
  ['2026-12-19', 'month', SUNDAY, 5, '2026-11-29', '2026-11-29', '2027-01-10'],
  ['2026-02-10', 'month', SUNDAY, 4, '2026-02-01', '2026-01-25', '2026-03-08'],
  ['2026-03-10', 'month', MONDAY, 6, '2026-02-23', '2026-02-23', '2026-04-06'],
  ['2026-03-10', 'week', MONDAY, 1, '2026-03-09', '2026-02-23', '2026-04-06'],
  ['2026-11-01', 'week', MONDAY, 1, '2026-10-26', '2026-10-26', '2026-12-07'],
])(
  '%s by %s, weeks from day %i on, is shown in %i weeks from %s on',
  (text, view, weekday, weeks, first, ...window) => {
    const scheduler = new Scheduler(dayjs(text), view, weekday);
    expect([scheduler.days.length / 7, keyOf(scheduler.days[0])]).toEqual([weeks, first]);
    expect(Object.values(scheduler.fetchWindow)).toEqual(window);
  },
);

test.each([[null], [''], ['soon']])('a calendar without a readable date opens today: %s', text =>
  expect(keyOf(firstDate(text, new Date(2026, 11, 24)))).toBe('2026-12-24'),
);

const spanning = (begin: string, end: string, others: TimeData = {}): TimeData => ({
  BeginDate: begin && `${begin.slice(0, 10)}T00:00:00`,
  BeginTime: begin,
  EndTime: end,
  EndDate: end && `${end.slice(0, 10)}T00:00:00`,
  ...others,
});
const days = ['2026-10-31', '2026-11-01', '2026-11-02', '2026-11-03'].map(day => dayjs(day));

test.each<[string, TimeData, number[], number[]]>([
  ['work at night', spanning('2026-11-01T22:00:00', '2026-11-02T02:00:00'), [1, 2], [1, 2]],
  ['work until midnight', spanning('2026-11-01T20:00:00', '2026-11-02T00:00:00'), [1], [1]],
  [
    'time off for two whole days, which end as those of a western time zone',
    spanning('2026-11-01T00:00:00', '2026-11-03T02:00:00', { DisplayTime: 'All Day' }),
    [1, 2, 3],
    [1, 2],
  ],
  ['time off from before the month', spanning('2026-09-01T00:00:00', '2026-11-02T08:00:00'), [0, 1, 2], [0, 1, 2]],
  [
    'work entered on the device, which stores no end day',
    spanning('2026-11-01T22:00:00', '2026-11-01T23:00:00', { EndDate: undefined }),
    [1],
    [1],
  ],
  ['work without a date', spanning('', ''), [], []],
  ['work without an end', spanning('2026-11-01T22:00:00', ''), [1], [1]],
])('%s', (_case, record, inCells, selected) => {
  const daysWith = recordsOfDays([record], days).flatMap((records, index) => (records.length ? [index] : []));
  expect(daysWith).toEqual(inCells);
  expect(days.flatMap((day, index) => (isOnDate(record, day) ? [index] : []))).toEqual(selected);
});

const record = (Type: TimeType, BitmapName: string, BitmapPriorityLevel = 1) => ({
  Type,
  BitmapName,
  BitmapPriorityLevel,
});
const busy = [
  record('Travel', 'IconTravel', 9),
  record('Assignment', 'IconCallReportScheduled', 2),
  record('Assignment', 'IconCallReportOverdue', 5),
  record('Assignment', 'IconCallReportCompleted', 5),
  record('TimeOff', 'IconTimeOff'),
  record('Unavailability', 'IconUnavailability'),
];

test.each<[string, TimeData[], boolean, string[]]>([
  ['a narrow cell', busy, true, ['travel+assignment IconCallReportOverdue 4', 'timeOff IconTimeOff 1']],
  ['a wide cell', busy, false, ['assignment IconCallReportOverdue 3', 'travel IconTravel 1', 'timeOff IconTimeOff 1']],
  ['a narrow cell without visits', [record('Time', 'IconTime', 9), busy[0]], true, ['time+travel IconTravel 2']],
  ['an empty day', [], true, []],
])('%s', (_case, records, isCompact, shown) => {
  const { unavailability, stacks } = iconStacks(records, isCompact);
  expect(stacks.map(({ kinds, bitmapName, count }) => `${kinds.join('+')} ${bitmapName} ${count}`)).toEqual(shown);
  expect(unavailability.bitmapName).toBe(records === busy ? 'IconUnavailability' : '');
});

test('a gap between two times of a day is seen', () => {
  const times = ['13:00-14:00', '08:00-09:00', '09:29-10:00', '10:30-11:45', '14:59-15:00', '16:00-16:30'];
  const records = times.map(time => spanning(`2026-11-01T${time.slice(0, 5)}`, `2026-11-01T${time.slice(6)}`));
  expect(timeBlocks(records).map(({ record, spacePx }) => [record.BeginTime?.slice(11), spacePx])).toEqual([
    ['08:00', 0],
    ['09:29', 0],
    ['10:30', 8],
    ['13:00', 16],
    ['14:59', 8],
    ['16:00', 16],
  ]);
});
