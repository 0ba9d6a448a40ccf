import type dayjs from 'dayjs';
import { beforeEach, expect, test } from 'vitest';
import { connection } from '../../lib/connection';
import { AppModel } from '../../models/app';
import { SJAModel } from '../../models/assignment';
import { type Punch, PunchModel } from '../../models/punch';
import { FormatOffsetDateTime } from '../../services/format';
import { getPunches, punchesAreEligibleForRestore, replayPunches } from './punch-replay';

const causes = {
  start: ['Start', 'Start Work Punch'],
  stop: ['Stop', 'Stop Work Punch'],
  begin: ['Stop', 'Begin Meal Break Punch'],
  end: ['Start', 'End Meal Break Punch'],
  cancel: ['Start', 'Cancel Meal Break Punch'],
  periodic: ['Periodic', null],
} as const satisfies Record<string, [Punch['Type'], Punch['Cause']]>;

const at = (time: string) => {
  const [hour, minute, second = '00'] = time.split(':');
  return `2024-05-14T${hour.padStart(2, '0')}:${minute}:${second}-05:00`;
};

/** "start 8:00, stop 12:00" */
const punches = (text: string, TimeNo = 7) =>
  text.split(', ').map(each => {
    const [name, time] = each.split(' ');
    const [Type, Cause] = causes[name as keyof typeof causes];
    return new PunchModel({ TimeNo, Type, Cause, Location: { ClientDateTime: at(time) } });
  });

beforeEach(() => {
  connection.isOnline = () => true;
  AppModel.set('Features', { TimeInterval: '15' });
});

const NOW = '2024-05-15T08:00:00-05:00';

test.each<[string, boolean, { now?: string; last?: string; Status?: 'Completed' }?]>([
  ['start 8:00, periodic 9:00, stop 12:00', true],
  ['start 8:00, begin 9:00, cancel 9:05, begin 10:00, end 10:30', true],
  ['periodic 9:00', true],
  ['stop 9:00', false],
  ['start 9:00, start 10:00', false],
  ['start 9:00, stop 10:00, end 10:30', false],
  ['start 9:00, begin 10:00, end 10:30, stop 11:00, start 12:00', true],
  ['start 8:00', false, { now: '2024-05-15T08:00:01-05:00' }],
  ['start 9:01', true, { last: at('9:15') }], // the other work ended at 9:00, or a little later
  ['start 8:59', false, { last: at('9:15') }],
  ['start 9:00', false, { Status: 'Completed' }],
])('%s may be restored: %s', (text, expected, { now = NOW, last, Status } = {}) => {
  const sja = new SJAModel({ PK: 7, Status });
  expect(punchesAreEligibleForRestore(sja, punches(text), new Date(now), last)).toBe(expected);
});

test('hours that are there, maybe corrected, are not replaced by their punches, but by later ones', () => {
  const hours = { BeginDate: at('8:00'), BeginTime: at('7:30'), EndTime: at('12:00') };
  const isRestorable = (text: string) =>
    punchesAreEligibleForRestore(new SJAModel(hours), punches(text), new Date(at('18:00')));
  const lists = ['start 8:00, stop 16:00', 'start 12:05, stop 12:06', 'start 8:00, stop 12:07, start 13:00'];
  expect(lists.map(isRestorable)).toEqual([false, false, true]);
});

test('work that was saved offline is not restored, nor is work without punches', () => {
  const isRestorable = (list: PunchModel[], IsDirty = true) =>
    punchesAreEligibleForRestore(new SJAModel({ IsBeingSaved: true, IsDirty }), list, new Date(NOW));
  expect([isRestorable(punches('start 9:00')), isRestorable([])]).toEqual([true, false]);
  connection.isOnline = () => false;
  expect(isRestorable(punches('start 9:00'))).toBe(false);
  expect(isRestorable(punches('start 9:00'), false)).toBe(true); // only a receipt was saved
});

test.each<[string, string]>([
  ['start 8:07, stop 12:08', '8:00-12:15 stopped'],
  ['start 8:08, stop 8:09', '8:15-8:15 stopped'],
  ['start 8:08, stop 8:20', '8:15-8:30 stopped'],
  ['start 8:07, begin 9:01, cancel 9:05, begin 10:01, end 10:32', '8:00- 10:01-10:32 working since 8:07'],
  ['start 8:00, begin 9:01', '8:00- 9:01- working since 8:00'],
  ['start 8:00, begin 9:01, cancel 9:05', '8:00- working since 8:00'],
  ['start 8:00, stop 12:00, periodic 12:10', '8:00-12:00 stopped'],
  ['start 8:00, stop 12:00, start 12:45, stop 17:00', '8:00-17:00 12:00-12:45 stopped'],
  ['start 8:00, stop 12:00, start 12:30, stop 17:00', '8:00-17:00 12:00-12:30 stopped'],
  ['start 8:00, stop 12:00, start 12:15, stop 17:00', '8:00-17:00 stopped'],
  ['start 8:00, stop 12:06, start 12:24, stop 17:00', '8:00-17:00 stopped'],
  ['start 8:00, stop 9:00, start 9:05', '8:00- working since 8:00'],
  ['start 8:07, stop 12:00, start 12:45', '8:00- 12:00-12:45 working since 8:07'],
  [
    'start 10:08, begin 10:12, end 10:42, begin 12:07, end 12:37, stop 12:37',
    '10:00-12:45 10:12-10:42 12:07-12:37 stopped',
  ],
  ['start 8:00, stop 9:00, start 9:53, begin 9:56, end 10:26, stop 11:38', '8:00-11:45 9:00-9:56 9:56-10:26 stopped'],
  ['start 7:37, stop 8:30', '7:45-8:30 stopped'], // other work lasts until 7:45
  ['start 7:37, begin 7:40, end 8:10, stop 8:30', '7:45-8:30 7:45-8:10 stopped'],
  ['start 7:30:30, stop 8:30', '7:45-8:30 stopped'],
  ['start 8:00, begin 12:07:10, end 12:37:20, stop 12:37:50', '8:00-12:45 12:07-12:37 stopped'],
  ['periodic 9:00', '-'],
])('%s gives %s', (text, expected) => {
  const { begin, end, breaks, startTime } = replayPunches(punches(text), { interval: 15, otherEnd: at('7:45') }, 30);
  const write = (time?: dayjs.Dayjs) => time?.format('H:mm') ?? '';
  const spans = [{ begin, end }, ...breaks].map(span => `${write(span.begin)}-${write(span.end)}`);
  const state = startTime === null ? ['stopped'] : startTime ? [`working since ${write(startTime)}`] : [];
  expect([...spans, ...state].join(' ')).toBe(expected);
});

test('queued punches of the assignment join its own once, in the order of real time', () => {
  const sja = new SJAModel({ PK: 7, Punches: punches('stop 12:00, start 8:00') });
  const utc = new PunchModel({ TimeNo: 7, Type: 'Stop', Location: { ClientDateTime: '2024-05-14T17:00:00+00:00' } });
  const queued = [utc, ...punches('periodic 9:00'), ...punches('start 10:00', 8)];
  const found = getPunches(sja, queued).map(punch => FormatOffsetDateTime(punch.get('Location').get('ClientDateTime')));
  expect(found).toEqual([at('8:00'), at('9:00'), at('12:00')]);
});
