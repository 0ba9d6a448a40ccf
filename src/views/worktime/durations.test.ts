import dayjs from 'dayjs';
import { expect, test } from 'vitest';
import { SJAModel } from '../../models/assignment';
import { FormatOffsetDateTime } from '../../services/format';
import { breakSeconds, clockText, roundToInterval, workSeconds } from './durations';

/** Times of 14 May, those of the day after from "24:00" on. */
const at = (time?: string) => {
  if (!time) return '';
  const [hour, minute, second = 0] = time.split(':').map(Number);
  return FormatOffsetDateTime(new Date(2024, 4, 14, hour, minute, second));
};

interface Work {
  begin?: string;
  end?: string;
  breaks?: [string, string?][];
  started?: string;
  now?: string;
}

function worked({ begin, end, breaks = [], started, now = '30:00' }: Work) {
  const BreakTimes = breaks.map(([from, to], index) => ({ PK: -1 - index, BeginTime: at(from), EndTime: at(to) }));
  const sja = new SJAModel({ BeginDate: at(begin), BeginTime: at(begin), EndTime: at(end), BreakTimes });
  return clockText(workSeconds(sja, started ? dayjs(at(started)) : null, at(now)), true);
}

test.each([
  ['10:07:45', 15, '10:00:45'],
  ['10:07:29', 5, '10:05:29'],
  ['10:08:10', 15, '10:15:10'],
  ['10:53:20', 15, '11:00:20'],
  ['23:53:00', 15, '00:00:00'],
  ['10:07:45', 0, '10:07:45'],
])('%s on a grid of %i minutes is %s', (time, interval, expected) => {
  expect(roundToInterval(at(time), interval).format('HH:mm:ss')).toBe(expected);
});

test.each<[string, Work, string]>([
  ['nothing recorded', {}, '00:00:00'],
  ['a begin alone', { begin: '8:00' }, '00:00:00'],
  ['whole minutes once it is over', { begin: '8:00:50', end: '9:24:10' }, '01:24:00'],
  ['an end typed in the minute of the begin', { begin: '10:15:10', end: '10:15' }, '00:00:00'],
  ['a night with a break after midnight', { begin: '23:00', end: '25:00', breaks: [['24:10', '24:40']] }, '01:30:00'],
  [
    'breaks in any order, one over midnight',
    {
      begin: '20:00',
      end: '26:00',
      breaks: [
        ['25:00', '25:30'],
        ['23:50', '24:20'],
      ],
    },
    '05:00:00',
  ],
  ['a break before it began', { started: '8:00', breaks: [['7:00', '7:30']], now: '9:00' }, '01:00:00'],
  ['seconds while it runs', { begin: '10:00:45', started: '10:07:45', now: '11:07:50' }, '01:00:05'],
  ['a start that was rounded up', { begin: '10:15:10', started: '10:08:10', now: '10:08:20' }, '00:00:10'],
  ['a break that is on', { begin: '10:00', started: '10:00', breaks: [['11:00:05']], now: '11:20' }, '01:00:05'],
  [
    'a second break that is on',
    { begin: '10:00', started: '10:00', breaks: [['11:00', '11:30'], ['12:00']], now: '12:20' },
    '01:30:00',
  ],
  [
    'work after a break, over midnight',
    { begin: '22:00', started: '22:00', breaks: [['23:50', '24:20']], now: '24:30:01' },
    '02:00:01',
  ],
  [
    'work taken up again after an earlier end',
    {
      begin: '8:00',
      end: '12:00',
      started: '13:00',
      breaks: [
        ['12:00', '13:00'],
        ['14:00', '14:30'],
      ],
      now: '15:00',
    },
    '05:30:00',
  ],
])('%s', (_, work, expected) => {
  expect(worked(work)).toBe(expected);
});

test('times that were picked on a later day count on the work date', () => {
  const sja = new SJAModel({ BeginDate: '2024-05-10T00:00:00', BeginTime: at('22:00'), EndTime: at('1:30') });
  expect(workSeconds(sja, null, at('12:00'))).toBe(3.5 * 3600);
});

test('on the nights when the clocks change, running work counts as long as it is, recorded work by the clock', () => {
  const hours = (BeginTime: string, EndTime: string) => {
    const started = new SJAModel({ BeginDate: BeginTime, BeginTime });
    const ended = new SJAModel({ BeginDate: BeginTime, BeginTime, EndTime });
    return [workSeconds(started, dayjs(BeginTime), EndTime), workSeconds(ended, null, EndTime)].map(
      each => each / 3600,
    );
  };
  expect(hours('2024-03-10T00:30:00-06:00', '2024-03-10T03:30:00-05:00')).toEqual([2, 3]);
  expect(hours('2024-11-03T00:30:00-05:00', '2024-11-03T03:30:00-06:00')).toEqual([4, 3]);
  const breaks = [true, false].map(isOn =>
    breakSeconds('2024-11-03T00:45:00-05:00', '2024-11-03T01:15:00-06:00', isOn),
  );
  expect(breaks).toEqual([90 * 60, 30 * 60]);
  const second = '2024-11-03T01:08:10-06:00';
  expect(FormatOffsetDateTime(roundToInterval(second, 15))).toBe('2024-11-03T01:15:10-06:00');
  expect(FormatOffsetDateTime(roundToInterval('2024-11-03T01:53:00-05:00', 15))).toBe('2024-11-03T01:45:00-05:00');
});
