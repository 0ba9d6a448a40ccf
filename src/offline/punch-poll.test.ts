import dayjs from 'dayjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { clock } from '../lib/clock';
import { connection } from '../lib/connection';
import { FailedResponse } from '../lib/http';
import { openRecordStore, recordStore } from '../lib/record-store';
import { AppModel } from '../models/app';
import { PunchModel } from '../models/punch';
import { UserModel } from '../models/user';
import { PunchPollView } from './punch-poll';

openRecordStore({ version: 1, stores: ['Punches', 'CallReport', 'User', 'App'], secrets: [] });
connection.serviceRoot = 'svc/';

const NOON = dayjs('2024-07-04T12:00:03-05:00');
const warning = { IsError: false, IsWarning: true, Message: 'Early' };

let now: dayjs.Dayjs;
let tick: () => unknown;
let request: ReturnType<typeof vi.fn>;
let queue: PunchPollView;

const make = (ClientDateTime = '2024-07-04T12:00:00-05:00', more: object = {}) =>
  new PunchModel({ TimeNo: 7, Type: 'Start', hasValidationError: false, Location: { ClientDateTime }, ...more });

/** Lets the timer come round, and whatever it started end. */
async function pass(time = now.add(1, 'hour')) {
  now = time;
  await tick();
}

beforeEach(async () => {
  now = NOON;
  vi.spyOn(clock, 'now').mockImplementation(() => now.toDate());
  vi.spyOn(clock, 'setInterval').mockImplementation(job => {
    tick = job;
    return 1;
  });
  request = vi.fn(async () => ({ SaveSucceeded: true, PK: 90 }));
  connection.request = request as typeof connection.request;
  AppModel.set('Features', { Mobile_App_PunchPollIntervalMinutes: '5' }, { silent: true });
  UserModel.set('RDUserNo', 1, { silent: true });
  await recordStore.clear(['Punches', 'CallReport']);
  queue = new PunchPollView();
});

test('what one run leaves the next one sends, for the user who made it alone, and only once', async () => {
  queue.push(make());
  queue.keep(make('2024-07-04T12:30:00-05:00')); // the application dies before its first answer
  const next = new PunchPollView();
  await next.load();

  UserModel.set('RDUserNo', 2, { silent: true });
  await pass();
  expect(request).not.toHaveBeenCalled();
  UserModel.set('RDUserNo', 1, { silent: true });
  await pass();
  expect(request.mock.calls.map(([method, address]) => `${method} ${address}`)).toEqual(
    Array(2).fill('POST svc/punch/'),
  );
  expect(request.mock.calls[0][2]).toMatchObject({ TimeNo: 7, Type: 'Start', IgnoreWarnings: true });

  const last = new PunchPollView();
  await last.load();
  expect(last.PunchPolls).toEqual([]);
});

test('nothing more is sent once another user logs in', async () => {
  request.mockImplementationOnce(async () => {
    UserModel.set('RDUserNo', 2, { silent: true });
    return { SaveSucceeded: true };
  });
  queue.push(make());
  queue.push(make('2024-07-04T12:30:00-05:00'));
  await pass();
  expect(request).toHaveBeenCalledOnce();
  expect(queue.PunchPolls).toHaveLength(1);
});

test('an attempt is due once its time is over, whatever is queued meanwhile', async () => {
  queue.push(make());
  now = NOON.add(4, 'minute');
  queue.push(make('2024-07-04T12:04:00-05:00'));
  await pass(NOON.add(5, 'minute'));
  expect(request).not.toHaveBeenCalled();
  await pass(NOON.add(5, 'minute').add(1, 'millisecond'));
  expect(request).toHaveBeenCalledTimes(2);
  await pass();
  expect(queue.isStartedPolling).toBe(false);
});

test.each<[string, () => object, number]>([
  ['findings stop the attempts', () => ({ SaveSucceeded: false, ValidationMessages: [warning] }), 1],
  ['a refusal without findings does not', () => ({ SaveSucceeded: false, ValidationMessages: [] }), 2],
  [
    'nor does a failure',
    () => {
      throw new FailedResponse(500, 'error');
    },
    2,
  ],
])('%s, and the punch stays', async (_case, answer, attempts) => {
  request.mockImplementation(async () => answer());
  queue.push(make());
  await pass();
  await pass();
  expect(request).toHaveBeenCalledTimes(attempts);
  expect(queue.PunchPolls).toHaveLength(1);
});

test('after a restart punches go out in the order in which they were made, and a failing one holds up none', async () => {
  const at = (time: string, more: object) => make(`2024-07-04T${time}:00-05:00`, more);
  queue.push(at('08:05', { Type: 'Start' }));
  queue.push(at('09:45', { Type: 'Stop' }));
  queue.push(at('08:35', { Type: 'Stop' }));
  queue.push(at('09:10', { Type: 'Start' }));
  queue.push(at('09:00', { TimeNo: 8 }));
  const next = new PunchPollView();
  await next.load();

  request.mockImplementationOnce(async () => {
    throw new FailedResponse(500, 'error');
  });
  const times = () => request.mock.calls.splice(0).map(([, , body]) => body.Location.ClientDateTime.slice(11, 16));
  await pass();
  expect(times()).toEqual(['08:05', '08:35', '09:00', '09:10', '09:45']);
  await pass();
  expect(times()).toEqual(['08:05']);
});

test('a clock that was ahead holds nothing back', async () => {
  now = NOON.add(1, 'day');
  queue.push(make());
  await pass(NOON);
  expect(request).toHaveBeenCalledOnce();
});

test('a punch under way is not sent a second time, and a newer copy of it still is', async () => {
  let answer = (_reply: object) => {};
  request.mockImplementationOnce(() => new Promise(resolve => (answer = resolve)));
  const first = make();
  queue.push(first);
  const sending = pass();
  await pass();
  expect(request).toHaveBeenCalledOnce();
  const isWaiting = queue.isWaiting(first);

  const located = make(undefined, { Location: { ClientDateTime: '2024-07-04T12:00:00-05:00', Latitude: 41 } });
  queue.push(located);
  answer({ SaveSucceeded: true });
  await sending;
  expect(queue.PunchPolls).toEqual([located]);
  expect([await isWaiting, await queue.isWaiting(located)]).toEqual([false, true]);
});

test('an accepted punch takes its place in the stored call report, beside what was edited meanwhile', async () => {
  const stored = (text: string) => ({
    StoreJobNo: 3,
    Comment: text,
    Assignments: [
      { PK: 7, Punches: [{ Type: 'Start', Location: { ClientDateTime: '2024-07-04T17:00:00Z' } }, { Type: 'Stop' }] },
    ],
  });
  await recordStore.put('CallReport', stored('old'), 3);
  request.mockImplementation(async () => {
    await recordStore.put('CallReport', stored('new'), 3);
    return { SaveSucceeded: true, PK: 90 };
  });
  queue.push(make());
  await pass();
  expect(await recordStore.get('CallReport', 3)).toMatchObject({
    Comment: 'new',
    Assignments: [{ Punches: [{ PK: 90, Type: 'Start' }, { Type: 'Stop' }] }],
  });
  expect(queue.PunchPolls).toEqual([]);
});
