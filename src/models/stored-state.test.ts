import { openDB } from 'idb';
import { expect, test, vi } from 'vitest';
import { actAsPhone } from '../device/testing';
import { clock } from '../lib/clock';
import { openRecordStore, recordStore } from '../lib/record-store';
import { AppModel } from './app';
import { AppStateModel } from './appstate';
import { EmployeeModel } from './employee';
import { UserModel } from './user';

openRecordStore({ version: 1, stores: ['App', 'User', 'AppState', 'Answers'], secrets: ['SessionID'] });

const atRest = async (store: string, key: string) => (await openDB('records')).get(store, key);

test('the state outlives a restart, but not its version and address, and its session is unreadable at rest', async () => {
  const { Version, BaseUrl } = AppModel.attributes;
  AppModel.set({ SessionID: 'secret', LastUsername: 'mara', Version: '1.0', BaseUrl: 'http://old/' });
  await vi.waitFor(async () => expect(await atRest('App', 'vuveruda')).toMatchObject({ Version: '1.0' }));
  expect(JSON.stringify(await atRest('App', 'vuveruda'))).not.toContain('secret');
  AppModel.attributes = { Version, BaseUrl, LastUsername: '' };
  await AppModel.load();
  expect(AppModel.attributes).toMatchObject({ Version, BaseUrl, LastUsername: 'mara', SessionID: 'secret' });
  expect(AppModel.requestHeaders()).toMatchObject({
    PXAuth: 'secret',
    PXVersion: Version,
    PXTimeZone: expect.stringMatching(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d[+-]\d\d:\d\d$/),
  });
});

test.each([
  ['the same user', 7, 17],
  ['somebody else', 8, null],
])('a tab that is loaded again goes on with its own employee, if %s is logged in', async (_who, RDUserNo, shown) => {
  AppModel.set({ RDUserNo: 7, calendarEmployeeNo: 17 }, { silent: true });
  await AppModel.write();
  const inAnotherTab = { RDUserNo, calendarEmployeeNo: null };
  await recordStore.update('App', 'vuveruda', stored => ({ ...stored, ...inAnotherTab }));
  await AppModel.load();
  expect(AppModel.get('calendarEmployeeNo')).toBe(shown);
});

test('offline work on a device that was full when it began is found again after a restart', async () => {
  vi.spyOn(clock, 'wait').mockResolvedValueOnce();
  vi.spyOn(recordStore, 'put').mockRejectedValueOnce(new DOMException('', 'QuotaExceededError'));
  AppModel.set('OnlineState', false);
  await vi.waitFor(async () => expect(await atRest('App', 'vuveruda')).toMatchObject({ OnlineState: false }));
});

test('offline work is found again though the device could not be read at the start', async () => {
  AppModel.attributes = { OnlineState: true, Language: '' };
  vi.spyOn(recordStore, 'get').mockRejectedValueOnce(new DOMException('', 'UnknownError'));
  await expect(AppModel.load()).rejects.toThrow();
  AppModel.set('Language', 'fr');
  await vi.waitFor(async () => expect(await atRest('App', 'vuveruda')).toMatchObject({ Language: 'fr' }));
  expect(await atRest('App', 'vuveruda')).toMatchObject({ OnlineState: false, LastUsername: 'mara' });
  expect(AppModel.get('OnlineState')).toBe(false);
});

test('the user comes back with an employee who can answer', async () => {
  expect(UserModel.requestHeaders()).toEqual({ PXRDUserNo: '0' });
  UserModel.set({ RDUserNo: 7, Employee: new EmployeeModel({ PK: 1, IsThirdParty: true }) });
  await vi.waitFor(async () => expect(await atRest('User', 'current')).toMatchObject({ IgnoreWarnings: false }));
  UserModel.attributes = {};
  await UserModel.load();
  expect([UserModel.IsThirdPartyEmployee(), UserModel.requestHeaders()]).toEqual([true, { PXRDUserNo: '7' }]);
});

test.each([
  [1, true],
  ['-1', true],
  ['2nd', true],
  [0, false],
  ['', false],
  ['yes', false],
  [undefined, false],
])('the right %j is granted: %s', (value, isGranted) => {
  UserModel.set('Permissions', { Right: value as string });
  expect(UserModel.HasPermission('Right')).toBe(isGranted);
});

test('changes during a write lead to one more, which leaves out the record that has not changed since', async () => {
  actAsPhone();
  const put = vi.spyOn(recordStore, 'putAll');
  const live = new EmployeeModel({ NameFML: 'before' });
  AppStateModel.set('CurrentViewModel', live as never);
  live.set('NameFML', 'after');
  AppStateModel.get('CurrentViewModel').NameFML = 'changed';
  expect(AppStateModel.get('CurrentViewModel')).toMatchObject({ NameFML: 'before' });
  for (let count = 0; count < 10; count += 1) AppStateModel.set('CurrentView', `#${count}`);
  await vi.waitFor(async () => expect(await atRest('AppState', 'current')).toMatchObject({ CurrentView: '#9' }));
  const written = put.mock.calls.map(([, records]) => 'CurrentViewModel' in records);
  expect(written).toEqual([true, false]);

  AppStateModel.attributes = {};
  await AppStateModel.load();
  expect(AppStateModel.attributes).toMatchObject({ CurrentView: '#9', CurrentViewModel: { NameFML: 'before' } });
  AppStateModel.unset('CurrentViewModel');
  await vi.waitFor(async () => expect(await atRest('AppState', 'CurrentViewModel')).toBeUndefined());
  actAsPhone(false);
});

test('unsaved work is there though the device could not be read at the start, also answers kept by themselves', async () => {
  actAsPhone();
  await recordStore.put('AppState', { CurrentView: '#travel' }, 'current');
  await recordStore.put('Answers', { survey: 12, SurveyQuestionNo: 1 }, '12 1');
  AppStateModel.attributes = {};
  vi.spyOn(recordStore, 'getAllByKey').mockRejectedValueOnce(new DOMException('', 'UnknownError'));
  await expect(AppStateModel.load()).rejects.toThrow();
  AppStateModel.set('AllowPreviousView', true);
  await vi.waitFor(async () => expect(await atRest('AppState', 'current')).toHaveProperty('AllowPreviousView'));
  expect(await atRest('AppState', 'current')).toMatchObject({ CurrentView: '#travel' });
  expect(AppStateModel.keptAnswers()).toEqual({ 'Answer 12 1': { survey: 12, SurveyQuestionNo: 1 } });
  actAsPhone(false);
});
