import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { clock } from '../lib/clock';
import { connection } from '../lib/connection';
import { loadLocalizedStrings } from '../nls/localized-strings';
import { FormatDate } from '../services/format';
import { AdminTimeModel } from './admin-time';
import { AppModel } from './app';
import { SJAModel } from './assignment';
import { timeBase } from './time';
import { TravelModel } from './travel';
import type { ValidationMessage } from './validation-message';

const DAY = '2024-05-14T00:00:00';
const at = (time: string, day = '2024-05-14') => `${day}T${time}:00`;
const work = (begin: string, end: string, others = {}) =>
  new timeBase({ BeginDate: DAY, BeginTime: at(begin), EndTime: at(end), ...others });
/** Travel builds its breaks from data. */
const withBreaks = (begin: string, end: string, ...breaks: [string, string | null][]) =>
  new TravelModel({
    ...work(begin, end).attributes,
    BreakTimes: breaks.map(([from, to]) => ({ BeginTime: at(from), EndTime: to && at(to) })),
  });
const textsOf = (time: timeBase) => {
  const messages: ValidationMessage[] = [];
  time.beforeUpdate(messages);
  return messages.map(({ Message }) => Message);
};

beforeAll(() => loadLocalizedStrings('en'));
beforeEach(() => {
  connection.isOnline = () => true;
  AppModel.set('TimeInterval', 15, { silent: true });
  vi.spyOn(clock, 'now').mockReturnValue(new Date(2024, 4, 14, 18, 0, 0));
});

test('work past midnight ends on the next day', () => {
  const night = work('22:00', '02:00');
  expect([night.EndDate(), night.Duration(), night.DisplayDuration()]).toEqual(['2024-05-15', 240, '4:00']);
  expect(night.EndDateTime()).toMatch(/^2024-05-15T02:00:00[+-]/);
  expect([night.DisplayDate(), night.DisplayTime()]).toEqual(['05/14/2024 - 05/15/2024', '10:00 PM to 2:00 AM']);
});

test.each<[string, timeBase, number]>([
  ['two breaks', withBreaks('08:00', '17:00', ['12:00', '12:30'], ['15:00', '15:15']), 495],
  ['a break past midnight', withBreaks('20:00', '04:00', ['23:50', '00:10']), 460],
  ['a break in progress', withBreaks('08:00', '10:00', ['09:00', null]), 120],
  ['breaks longer than the work', withBreaks('08:00', '09:00', ['08:00', '10:00']), 0],
  ['the total of the web service', work('08:00', '09:00', { BreakDuration: 30 }), 30],
  ['one and the same time', work('08:00', '08:00'), 0],
  ['a stored duration without an end', new timeBase({ BeginTime: at('08:00'), EndTime: '', Duration: 90 }), 90],
  ['no begin at all', new timeBase({ Duration: 90 }), 0],
])('%s: minutes worked', (_, time, minutes) => expect(time.Duration()).toBe(minutes));

test('a break counts as its times are shown, whatever their seconds', () => {
  const BreakTimes = [
    { BeginTime: '2024-05-14T09:00:40', EndTime: '2024-05-14T09:00:50' },
    { BeginTime: '2024-05-14T09:10:30', EndTime: '2024-05-14T09:40:10' },
  ];
  expect(new TravelModel({ BreakTimes }).breakDuration()).toBe(30);
});

test.each([
  [5, '0:05'],
  [1439, '23:59'],
  [1440, '1 Day'],
  [1500, '1+ Day'],
  [2880, '2 Days'],
  [3000, '2+ Days'],
])('%i stored minutes show as %s', (Duration, text) =>
  expect(new timeBase({ BeginTime: '', EndTime: '', Duration }).DisplayDuration()).toBe(text),
);

test.each<[string, timeBase, string[]]>([
  [
    'nothing entered',
    new timeBase({ BeginDate: '', BeginTime: '', EndTime: '' }),
    ['Please enter a valid Work Date.', 'Please enter a valid Begin Time.', 'Please enter a valid End Time.'],
  ],
  [
    'times off the grid',
    work('08:07', '09:14'),
    [
      'Work Begin Time is invalid.  Minutes must be divisible by 15.',
      'Work End Time is invalid.  Minutes must be divisible by 15.',
    ],
  ],
  ['no time worked', work('08:00', '08:00', { Activity: 'A&B' }), ['A&amp;B duration cannot be 0.']],
  ['an end 30 minutes ahead', work('08:00', '18:30'), []],
  ['an end 45 minutes ahead', work('08:00', '18:45'), ['Completed Time cannot be in the future.']],
  ['an end after midnight', work('20:00', '01:00'), ['Completed Time cannot be in the future.']],
])('%s', (_, time, texts) => expect(textsOf(time)).toEqual(texts));

test('the grid holds only while there is one, and unfinished work has its own words', () => {
  AppModel.set('TimeInterval', 0, { silent: true });
  const time = work('08:07', '18:31');
  time.savingPartiallyCompletedTime = true;
  expect([time.isTimeIntervalValid(at('08:07')), textsOf(time)]).toEqual([
    true,
    ['Work Time cannot be in the future.'],
  ]);
});

test('a card gets the texts of the record over its data', () => {
  const data = work('08:00', '09:30', { Odd: 1, DisplayTime: 'old' }).getTemplateData();
  expect(data).toMatchObject({ Odd: 1, DisplayTime: '8:00 AM to 9:30 AM', DisplayDuration: '1:30' });
  expect(data).toMatchObject({ DisplayPay: 'unknown compensation', DisplayPayrollDate: '' });
});

test.each([['an assignment', SJAModel] as const, ['a travel', TravelModel] as const])(
  'whatever zones %s was made in, it goes out in the offset in which it is shown',
  (_, Kind) => {
    const BreakTimes = [{ BeginTime: '2024-05-14T11:00:00-04:00', EndTime: '2024-05-14T10:30:00-05:00' }];
    const begin = '2024-05-14T00:30:20-04:00';
    const work = new Kind({ BeginDate: begin, BeginTime: begin, EndTime: '2024-05-14T10:45:07-05:00', BreakTimes });
    const { BeginDate, BeginTime, EndTime, BreakTimes: breaks } = work.toJSON();
    expect([BeginDate, BeginTime, EndTime]).toEqual([
      '2024-05-13T23:30:20-05:00',
      '2024-05-13T23:30:20-05:00',
      '2024-05-14T10:45:07-05:00',
    ]);
    expect(breaks).toEqual([expect.objectContaining({ BeginTime: '2024-05-14T10:00:00-05:00' })]);
  },
);

test('a picked day stays the same day in another zone', () => {
  const time = new timeBase({ BeginDate: '2024-05-14T00:00:00-04:00', BeginTime: at('08:00'), EndTime: at('09:00') });
  expect([time.DisplayDate(), time.BeginDateTime()]).toEqual(['05/14/2024', '2024-05-14T08:00:00-05:00']);
  expect(time.toJSON().BeginDate).toBe('2024-05-14T00:00:00-05:00');
});

test.each([
  ['-06:00', '23:15', '05/15/2024', '12:15 AM'],
  ['-04:00', '00:15', '05/13/2024', '11:15 PM'],
  ['-06:00', '12:15', '05/14/2024', '1:15 PM'],
])('a day that was picked in the zone %s goes with its begin at %s', (zone, begin, day, time) => {
  const stored = { BeginDate: `${DAY}${zone}`, BeginTime: `${at(begin, '2024-05-20')}${zone}`, EndTime: '' }; // entered later
  for (const read of [new SJAModel(stored), new AdminTimeModel(stored)] as timeBase[]) {
    for (const each of [read, new timeBase(read.toJSON()), read.clone()]) {
      expect([FormatDate(each.get('BeginDate')), each.DisplayTime()]).toEqual([day, time]);
    }
  }
});
