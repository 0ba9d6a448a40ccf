import dayjs from 'dayjs';
import { expect, test } from 'vitest';
import {
  availableMinutes,
  erase,
  mark,
  readPeriods,
  type Span,
  type UnavailablePeriod,
  type WorkSchedule,
  writePeriods,
} from './work-schedule';

const [SUNDAY, MONDAY, TUESDAY, WEDNESDAY, SATURDAY] = [1, 2, 3, 4, 7];

function schedule(...periods: [beginDay: number, begin: string, endDay: number, end: string][]) {
  const BlackOuts = periods.map(([BeginDay, begin, EndDay, end], index) => ({
    PK: index + 1,
    BeginDay,
    EndDay,
    BeginDate: `1900-01-01T${begin}:00`,
    EndDate: end && `1900-01-01T${end}:00`,
  }));
  return { BlackOuts } as WorkSchedule;
}

test.each<[string, WorkSchedule, number]>([
  ['none', schedule(), 0],
  ['within a day', schedule([MONDAY, '09:00', MONDAY, '17:00']), 480],
  ['into the next week', schedule([SATURDAY, '22:00', SUNDAY, '06:00']), 480],
  ['a whole week', schedule([TUESDAY, '10:00', TUESDAY, '10:00']), 10080],
  ['without an end', schedule([TUESDAY, '10:00', TUESDAY, '']), 0],
])('unavailable time: %s', (_case, weekly, minutes) => {
  expect(availableMinutes(weekly)).toBe(10080 - minutes);
});

const at = (begin: number, end: number): Span => ({ begin: begin * 60, end: end * 60 });

test.each<[string, Span[], Span[]]>([
  [
    'what touches is joined in the first place',
    mark([at(12, 13), at(20, 21), at(10, 11)], at(11, 12)),
    [at(10, 13), at(20, 21)],
  ],
  ['midnight does not part', mark([at(23, 24)], at(24, 25)), [at(23, 25)]],
  ['what stands apart comes last', mark([at(12, 13)], at(2, 3)), [at(12, 13), at(2, 3)]],
  [
    'a hole leaves two parts at the end',
    erase([at(10, 13), at(20, 21)], at(11, 12)),
    [at(20, 21), at(10, 11), at(12, 13)],
  ],
  [
    'both sides are trimmed in place',
    erase([at(10, 12), at(13, 15), at(12.5, 13)], at(11, 14)),
    [at(10, 11), at(14, 15)],
  ],
  ['what only touches stays', erase([at(10, 12)], at(12, 13)), [at(10, 12)]],
])('%s', (_case, periods, expected) => {
  expect(periods).toEqual(expected);
});

test('a week is written by the clock on the wall, and stored periods keep their keys', () => {
  const { BlackOuts } = schedule([SATURDAY, '22:00', SUNDAY, '06:00'], [WEDNESDAY, '10:07', WEDNESDAY, '10:52']);
  const periods = readPeriods({ BlackOuts } as WorkSchedule);
  const clocksChange = dayjs('2026-03-08'); // a Sunday of 23 hours
  const brief = ({ PK, BeginDay, BeginTime, EndDay, EndDate }: UnavailablePeriod) => [
    PK,
    BeginDay,
    BeginTime,
    EndDay,
    EndDate,
  ];
  expect(writePeriods(periods, BlackOuts, clocksChange).map(brief)).toEqual([
    [1, SATURDAY, '2026-03-14T22:00:00', SUNDAY, '2026-03-15T00:00:00'],
    [2, SUNDAY, '2026-03-08T00:00:00', SUNDAY, '2026-03-08T06:00:00'],
    ['', WEDNESDAY, '2026-03-11T10:07:00', WEDNESDAY, '2026-03-11T10:52:00'],
  ]);
});
