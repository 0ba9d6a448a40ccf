import { beforeEach, expect, test, vi } from 'vitest';
import { FailedResponse } from '../../lib/http';
import { SJAModel } from '../../models/assignment';
import { UserModel } from '../../models/user';
import { popups } from '../../services/screen';
import { openText, press, updated } from '../calendar/testing';
import { ReassignView } from './reassign';
import { ReassignDialog } from './reassign-dialog';
import { answer, prepare, pressAll, SAVED, sentTo, WARNED } from './testing';

vi.mock('../../services/web-service', { spy: true });

const PREFIX = 'dlg_Reassign_AssignmentEmployeePicker_';
const candidate = (EmployeeNo: number, EmployeeNameLFMN: string, Distance: number) => ({
  ...{ EmployeeNo, EmployeeNameLFMN, Distance },
  ...{ EmployeeTeamRelationship: 2, ConflictText: '', SkillPercentage: 100, AvailableHoursRemaining: 8 },
});

beforeEach(async () => {
  await prepare();
  answer('assignmentcandidates', { Collection: [candidate(42, 'Lindqvist', 3), candidate(43, 'Amery', 5)] });
  answer('reassign', SAVED);
});

async function open(data: object = {}) {
  const model = new SJAModel({
    ...{ PK: 7, Type: 'Assignment', Status: 'Scheduled', EmployeeNo: 42 },
    EmployeeInfo: { PK: 42, NameLFM: 'Lindqvist, Mara' },
    ...data,
  });
  const dialog = new ReassignDialog({ model });
  dialog.show();
  await vi.waitFor(() => expect(rows()).toHaveLength(2));
  return dialog;
}

const part = <E extends HTMLElement = HTMLButtonElement>(selector: string) =>
  popups.open?.el.querySelector<E>(selector) as E;
const rows = () => [...(popups.open?.el.querySelectorAll<HTMLElement>('tbody tr') ?? [])];
const names = () => rows().map(row => row.querySelector('.name')?.textContent.trim());
const isOkOn = () => !part('.buttons .main').disabled;

test.each([
  ['held by one of them', {}, 'Reassign', [false, false, true, true]],
  ['that nobody holds', { EmployeeNo: null, EmployeeInfo: {} }, 'Assign', [false, true, true, false]],
  ['held by number 0', { EmployeeNo: 0, EmployeeInfo: {} }, 'Reassign', [true, true, true, true]],
])('only a change can be confirmed for work %s', async (_case, data, title, states) => {
  const dialog = await open(data);
  expect(part('h1').textContent).toBe(title);
  const seen = [isOkOn()];
  for (const row of rows()) {
    row.click();
    seen.push(isOkOn());
  }
  part('[aria-label=Clear]').click();
  seen.push(isOkOn());
  expect(seen).toEqual(states);
  dialog.close();
});

test('the chosen employee is sent once, and again only with accepted warnings, which outlast a login', async () => {
  answer('reassign', WARNED, () => Promise.reject(new FailedResponse(401, '')), SAVED);
  const dialog = await open();
  rows()[1].click();
  const ok = part('.buttons .main');
  ok.click();
  ok.click();
  await vi.waitFor(() => expect(openText()).toContain('Are you sure you want to reassign'));
  await pressAll('OK');
  await vi.waitFor(() => expect(openText()).toContain('Far away'));
  await pressAll('OK');
  await dialog.finished;
  const request = { CandidateEmployeeNo: 43, CreateNew: false, SkipApprove: false, Justifications: [] };
  const reasons = { SkipApproveStatusReasonNo: null, SkipApproveStatusReason: null };
  expect(sentTo('reassign').map(({ body }) => body)).toEqual([
    { ...request, ...reasons, IgnoreWarnings: false },
    { ...request, ...reasons, IgnoreWarnings: true },
    { ...request, ...reasons, IgnoreWarnings: true },
  ]);
  expect(updated).toHaveBeenCalledTimes(1);
});

const day = '2024-07-04T00:00:00';
const [BeginTime, EndTime, OriginalEndTime] = ['09', '11', '10'].map(hour => `2024-07-04T${hour}:00:00`);
const plan = { OriginalBeginDate: day, OriginalBeginTime: BeginTime, OriginalEndTime };

test.each([
  ['was saved in part', { ...plan, JobInfo: { SystemActivityID: 'Assembly' }, BeginDate: day, BeginTime, EndTime }],
  ['is under way', { Punches: [{ Type: 'Start', Location: { ClientDateTime: BeginTime } }] }],
])('who gives work away that %s is told that its hours go too', async (_case, work) => {
  const dialog = await open(work);
  rows()[1].click();
  part('.buttons .main').click();
  await vi.waitFor(() => expect(openText()).toContain('Work time is already saved'));
  await pressAll('Cancel');
  await vi.waitFor(() => expect(popups.open).toBe(dialog));
  expect(sentTo('reassign')).toEqual([]);
  dialog.close();
});

test('a change that is stored ends the popup, whatever else was found', async () => {
  answer('reassign', { ...WARNED, SaveSucceeded: true });
  const dialog = await open();
  rows()[1].click();
  await pressAll('OK', 'OK');
  await vi.waitFor(() => expect(openText()).toContain('Far away'));
  await pressAll('OK');
  await dialog.finished;
  expect([sentTo('reassign').length, updated.mock.calls.length, popups.open]).toEqual([1, 1, undefined]);
});

test('after a failure the choice stands, and can be sent again', async () => {
  answer('reassign', () => Promise.reject(new FailedResponse(500, 'Broken')), SAVED);
  const dialog = await open();
  rows()[1].click();
  await pressAll('OK', 'OK');
  await vi.waitFor(() => expect(openText()).toContain('saveReassignment'));
  await pressAll('OK');
  await vi.waitFor(() => expect(popups.open).toBe(dialog));
  expect(isOkOn()).toBe(true);
  await pressAll('OK', 'OK');
  await dialog.finished;
  expect(sentTo('reassign').map(({ body }) => body.CandidateEmployeeNo)).toEqual([43, 43]);
});

test.each([
  ['Skip Approved', 1],
  ['Skip Requested', 2],
])('after a lost answer work that is "%s" is given away in %i attempt(s)', async (Status, attempts) => {
  answer('time/assignment/7', { PK: 7, Status });
  answer('time/assignment/7/reassign', () => Promise.reject(new FailedResponse(0, 'error')), SAVED);
  const dialog = await open({ Status: 'Skip Requested' });
  const view = new ReassignView({ model: new SJAModel({ PK: 7 }), parentPopup: dialog });
  const approval = { StatusReasonNo: '403', StatusReason: 'Shut' };
  void view.saveReassignment(approval);
  await vi.waitFor(() => expect(openText()).toContain('saveReassignment'));
  await pressAll('OK');
  await view.saveReassignment(approval);
  expect([sentTo('reassign').length, dialog.isOver]).toEqual([attempts, true]);
});

test('who chooses somebody else after a lost answer hears that the work was given away before', async () => {
  answer('time/assignment/7', { PK: 7, Status: 'Skip Approved' });
  answer('time/assignment/7/reassign', () => Promise.reject(new FailedResponse(0, 'error')));
  const dialog = await open({ Status: 'Skip Requested' });
  const view = new ReassignView({ model: new SJAModel({ PK: 7 }), parentPopup: dialog });
  const approval = { StatusReasonNo: '403', StatusReason: 'Shut' };
  view.selectEmployee(43, 'One');
  void view.saveReassignment(approval);
  await vi.waitFor(() => expect(openText()).toContain('saveReassignment'));
  await pressAll('OK');
  view.selectEmployee(44, 'Other');
  void view.saveReassignment(approval);
  await vi.waitFor(() => expect(openText()).toContain('approved with your earlier choice'));
  await pressAll('OK');
  await dialog.finished;
  expect(sentTo('reassign').length).toBe(1);
});

test('new options bring and sort new candidates, the same ones again nothing', async () => {
  const stored = ['ddlCandidatesToShow', 'ddlDistanceFromStore', 'ddlTeamDistrict', 'optSortBy', 'chkSort'];
  UserModel.set('UserSettings', Object.fromEntries(stored.map(name => [PREFIX + name, ''])), { silent: true });
  const dialog = await open();
  expect(sentTo('candidates')[0].body).toMatchObject({ RankingCap: '', CheckSkills: true, BeginDateTime: null });

  const openOptions = () => part('[aria-label="Employee Picker Options"]').click();
  openOptions();
  const lists = [...(popups.open?.el.querySelectorAll('select') ?? [])];
  await vi.waitFor(() => expect(lists.map(({ value }) => value)).toEqual(['3', '40', '2', 'Default']));
  const sort = part<HTMLInputElement>('div > div:last-child input');
  expect([sort.checked, sort.disabled]).toEqual([true, true]);
  lists[3].value = 'Distance';
  lists[3].dispatchEvent(new Event('change', { bubbles: true }));
  sort.click();
  part('input[type=checkbox]').click();
  await press('Close');
  await vi.waitFor(() => expect(names()).toEqual(['Amery', 'Lindqvist']));
  expect(sentTo('candidates')[1].body).toMatchObject({ RankingCap: '3', TeamDistrictFilter: '2', CheckSkills: false });
  expect(popups.open?.el.querySelectorAll('thead th')).toHaveLength(4);

  openOptions();
  await pressAll('Close');
  expect([sentTo('candidates').length, popups.open]).toEqual([2, dialog]);
  dialog.close();
});

test.each([
  ['ok', { AllowReassign: true }],
  ['unauth', { AllowReassign: false }],
])('a link from outside learns "%s" from the assignment', async (expected, reply) => {
  answer('time/assignment/7', { PK: 7, ...reply });
  expect(await new Promise(callback => new ReassignDialog({ sjaid: '7', callback }))).toBe(expected);
});
