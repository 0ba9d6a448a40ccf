import dayjs from 'dayjs';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { clock } from '../../lib/clock';
import { connection } from '../../lib/connection';
import type { Input } from '../../lib/record';
import { openRecordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import type { StoreJobAssignment } from '../../models/assignment';
import { CallReportModel } from '../../models/callreport';
import { EmployeeModel } from '../../models/employee';
import { type Punch, PunchModel } from '../../models/punch';
import { UserModel } from '../../models/user';
import type { ValidationMessage } from '../../models/validation-message';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { PunchPoll } from '../../offline/punch-poll';
import { popups } from '../../services/screen';
import { createNewPunch } from './punch-recording';
import { replayPunches, takeWork } from './punch-replay';
import { WorkTimeNewView, type WorkTimeOptions } from './work-time';

vi.mock('./punch-recording', () => ({ createNewPunch: vi.fn(), displayLocationAlerts: vi.fn() }));

const DAY = '2024-05-14T';
const at = (time: string) => `${DAY}${time}-05:00`;
const moveTo = (time: string) => vi.spyOn(clock, 'now').mockReturnValue(new Date(at(time)));
let tick: () => void;

beforeAll(async () => {
  openRecordStore({ version: 1, stores: ['App', 'User', 'Punches'], secrets: [] });
  await loadLocalizedStrings('en');
});
beforeEach(() => {
  Object.assign(connection, { serviceRoot: '/', request: vi.fn(async () => ({})) });
  AppModel.set({
    OnlineState: true,
    calendarEmployeeNo: null,
    Features: { TimeInterval: '15', TimeBreakMinLimit: '15', TimeBreakMinWarning: '30' },
  });
  UserModel.set('Employee', new EmployeeModel({ PK: 42 }));
  vi.mocked(createNewPunch).mockClear();
  vi.spyOn(clock, 'setInterval').mockImplementation((job, ms) => {
    if (ms === 350) tick = job;
    return 1;
  });
});

function open(data: Input<StoreJobAssignment> = {}, options: Partial<WorkTimeOptions> = {}) {
  const lists = { BreakTimes: [], AdminTimes: [], Punches: [] };
  const CallReport = new CallReportModel({
    StoreJobNo: 1,
    Assignments: [{ PK: 7, EmployeeNo: 42, ...lists, ...data }],
  });
  const model = CallReport.get('Assignments').models[0];
  const block = new WorkTimeNewView({ model, CallReport, StartStopAllowed: true, ...options });
  block.render();
  return { block, model, CallReport };
}

function press(view: { el: HTMLElement }, name: string) {
  const buttons = [...view.el.querySelectorAll('button')];
  const button = buttons.find(each => (each.getAttribute('aria-label') ?? each.textContent)?.trim() === name);
  if (!button) throw new Error(`No "${name}" in ${view.el.textContent}`);
  button.click();
}

async function answer(name: string) {
  const box = await vi.waitUntil(() => popups.open);
  const text = box.el.querySelector('.message')?.textContent ?? '';
  press(box, name);
  await vi.waitUntil(() => !popups.open);
  return text;
}

const shownTime = ({ el }: WorkTimeNewView) => el.querySelector('[role=timer]')?.textContent;
const hasButton = ({ el }: WorkTimeNewView, name: string) =>
  [...el.querySelectorAll('button')].some(({ textContent }) => textContent?.trim() === name);
const punched = () =>
  vi.mocked(createNewPunch).mock.calls.map(([, , time, cause]) => [cause, dayjs(time).format('H:mm:ss')]);

test('start, break and stop record their times and punches, and the clock is right after any pause', async () => {
  moveTo('10:07:45');
  const former = { PK: -1, BeginTime: '2024-05-13T11:00:00', EndTime: '2024-05-13T11:30:00' }; // its hours were cleared
  const { block, model, CallReport } = open({ BreakTimes: [former] });
  const heard = vi.fn();
  CallReport.on('statechange', heard);
  press(block, 'Start Work');
  expect(model.get('BeginDate')).toBe(at('10:00:45'));
  expect(model.get('BeginTime')).toBe(at('10:00:45'));
  expect(heard).toHaveBeenCalled();

  moveTo('12:07:46');
  tick();
  expect(shownTime(block)).toBe('02:00:01');
  press(block, 'Begin Meal Break');
  expect(hasButton(block, 'Stop Work')).toBe(false);

  moveTo('12:37:46');
  tick();
  expect(shownTime(block)).toBe('02:00:01');
  press(block, 'End Meal Break');
  moveTo('13:08:10');
  tick();
  expect(shownTime(block)).toBe('02:30:25');

  press(block, 'Stop Work');
  await vi.waitUntil(() => model.get('EndTime'));
  expect(model.get('EndTime')).toBe(at('13:15:10'));
  expect([shownTime(block), block.currentlyWorking()]).toEqual(['02:45', false]);
  expect(model.DisplayDuration()).toBe('2:45'); // as its card will tell
  expect(punched()).toEqual([
    ['Start Work Punch', '10:07:45'],
    ['Begin Meal Break Punch', '12:07:46'],
    ['End Meal Break Punch', '12:37:46'],
    ['Stop Work Punch', '13:08:10'],
  ]);
});

test('a break that the firm has planned is taken off the work, and neither ends nor moves it', async () => {
  moveTo('10:00:00');
  const { block, model } = open({ BreakTimes: [{ PK: 1, BeginTime: at('12:00:00'), EndTime: at('12:30:00') }] });
  press(block, 'Start Work');
  moveTo('12:16:00');
  press(block, 'Stop Work');
  await vi.waitUntil(() => model.get('EndTime'));
  expect(model.get('EndTime')).toBe(at('12:15:00'));
  model.set('EndTime', at('13:00:00'));
  expect(model.Duration()).toBe(150);
});

test('a break punched right after the start or right before the stop lies inside the work', async () => {
  moveTo('10:08:10');
  const { block, model } = open();
  const takeBreak = (begin: string, end: string) => {
    moveTo(begin);
    press(block, 'Begin Meal Break');
    moveTo(end);
    tick();
    press(block, 'End Meal Break');
  };
  press(block, 'Start Work');
  takeBreak('10:12:00', '10:42:00');
  moveTo('11:42:10');
  tick();
  expect([shownTime(block), model.get('BeginTime')]).toEqual(['01:04:00', at('10:00:10')]);

  takeBreak('12:07:00', '12:37:00');
  press(block, 'Stop Work');
  await vi.waitUntil(() => model.get('EndTime'));
  expect([shownTime(block), model.get('EndTime')]).toEqual(['01:45', at('12:45:00')]);
  const messages: ValidationMessage[] = [];
  model.beforeUpdate(messages);
  expect(messages).toEqual([]);
});

test('work that follows on other work begins at its end, though that was rounded up', () => {
  moveTo('12:37:10');
  const start = (LastAllowedStartStopBeginDateTime: string) => {
    const { block, model } = open({}, { LastAllowedStartStopBeginDateTime });
    press(block, 'Start Work');
    return model.get('BeginTime');
  };
  expect([at('12:30:00'), at('12:45:00'), at('13:00:00')].map(start)).toEqual([
    at('12:30:10'),
    at('12:45:00'),
    at('12:30:10'),
  ]);
});

test('a break right after the start leads into no other work', () => {
  moveTo('12:39:10');
  const { block, model } = open({}, { LastAllowedStartStopBeginDateTime: at('12:45:00') });
  press(block, 'Start Work');
  moveTo('12:41:10');
  press(block, 'Begin Meal Break');
  moveTo('13:11:20');
  tick();
  press(block, 'End Meal Break');
  const [taken] = model.get('BreakTimes').models;
  const times = [model.get('BeginTime'), taken.get('BeginTime'), taken.get('EndTime')];
  expect(times.map(time => time?.slice(11, 16))).toEqual(['12:45', '12:45', '13:11']);
});

test('a begin that is typed while a break is on moves neither itself nor the end', async () => {
  moveTo('08:00:00');
  const { block, model } = open();
  press(block, 'Start Work');
  moveTo('09:00:00');
  press(block, 'Begin Meal Break');
  moveTo('11:00:00');
  tick();
  model.set({ BeginDate: at('10:00:00'), BeginTime: at('10:00:00') });
  press(block, 'End Meal Break');
  press(block, 'Stop Work');
  await vi.waitUntil(() => model.get('EndTime'));
  expect([model.get('BeginTime'), model.get('EndTime')]).toEqual([at('10:00:00'), at('11:00:00')]);
});

test('in the hour that autumn repeats, work and breaks are as long as they were', async () => {
  const night = (time: string) => vi.spyOn(clock, 'now').mockReturnValue(new Date(`2024-11-03T${time}`));
  night('00:00:00-05:00');
  const { block, model } = open();
  press(block, 'Start Work');
  night('01:40:10-05:00');
  press(block, 'Begin Meal Break');
  night('01:10:10-06:00');
  tick();
  press(block, 'End Meal Break');
  night('03:00:00-06:00');
  press(block, 'Stop Work');
  await vi.waitUntil(() => model.get('EndTime'));
  expect(shownTime(block)).toBe('02:30');
  const messages: ValidationMessage[] = [];
  model.beforeUpdate(messages);
  expect(messages).toEqual([]);

  night('01:40:10-05:00');
  const short = open();
  press(short.block, 'Start Work');
  night('01:25:00-06:00');
  press(short.block, 'Stop Work');
  await vi.waitUntil(() => short.model.get('EndTime'));
  expect(short.model.DisplayTime()).toBe('12:45 AM to 1:30 AM');
  const restore = (...presses: string[]) => {
    const punches = presses.map(press => {
      const [, Cause, time] = press.match(/(.*) (.*)/) ?? [];
      return new PunchModel({
        Cause: `${Cause} Punch`,
        Location: { ClientDateTime: `2024-11-03T${time}` },
      } as Input<Punch>);
    });
    takeWork(short.model, replayPunches(punches, short.block.grid, 15));
    return short.model.DisplayDuration();
  };
  expect(restore('Start Work 01:40:10-05:00', 'Stop Work 01:25:00-06:00')).toBe('0:45');
  const first = ['Begin Meal Break 01:10:10-05:00', 'End Meal Break 01:20:10-05:00'];
  const second = ['Begin Meal Break 01:50:10-05:00', 'End Meal Break 01:05:10-06:00'];
  expect(restore('Start Work 00:00:00-05:00', ...first, ...second, 'Stop Work 03:00:00-06:00')).toBe('2:35');
});

test.each([
  ['01:02:10-06:00', '01:50:10-06:00', '1:00 AM to 1:45 AM'],
  ['01:25:20-05:00', '01:29:30-06:00', '12:30 AM to 1:30 AM'],
])(
  'work that ends in the hour that autumn repeats, from %s to %s, is paid as long as it was',
  async (from, to, shown) => {
    const night = (time: string) => vi.spyOn(clock, 'now').mockReturnValue(new Date(`2024-11-03T${time}`));
    night(from);
    const { block, model } = open();
    press(block, 'Start Work');
    night(to);
    press(block, 'Stop Work');
    await vi.waitUntil(() => model.get('EndTime'));
    expect(model.DisplayTime()).toBe(shown);
  },
);

test('a start that is not allowed does nothing, and one on a typed date keeps its times', () => {
  moveTo('10:00:00');
  expect(hasButton(open({}, { StartStopAllowed: false }).block, 'Start Work')).toBe(false);
  const { block, model } = open({ BeginDate: at('09:00:00'), BeginTime: at('09:00:00') });
  press(block, 'Start Work');
  expect(model.get('BeginTime')).toBe(at('09:00:00'));
});

test.each([
  ['10:09:05', '00:00'], // which is no day of work
  ['10:15:09', '00:00'],
  ['10:16:10', '00:15'],
  ['10:22:00', '00:15'],
  ['10:23:00', '00:15'],
])('work from 10:08:10 to %s, on a grid of a quarter of an hour, took %s', async (stop, expected) => {
  moveTo('10:08:10');
  const { block, model } = open();
  press(block, 'Start Work');
  moveTo(stop);
  press(block, 'Stop Work');
  await vi.waitUntil(() => model.get('EndTime'));
  expect(shownTime(block)).toBe(expected);
});

test('work below the minimum of its job asks first, and stops at the time of the tap', async () => {
  moveTo('10:00:00');
  const { block, model } = open({ Duration: 60, JobInfo: { InstoreMinPercent: 0.8 } });
  press(block, 'Start Work');
  moveTo('10:30:00');
  press(block, 'Stop Work');
  const text = await answer('Cancel');
  expect(text).toContain('duration is 0 hours, 30 minutes, the expected assignment duration is 0 hours, 48 minutes');
  expect(text).toContain('As a reminder');
  expect(block.currentlyWorking()).toBe(true);

  press(block, 'Stop Work');
  moveTo('10:44:00');
  await answer('OK');
  await vi.waitUntil(() => model.get('EndTime'));
  expect(model.get('EndTime')).toBe(at('10:30:00'));
  expect(punched().at(-1)).toEqual(['Stop Work Punch', '10:30:00']);
});

test('exactly the minimum stops without a question', async () => {
  moveTo('10:00:00');
  const { block } = open({ Duration: 180, JobInfo: { InstoreMinPercent: 0.55 } });
  press(block, 'Start Work');
  moveTo('11:39:00');
  press(block, 'Stop Work');
  await vi.waitUntil(() => !block.currentlyWorking());
});

test('a short break asks, and ends at the time of the tap; a cancelled one counts as work', async () => {
  moveTo('10:00:00');
  const { block, model } = open();
  press(block, 'Start Work');
  moveTo('11:00:00');
  press(block, 'Begin Meal Break');
  moveTo('11:29:59');
  tick();
  press(block, 'End Meal Break');
  moveTo('11:31:00');
  expect(await answer('OK')).toContain('only 29 minutes');
  await vi.waitUntil(() => !block.isOnBreak);
  const [ended] = model.get('BreakTimes').models;
  expect([ended.get('PK'), ended.get('EndTime'), ended.get('SuppressBreakMinLimitValidation')]).toEqual([
    -1,
    at('11:29:59'),
    true,
  ]);

  moveTo('12:00:00');
  press(block, 'Begin Meal Break');
  moveTo('12:10:00');
  tick();
  expect(hasButton(block, 'End Meal Break')).toBe(false);
  press(block, 'Cancel Meal Break');
  await answer('OK');
  await vi.waitUntil(() => !block.isOnBreak);
  expect(model.get('BreakTimes').length).toBe(1);
  expect(shownTime(block)).toBe('01:40:01');
  expect(punched().at(-1)).toEqual(['Cancel Meal Break Punch', '12:10:00']);
});

test('without its end, finished work goes on from its begin; without its date it does not', () => {
  moveTo('13:00:00');
  const times = { BeginDate: at('10:00:00'), BeginTime: at('10:00:00'), EndTime: at('12:00:00') };
  const { block, CallReport } = open(times, { mode: 'edit' });
  press(block, 'Clear Date:');
  expect(block.currentlyWorking()).toBe(false);

  const other = open(times, { mode: 'edit' });
  press(other.block, 'Clear End Time:');
  expect(other.CallReport.currentStartTime?.format('H:mm')).toBe('10:00');
  expect([shownTime(other.block), punched()]).toEqual(['03:00:00', []]);
  expect(CallReport.currentStartTime).toBeNull();
});

test('work that was stopped by mistake goes on at once, though its begin was rounded up', async () => {
  moveTo('10:08:10');
  const { block, model, CallReport } = open();
  press(block, 'Start Work');
  moveTo('10:09:00');
  press(block, 'Stop Work');
  await vi.waitUntil(() => model.get('EndTime'));
  block.mode = 'edit';
  block.render();
  press(block, 'Clear End Time:');
  expect(CallReport.currentStartTime?.format('H:mm')).toBe('10:09');
});

test('breaks can be added one at a time, and emptied as far as the work allows', () => {
  moveTo('13:00:00');
  const breaks = [
    { PK: 5, BeginTime: at('10:00:00'), EndTime: at('10:30:00') },
    { PK: 6, BeginTime: null, EndTime: null },
    { PK: 7, BeginTime: at('11:00:00'), EndTime: at('11:20:00') },
  ];
  const { block, model, CallReport } = open({ BreakTimes: breaks }, { mode: 'edit' });
  const clearable = () =>
    [...block.el.querySelectorAll('.meal-break')].map(row => row.querySelectorAll('.clear').length);
  expect(clearable()).toEqual([2, 2]);

  const add = block.el.querySelector('#btnAddBreak') as HTMLButtonElement;
  add.click();
  expect([clearable(), add.disabled]).toEqual([[2, 2, 0], true]);
  const added = model.get('BreakTimes').at(-1);
  expect([added?.get('PK'), added?.get('FromEditmode')]).toEqual([-1, true]);
  added?.set({ BeginTime: at('12:00:00'), EndTime: at('12:30:00') });
  expect(add.disabled).toBe(false);

  model.get('BreakTimes').remove(added ?? []);
  CallReport.currentStartTime = dayjs(at('09:00:00'));
  block.render();
  expect(clearable()).toEqual([0, 1]);
});

const punch = (PK: number, Type: Punch['Type'], Cause: Punch['Cause'], time: string) => ({
  PK,
  TimeNo: 7,
  Type,
  Cause,
  Location: { ClientDateTime: at(time) },
});

test('a stop that still waits for the web service ends the work that is given back', async () => {
  moveTo('12:00:00');
  UserModel.set('RDUserNo', 1);
  const stop = new PunchModel(punch(2, 'Stop', 'Stop Work Punch', '11:00:00'));
  PunchPoll.push(stop);
  const { block, model } = open({ Punches: [punch(1, 'Start', 'Start Work Punch', '10:00:00')] });
  const restored = block.attemptPunchRestore();
  await answer('Yes');
  await restored;
  PunchPoll.pop(stop);
  expect([model.get('EndTime'), block.currentlyWorking()]).toEqual([at('11:00:00'), false]);
});

test('the punches of an application that was killed give back its work, once', async () => {
  moveTo('12:00:00');
  const Punches = [
    punch(1, 'Start', 'Start Work Punch', '10:07:45'),
    punch(2, 'Stop', 'Begin Meal Break Punch', '11:50:00'),
  ];
  const { block, model, CallReport } = open({ Punches });
  const restored = block.attemptPunchRestore();
  await answer('Yes');
  await restored;
  expect([model.get('BeginTime'), model.get('EndTime'), model.get('IsDirty')]).toEqual([at('10:00:45'), '', true]);
  expect(CallReport.currentStartTime?.format('H:mm:ss')).toBe('10:07:45');
  expect([block.isOnBreak, shownTime(block)]).toEqual([true, '01:42:15']);

  await open({ Punches }, { PunchRestoreAttempted: true }).block.attemptPunchRestore();
  expect(popups.open).toBeUndefined();
});

test('opting in is offered while the calendar is the own one', () => {
  AppModel.set('Features', { Allow_Start_Stop_GeoLoc_Collection: '1' });
  UserModel.set('Employee', new EmployeeModel({ PK: 42, GeoLocOptInMethod: 'Employee Opt In' }));
  const { block } = open();
  expect(hasButton(block, 'Opt In')).toBe(true);
  AppModel.set('calendarEmployeeNo', 43);
  block.render();
  expect(hasButton(block, 'Opt In')).toBe(false);
});
