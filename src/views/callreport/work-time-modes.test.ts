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
import { UserModel } from '../../models/user';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { popups } from '../../services/screen';
import type { WorkTimeNewView } from '../worktime/work-time';
import {
  setEditWorkTimeState,
  startStopAllowed,
  trySetEditWorkTimeMode,
  trySetStartStopWorkTimeMode,
} from './work-time-modes';

const at = (time: string) => `2024-05-14T${time}:00-05:00`;

beforeAll(async () => {
  openRecordStore({ version: 1, stores: ['App', 'User'], secrets: [] });
  await loadLocalizedStrings('en');
});
beforeEach(() => {
  Object.assign(connection, { serviceRoot: '/' });
  AppModel.set({ TimeInterval: 15, Features: { TimeInterval: '15' } });
  UserModel.set('Employee', new EmployeeModel({ PK: 42 }));
  vi.spyOn(clock, 'now').mockReturnValue(new Date(at('20:00')));
});

type Data = Input<StoreJobAssignment>;

function pageOf(data: Data, started?: string, lastAllowedStartStopBeginDateTime?: string) {
  const assignment = { PK: 7, EmployeeNo: 42, BreakTimes: [], AdminTimes: [], Punches: [], ...data };
  const model = new CallReportModel({ StoreJobNo: 1, Assignments: [assignment] });
  model.currentStartTime = started ? dayjs(at(started)) : null;
  const startstopView = { render: vi.fn() } as unknown as WorkTimeNewView;
  const sja = model.get('Assignments').models[0];
  return { model, sja, startstopView, lastAllowedStartStopBeginDateTime, isAssemblyReadonly: false, update: vi.fn() };
}

const work = (begin: string, end = ''): Data => ({
  BeginDate: at(begin),
  BeginTime: at(begin),
  EndTime: end && at(end),
});

test.each<[string, Data, boolean, string?]>([
  ['new work', {}, true],
  ['locked work', { Locked: true }, false],
  ['work that is left out', { Status: 'Skip Approved' }, false],
  ["another employee's work", { EmployeeNo: 43 }, false],
  ["nobody's work", { EmployeeNo: 0 }, true],
  ['work that ended 12 hours ago', work('07:00', '08:00'), true],
  ['work that ended a minute earlier', work('07:00', '07:59'), false],
  ['work whose end was rounded up', work('07:00', '20:15'), true],
  ['work that ends in the future', work('07:00', '20:16'), false],
  ['work that began with the last allowed time', work('09:00', '10:00'), true, at('09:00')],
  ['work that began in its minute', work('09:00', '10:00'), true, at('09:00').replace(/00(?=-)/, '40')],
  ['work that began before it', work('09:00', '10:00'), false, at('09:01')],
])('%s may be started and stopped: %s', (_, data, expected, last) => {
  expect(startStopAllowed(pageOf(data, undefined, last))).toBe(expected);
});

test.each<[string, Data, boolean, string?]>([
  ['no rule', {}, false],
  ['no rule, completed', { Status: 'Completed' }, true],
  ['punches not required', { JobInfo: { RequireTimePunches: false } }, true],
  ['punches required', { JobInfo: { RequireTimePunches: true }, ...work('09:00') }, false],
  ['punches required and made', { JobInfo: { RequireTimePunches: true }, ...work('09:00', '10:00') }, true],
  ['no rule, punched', { IsDirty: true, ...work('08:00', '08:15') }, false],
  ['no rule, punched too soon to be saved', { IsDirty: true, ...work('08:00', '08:00') }, true],
  ["no rule, another employee's", { EmployeeNo: 43 }, true],
  ["another employee's", { JobInfo: { RequireTimePunches: true }, EmployeeNo: 43 }, true],
  ['running', { JobInfo: { RequireTimePunches: true } }, true, '09:00'],
])('times with %s may be typed: %s', (_, data, expected, started) => {
  const page = pageOf(data, started);
  expect(setEditWorkTimeState(page)).toBe(expected);
  trySetEditWorkTimeMode(page);
  expect(page.model.startStopMode).toBe(expected ? 'edit' : undefined);
});

test('times of a visit that waits for the way online may be corrected', () => {
  const page = pageOf({ IsDirty: true, IsBeingSaved: true, ...work('08:00', '09:00') });
  page.model.set('OriginalSJA', page.sja.snapshot());
  expect(setEditWorkTimeState(page)).toBe(true);
});

test('times that had to be typed can be corrected again', () => {
  const page = pageOf({ IsDirty: true, ...work('08:00', '08:00') });
  trySetEditWorkTimeMode(page);
  page.sja.set('EndTime', at('18:15'));
  trySetStartStopWorkTimeMode(page);
  expect([page.model.startStopMode, setEditWorkTimeState(page)]).toEqual(['time', true]);
});

const BEGIN_MISSING = 'Work BeginDateTime must be specified.';
const breaks = (...times: [string | null, string | null, boolean?][]): Data => ({
  BreakTimes: times.map(([begin, end, FromEditmode = false], index) => ({
    PK: -1 - index,
    BeginTime: begin && at(begin),
    EndTime: end && at(end),
    FromEditmode,
  })),
});

test.each<[string, Data, string[], string?]>([
  ['nothing recorded', {}, []],
  ['nothing recorded of completed work', { Status: 'Completed' }, [BEGIN_MISSING]],
  ['nothing recorded of running work', {}, [BEGIN_MISSING], '09:00'],
  ['an end alone', { EndTime: at('10:00') }, [BEGIN_MISSING]],
  ['no begin time', { BeginDate: at('00:00') }, ['Work Begin Time must be specified.']],
  ['no date', { BeginTime: at('09:00') }, ['Work Begin Date must be specified.']],
  ['no end', work('09:00'), ['Work End Time must be specified.']],
  ['no end yet', work('09:00'), [], '09:00'],
  [
    'work since yesterday',
    { BeginDate: '2024-05-13T00:00:00-05:00', BeginTime: at('19:59') },
    ['Begin date cannot be older than 24 hours while time is accruing.'],
    '09:00',
  ],
  ['times off the grid', work('09:07', '10:30'), ['Work Begin Time is invalid.  Minutes must be divisible by 15.']],
  ['a break that is on', { ...work('09:00'), ...breaks(['10:00', null]) }, [], '09:00'],
  [
    'a typed break without end',
    { ...work('09:00'), ...breaks(['10:00', null, true]) },
    ['All break times must have a begin time and end time specified.'],
    '09:00',
  ],
  ['an empty break', { ...work('09:00', '10:00'), ...breaks([null, null, true]) }, []],
])('%s', async (_, data, messages, started) => {
  const page = pageOf(data, started);
  trySetStartStopWorkTimeMode(page);
  expect(page.model.startStopMode).toBe(messages.length ? undefined : 'time');
  expect(page.sja.get('BreakTimes').models.filter(each => !each.get('BeginTime'))).toEqual([]);
  if (!messages.length) return;
  const box = await vi.waitUntil(() => popups.open);
  const [, ...errors] = (box.el.querySelector('.message') as HTMLElement).innerHTML
    .replace(/<!--.*?-->/g, '')
    .trim()
    .split('<br><br>');
  box.finish();
  expect(errors).toEqual(messages);
});
