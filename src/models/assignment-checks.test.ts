import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { clock } from '../lib/clock';
import { connection } from '../lib/connection';
import type { Input } from '../lib/record';
import { loadLocalizedStrings } from '../nls/localized-strings';
import { AppModel } from './app';
import { SJAModel, type StoreJobAssignment } from './assignment';
import { BreakTimeCollection } from './break-time';
import { UserModel } from './user';
import type { ValidationMessage } from './validation-message';

const DAY = '2024-05-14T00:00:00';
const at = (time: string) => `2024-05-14T${time}:00`;
const spans = (...times: string[]) =>
  times.map(text => text.split('-')).map(([begin, end]) => ({ BeginTime: at(begin), EndTime: end && at(end) }));
const admin = (...times: string[]) => spans(...times).map(time => ({ BeginDate: DAY, ...time }));
const work = (time: string, data: Input<StoreJobAssignment> = {}) =>
  new SJAModel({ PK: 7, BeginDate: DAY, ...spans(time)[0], ...data });
const textsOf = (assignment: SJAModel) => {
  const messages: ValidationMessage[] = [];
  assignment.beforeUpdate(messages);
  return messages.map(({ type, Message }) => `${type}: ${Message}`);
};

beforeAll(() => loadLocalizedStrings('en'));
beforeEach(() => {
  connection.isOnline = () => true;
  AppModel.set('TimeInterval', 15, { silent: true });
  vi.spyOn(clock, 'now').mockReturnValue(new Date(2024, 4, 16, 18, 0, 0));
});

const outside = (begin: string, end: string) => `Overlap: Break Time ${begin} to ${end} is outside the time period.`;
const tooLong = 'Overlap: Breaks : Duration cannot be more than 12 hours.';

test.each<[string, string, string[], string[]]>([
  ['at the borders of the work, and touching', '08:00-17:00', ['08:00-12:00', '12:00-17:00'], []],
  ['before, across and after midnight', '22:00-02:00', ['22:15-22:30', '23:30-00:15', '00:30-01:00'], []],
  ['before the night', '22:00-02:00', ['21:00-21:30'], [outside('9:00 PM', '9:30 PM')]],
  ['after the work', '08:00-17:00', ['16:30-17:01'], [outside('4:30 PM', '5:01 PM')]],
  ['of 11 hours 59', '08:00-21:00', ['08:00-19:59'], []],
  ['of 12 hours', '08:00-21:00', ['08:00-20:00'], [tooLong]],
  ['in progress', '08:00-17:00', ['18:00'], []],
  [
    'that meet, all three',
    '08:00-17:00',
    ['12:00-13:00', '12:15-12:30', '12:20-12:45'],
    [
      'Overlap: Break Time 12:00 PM to 1:00 PM conflicts with another break time from 12:15 PM to 12:30 PM.',
      'Overlap: Break Time 12:00 PM to 1:00 PM conflicts with another break time from 12:20 PM to 12:45 PM.',
      'Overlap: Break Time 12:15 PM to 12:30 PM conflicts with another break time from 12:20 PM to 12:45 PM.',
    ],
  ],
])('breaks %s', (_, time, breaks, texts) =>
  expect(textsOf(work(time, { BreakTimes: spans(...breaks) }))).toEqual(texts),
);

test('admin time may meet neither the work nor other admin time', () => {
  const AdminTimes = admin('16:00-18:00', '23:00-01:00', '23:30-00:30', '17:00-17:15');
  expect(textsOf(work('08:00-17:00', { AdminTimes }))).toEqual([
    'Overlap: Admin time period on 05/14/2024 from 4:00 PM to 6:00 PM conflicts with Completed assignment on 05/14/2024.',
    'Overlap: Admin time period on 05/14/2024 from 11:00 PM to 1:00 AM conflicts with Admin time period on 05/14/2024 from 11:30 PM to 12:30 AM.',
  ]);
});

test('edits decide which checks run, and in which order they are told', () => {
  const data = { BreakTimes: [{}], AdminTimes: [{}] };
  const time = 'Time: Please enter a valid Begin Time.';
  const breaks = 'BreakTimes: All break times must have a begin time and end time specified.';
  const adminTimes = 'AdminTimes: All admin times must have a begin date, begin time and end time specified.';
  const edited = (marks: Input<StoreJobAssignment>) =>
    textsOf(work('08:00-17:00', { ...data, BeginTime: '', ...marks }));
  expect(edited({})).toEqual([]);
  expect(edited({ IsDirty: true })).toEqual([time]);
  expect(edited({ IsBreakTimesDirty: true, IsAdminTimesDirty: true })).toEqual([time, breaks, adminTimes]);
});

test.each<[string, string[], boolean, string[]]>([
  ['two without an end', ['12:00', '12:30'], false, ['All break times must have a begin time and end time specified.']],
  ['one in progress', ['12:00'], true, []],
  ['one off the grid', ['12:07-12:30'], false, ['Break Begin Time is invalid.  Minutes must be divisible by 15.']],
  ['one without length', ['12:00-12:00'], false, ['Begin Time and End Time cannot be the same.']],
])('the break list with %s', (_, breaks, mayLackEnd, texts) => {
  const messages: ValidationMessage[] = [];
  work('08:00-17:00', { BreakTimes: spans(...breaks) })
    .get('BreakTimes')
    .beforeUpdate(messages, mayLackEnd);
  expect(messages.map(({ Message }) => Message)).toEqual(texts);
});

test('a break may lie off the grid as it was punched, not as it was typed', () => {
  const punch = (time: string, Type: string, Cause: string) => ({
    Type,
    Cause,
    Location: { ClientDateTime: `2024-05-14T${time}:31-05:00` },
  });
  const Punches = [punch('12:07', 'Stop', 'Begin Meal Break Punch'), punch('12:38', 'Start', 'End Meal Break Punch')];
  const textsFor = (time: string) =>
    textsOf(work('08:00-17:00', { IsBreakTimesDirty: true, Punches, BreakTimes: spans(time) }));
  expect(textsFor('12:07-12:38')).toEqual([]);
  expect(textsFor('12:07-12:40')).toEqual(['BreakTimes: Break End Time is invalid.  Minutes must be divisible by 15.']);
  const refused = { BeginTime: '2024-05-14T13:07:31', EndTime: '2024-05-14T13:38:12' };
  expect(textsOf(work('08:00-17:00', { IsBreakTimesDirty: true, BreakTimes: [refused] }))).toEqual([]);
});

test('a break in progress still needs its begin', () => {
  const messages: ValidationMessage[] = [];
  work('08:00-17:00', { BreakTimes: [{ BeginTime: null, EndTime: null }] })
    .get('BreakTimes')
    .beforeUpdate(messages, true);
  expect(messages.map(({ Message }) => Message)).toEqual(['All break times must have a begin time specified.']);
});

test.each<[string, string[], string[]]>([
  ['past midnight, later than now', ['23:00-01:00'], ['Admin Time cannot be in the future.']],
  ['that ends 30 minutes from now', ['21:00-22:30'], []],
  ['off the grid', ['09:10-10:00'], ['Admin Begin Time is invalid.  Minutes must be divisible by 15.']],
  ['without length', ['09:00-09:00', '10:00-10:00'], ['Admin duration cannot be 0.']],
])('the admin list with one %s', (_, times, texts) => {
  vi.spyOn(clock, 'now').mockReturnValue(new Date(2024, 4, 14, 22, 0, 0));
  const messages: ValidationMessage[] = [];
  work('08:00-17:00', { AdminTimes: admin(...times) })
    .get('AdminTimes')
    .beforeUpdate(messages);
  expect(messages.map(({ Message }) => Message)).toEqual(texts);
});

test('the planned minutes give the end, on the next day if need be', () => {
  const assignment = work('23:00-23:30', { Duration: 90 });
  assignment.setEndDateTime();
  expect(assignment.get('EndTime')).toMatch(/^2024-05-15T00:30:00[+-]/);
  assignment.set('BeginTime', '');
  assignment.setEndDateTime();
  expect(assignment.get('EndTime')).toBeNull();
});

test('scheduled times are taken away and put back without a word', () => {
  const assignment = work('08:00-17:00', {
    ...{ OriginalBeginDate: DAY, OriginalBeginTime: at('09:00'), OriginalEndTime: '' },
    ...{ BreakTimes: spans('12:00-12:30'), BreakDuration: 30 },
  });
  const told = vi.fn();
  assignment.on('all', told);
  const times = () => [assignment.get('BeginDate'), assignment.get('BeginTime'), assignment.get('EndTime')];
  assignment.clearTime();
  expect([times(), assignment.get('BreakTimes').length, assignment.has('BreakDuration')]).toEqual([
    ['', '', ''],
    1,
    true,
  ]);
  assignment.restoreTime();
  expect([times(), told.mock.calls]).toEqual([[DAY, at('09:00'), ''], []]);
});

test('the break that is planned for a night of assembly work stays', () => {
  const BreakTimes = [{ BeginTime: '2024-05-15T01:00:00', EndTime: '2024-05-15T01:30:00' }];
  const JobInfo = { SystemActivityID: 'Assembly' };
  const assignment = work('22:00-06:00', { JobInfo, OriginalBeginDate: DAY, BreakTimes });
  assignment.clearTime();
  expect(assignment.get('BreakTimes').length).toBe(1);
});

test('hours that are sent again and again without an answer are kept in mind once', () => {
  const assignment = work('08:00-17:00', { BreakTimes: spans('12:00-12:30') });
  for (const _ of [1, 2, 3]) assignment.noteSentWork(assignment.work(), false);
  expect(assignment.get('SentWork')).toHaveLength(1);
});

test('admin times get their own dates before they are stored', () => {
  const [time] = admin('23:00-01:00');
  const assignment = work('08:00-17:00', { AdminTimes: [{ ...time, BeginDate: '2024-05-12T00:00:00' }] });
  assignment.adjustAdminTimes();
  const { BeginTime, EndTime } = assignment.get('AdminTimes').models[0].attributes;
  expect([BeginTime, EndTime].map(text => text?.slice(0, 16))).toEqual(['2024-05-12T23:00', '2024-05-13T01:00']);
  expect(assignment.get('IsAdminTimesDirty')).toBe(true);
});

const TODAY = '2024-05-16T00:00:00';
const TOMORROW = '2024-05-17T00:00:00';

test.each<[Input<StoreJobAssignment>, boolean]>([
  [{ Status: 'Scheduled', OriginalBeginDate: TODAY }, false],
  [{ Status: 'Scheduled', OriginalBeginDate: TOMORROW }, true],
  [{ Status: 'Projected', OriginalBeginDate: TODAY }, true],
  [{ Status: 'Completed', OriginalBeginDate: TOMORROW }, false],
  [{ Status: 'Scheduled', OriginalBeginDate: '' }, false],
])('work that is bound to its day may not start: %j, %s', (data, isRestricted) =>
  expect(new SJAModel({ ...data, JobInfo: { RestrictWorkStart: true } }).isRestrictWorkStart()).toBe(isRestricted),
);

test.each<[Input<StoreJobAssignment>, boolean]>([
  [{ EarliestCompletionBeginDate: TODAY }, true],
  [{ EarliestCompletionBeginDate: TOMORROW }, false],
  [{ EarliestCompletionBeginDate: TOMORROW, Status: 'Completed' }, true],
  [{ EarliestCompletionBeginDate: '' }, true],
])('%j may be completed today: %s', (data, mayComplete) =>
  expect(new SJAModel(data).isBeforeEarliestCompletionDate()).toBe(mayComplete),
);

test('an offer without a time is for those who may set it, where the manager does', () => {
  const offer = (SchedulingMode: string) =>
    new SJAModel({ BeginDate: DAY, BeginTime: '', JobInfo: { SchedulingMode } }).isProvisionalAssignmentAcceptable();
  UserModel.set('Permissions', { OverrideMgrWhenDateTime: '0' }, { silent: true });
  expect([offer('MgrWhoWhen'), offer('MgrWhen_RepWho')]).toEqual([false, true]);
  UserModel.set('Permissions', { OverrideMgrWhenDateTime: '1' }, { silent: true });
  expect(offer('MgrWhoWhen')).toBe(true);
});

test('the week day of a date decides whether it fits', () => {
  const assignment = new SJAModel({ Tuesday: true, Wednesday: false });
  expect([DAY, '2024-05-15', undefined].map(day => assignment.isValidDayOfWeek(day))).toEqual([true, false, null]);
});

test('a night on which the clocks change is as long as any other', () => {
  expect(new Date(2024, 2, 10).getTimezoneOffset()).not.toBe(new Date(2024, 2, 11).getTimezoneOffset());
  const BeginDate = '2024-03-09T00:00:00';
  const assignment = work('20:00-20:00', { BeginDate, BeginTime: '2024-03-09T20:00:00', Duration: 720 });
  assignment.setEndDateTime();
  expect([assignment.get('EndTime'), assignment.Duration()]).toEqual(['2024-03-10T08:00:00-05:00', 720]);
  const night = (...breaks: string[]) =>
    textsOf(assignment.clone().set('BreakTimes', new BreakTimeCollection(spans(...breaks))));
  expect(night('01:00-03:30', '07:30-08:00')).toEqual([]);
  expect(night('20:00-08:00')).toEqual([tooLong]);
});

test('a time in the hour that the clocks skip stays as it was entered', () => {
  const BeginDate = '2024-03-09T00:00:00';
  const times = { BeginDate, BeginTime: '2024-03-09T22:00:00', EndTime: '2024-03-10T02:00:00' };
  const assignment = new SJAModel({ ...times, AdminTimes: [times] });
  expect([assignment.DisplayTime(), assignment.Duration()]).toEqual(['10:00 PM to 2:00 AM', 240]);
  assignment.adjustAdminTimes();
  expect(assignment.get('AdminTimes').at(0)?.Duration()).toBe(240);
  assignment.set('Duration', 270);
  assignment.setEndDateTime();
  expect(assignment.get('EndTime')).toBe('2024-03-10T02:30:00');
});
