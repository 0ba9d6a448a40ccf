import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { connection } from '../lib/connection';
import type { Input } from '../lib/record';
import { loadLocalizedStrings } from '../nls/localized-strings';
import { AppModel } from './app';
import type { StoreJobAssignment } from './assignment';
import { OpportunityCollection, OpportunityModel } from './opportunity';
import { UserModel } from './user';
import type { ValidationMessage } from './validation-message';

const DAY = '2024-05-14T00:00:00';
const offer = (SchedulingMode: string, Assignment: Input<StoreJobAssignment> = {}) =>
  new OpportunityModel({
    OpportunityNo: 1,
    Assignment: { BeginDate: '', BeginTime: '', ...Assignment, JobInfo: { SchedulingMode } },
  });

beforeAll(() => loadLocalizedStrings('en'));
beforeEach(() => {
  connection.isOnline = () => true;
  AppModel.set('TimeInterval', 15, { silent: true });
});

test('where the manager sets the schedule, an offer without one is for those who may set it too', () => {
  const isAcceptable = () =>
    ['MgrWhoWhen', 'MgrWhen_RepWho', 'RepWhoWhen'].map(mode => offer(mode, { BeginDate: DAY }).isAcceptable());
  UserModel.set('Permissions', {}, { silent: true });
  expect(isAcceptable()).toEqual([false, false, true]);
  UserModel.set('Permissions', { OverrideMgrWhenDateTime: 1 }, { silent: true });
  expect(isAcceptable()).toEqual([true, true, true]);
});

test.each<[string, Input<StoreJobAssignment>, string[]]>([
  ['RepWho', {}, []],
  ['RepWhoWhen', {}, ['You must provide the Assignment Date.', 'You must provide the Assignment Begin Time.']],
  [
    'RepWhoWhen',
    { BeginDate: DAY, BeginTime: '2024-05-14T09:10:00' },
    ['Work Begin Time is invalid.  Minutes must be divisible by 15.'],
  ],
])('accepting an offer of mode %s with %j', (mode, data, texts) => {
  const messages: ValidationMessage[] = [];
  offer(mode, data).beforeUpdate(messages);
  expect(messages.map(({ Message }) => Message)).toEqual(texts);
});

test('the card of an offer shows its own data over those of its assignment, and tells its changes', () => {
  const record = offer('RepWho', { StoreLongName: 'Store', Type: 'Assignment' });
  record.set({ Type: 'Opportunity', DisplayPay: '$5' });
  expect(record.getTemplateData()).toMatchObject({ Type: 'Opportunity', DisplayPay: '$5', StoreLongName: 'Store' });
  const told = vi.fn();
  record.on('change', told);
  record.getAssignment().set('BeginTime', 'x');
  expect(told).toHaveBeenCalled();
});

test('offers stand in the order of their assignments', () => {
  const Type = 'Assignment';
  const offers = new OpportunityCollection([
    { OpportunityNo: 1, Assignment: { Type, BeginDate: DAY, StoreLongName: 'B' } },
    { OpportunityNo: 2, Assignment: { Type, BeginDate: DAY, StoreLongName: 'A' } },
    { OpportunityNo: 3, Assignment: { Type, BeginDate: '2024-05-13T00:00:00' } },
  ]);
  expect(offers.models.map(({ id }) => id)).toEqual([3, 2, 1]);
});
