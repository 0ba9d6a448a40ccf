import { beforeEach, expect, test, vi } from 'vitest';
import { FailedResponse } from '../../lib/http';
import { AppModel } from '../../models/app';
import { SJAModel } from '../../models/assignment';
import { EmployeeModel } from '../../models/employee';
import { StoreInfoModel } from '../../models/information';
import { UserModel } from '../../models/user';
import { application } from '../../services/application';
import { pages } from '../../services/screen';
import { openText, turn } from '../calendar/testing';
import { AddassignmentView } from './add-assignment';
import { answer, answerLater, prepare, pressAll, SAVED, sentTo, WARNED } from './testing';

vi.mock('../../services/web-service', { spy: true });

const store = (PK: number) => new StoreInfoModel({ PK, LongName: `Store ${PK}` });
const job = (PK: number, AddCompletedWorkAllowed = true) => ({ PK, Duration: 90, AddCompletedWorkAllowed });
const shell = () => vi.mocked(application.VUVeruda);

beforeEach(async () => {
  await prepare();
  AppModel.set({ TimeInterval: 15, calendarDisplayDate: '2024-07-04' }, { silent: true });
  UserModel.set('Employee', new EmployeeModel({ PK: 42 }), { silent: true });
  answer('jobinfo/301', job(301));
  answer('jobinfo/302', job(302, false));
  answer('jobinfolite/301', { TeamNo: 5, Activity: 'Reset' });
  answer('jobinfolite/302', { TeamNo: 6, Activity: 'Count' });
  answer('filterstoresbyjob', { StoreRows: [1, 2, 3] });
  answer('begintimebyjob', { ReturnValue: '2024-07-05T09:00:00' });
  answer('employeeinfo/42', { PK: 42, NameLFM: 'Lindqvist, Mara' });
  answer('time/assignment/0', { ...SAVED, StoreJobNo: 12, TimeNo: 7 });
  answer('unscheduledassignments', null);
});

function open() {
  const page = new AddassignmentView({ sjamodel: new SJAModel({ BeginDate: '2024-07-04' }) });
  pages.changePage(page);
  return page;
}

/** Whatever was asked for has come. */
async function settle() {
  for (let step = 0; step < 5; step += 1) await turn();
}

async function choose(storeNos: number[], jobNo = 301) {
  const page = open();
  page.btnSelectedStore(storeNos.map(store));
  await page.btnSelectedJob(jobNo);
  await settle();
  return page;
}

const saveButton = ({ el }: AddassignmentView) => el.querySelector('.actions .main') as HTMLButtonElement;
const times = ({ sjamodel }: AddassignmentView) => [sjamodel.get('BeginDate'), sjamodel.get('BeginTime')];

test('one visit is saved once at the proposed time, again after its warnings, and the page is left', async () => {
  answer('time/assignment/0', WARNED, SAVED);
  const page = await choose([1]);
  saveButton(page).click();
  void page.scheduleAssignment();
  await pressAll('OK');
  await settle();
  await page.scheduleAssignment();
  const saves = sentTo('time/assignment/0').map(({ body }) => body);
  expect(saves.map(({ IgnoreWarnings }) => IgnoreWarnings)).toEqual([false, true]);
  for (const body of saves) {
    expect(body).toMatchObject({
      ...{ PK: 0, Status: 'Scheduled', TeamNo: 5, Activity: 'Reset', Lead: true, Approvable: false, Duration: 90 },
      ...{ BeginDate: '2024-07-05T09:00:00', EndTime: expect.stringContaining('2024-07-05T10:30:00') },
      ...{ StoreInfo: { PK: 1 }, EmployeeInfo: { PK: 42 }, JobInfo: { PK: 301, HasSurveyForm: false } },
    });
  }
  expect([shell().back.mock.calls.length, page.onNavigate()]).toEqual([1, true]);
});

test('what was found about a visit that is stored is told, and the visit is not entered twice', async () => {
  answer('time/assignment/0', { ...WARNED, SaveSucceeded: true });
  const page = await choose([1]);
  saveButton(page).click();
  await vi.waitFor(() => expect(openText()).toContain('Far away'));
  expect(openText()).not.toContain('Cancel');
  await pressAll('OK');
  await settle();
  expect([sentTo('time/assignment/0').length, shell().back.mock.calls.length]).toEqual([1, 1]);
});

test.each([
  ['has come', { StoreNo: 1 }, 1],
  ['has not come', { StoreNo: 2 }, 2],
  ['has not come, unlike that of the night before', { StoreNo: 1, BeginDate: '2024-07-04T00:00:00' }, 2],
])('a visit whose answer was lost is sent again unless it %s', async (_case, other, attempts) => {
  const lose = () => Promise.reject(new FailedResponse(0, 'error'));
  answer('time/assignment/0', lose, SAVED);
  const page = await choose([1]);
  const time = { BeginDate: '2024-07-05T00:00:00', BeginTime: '2024-07-05T09:00:00' };
  const planned = { PK: 70, Type: 'Assignment', JobNo: 301, ...time, ...other };
  answer('rescheduletimecollection', lose, { Collection: [planned] });
  for (const _failure of ['the visit', 'the question for it']) {
    saveButton(page).click();
    await pressAll('OK');
    await settle();
  }
  await page.scheduleAssignment();
  expect([sentTo('time/assignment/0').length, shell().back.mock.calls.length]).toEqual([attempts, 1]);
});

test('work that is done already is saved without times, which the page keeps until that has succeeded', async () => {
  answer(
    'time/assignment/0',
    { SaveSucceeded: false, ValidationMessages: [] },
    { ...SAVED, StoreJobNo: 12, TimeNo: 7 },
  );
  const page = await choose([1]);
  page.displayRecordCompletedWork();
  await page.scheduleAssignment();
  expect([page.isSaving, ...times(page)]).toEqual([false, '2024-07-05T09:00:00', '2024-07-05T09:00:00']);
  await page.scheduleAssignment();
  expect(sentTo('time/assignment/0')[1].body).toMatchObject({
    ...{ Status: 'Projected', BeginDate: '', BeginTime: '', EndTime: null },
  });
  expect(shell().navigate).toHaveBeenCalledWith('#opennewcallreport/12/7', { trigger: true, replace: true });
});

test('a visit without a day waits among the unscheduled work, whatever its time', async () => {
  const page = await choose([1]);
  page.sjamodel.set('BeginDate', '');
  await page.scheduleAssignment();
  expect(sentTo('time/assignment/0')[0].body).toMatchObject({ Status: 'Projected', BeginDate: '', BeginTime: '' });
});

test('a login in between goes on with the choice, on the day that the calendar showed', async () => {
  answer('jobinfolite/301', () => Promise.reject(new FailedResponse(401, 'Over')), { TeamNo: 5, Activity: 'Reset' });
  application.Authenticator.authenticate = retry => {
    AppModel.set({ calendarDisplayDate: '2024-06-30' }, { silent: true });
    retry?.();
  };
  const page = await choose([1]);
  expect([page.jobinfolite?.TeamNo, shell().navigate.mock.calls]).toEqual([5, []]);
  expect(sentTo('begintimebyjob').map(({ body }) => body.begindatetime)).toEqual(['2024-07-04']);
});

test('a time off the grid is told, and nothing is sent', async () => {
  const page = await choose([1]);
  page.sjamodel.set('BeginTime', '2024-07-05T10:07:00');
  const isOver = page.scheduleAssignment();
  await vi.waitFor(() => expect(openText()).toContain('divisible by 15'));
  await pressAll('OK');
  await isOver;
  expect([sentTo('employeeinfo'), saveButton(page).disabled]).toEqual([[], false]);
});

test('several visits are created once, without the stores where the job is not done', async () => {
  answer('filterstoresbyjob', { StoreRows: [3, 1] });
  const page = open();
  page.btnSelectedStore([1, 2, 3].map(store));
  const isChosen = page.btnSelectedJob(301);
  await vi.waitFor(() => expect(openText()).toContain('1 selected store(s) have been removed'));
  await pressAll('OK');
  await isChosen;
  saveButton(page).click();
  saveButton(page).click();
  await settle();
  expect(sentTo('unscheduledassignments').map(({ body }) => body)).toEqual([
    { storepks: [1, 3], numvisits: 1, jobno: 301 },
  ]);
  expect([sentTo('jobinfolite').length, shell().back.mock.calls.length]).toEqual([0, 1]);
});

test('a proposal never replaces a time that was chosen while it was on its way', async () => {
  const propose = answerLater('begintimebyjob');
  const page = await choose([1]);
  page.sjamodel.set('BeginTime', '2024-07-04T14:00:00');
  propose({ ReturnValue: '2024-07-05T09:00:00' });
  await settle();
  expect(times(page)).toEqual(['2024-07-04', '2024-07-04T14:00:00']);
});

test('nothing of an earlier job comes late, and its successor can be saved only once it is known', async () => {
  const sendEarlier = answerLater('jobinfolite/301');
  const page = await choose([1]);
  expect(saveButton(page).disabled).toBe(true);
  const sendLater = answerLater('jobinfolite/302');
  await page.btnSelectedJob(302);
  sendEarlier({ TeamNo: 5, Activity: 'Reset' });
  await settle();
  expect(saveButton(page).disabled).toBe(true);
  sendLater({ TeamNo: 6, Activity: 'Count' });
  await settle();
  expect([saveButton(page).disabled, page.jobinfolite?.TeamNo]).toEqual([false, 6]);
});

test('a job that cannot be fetched leaves the former one in place', async () => {
  const page = await choose([1]);
  answer('jobinfo/302', () => {
    throw { status: 500 };
  });
  const isOver = page.btnSelectedJob(302);
  await pressAll('OK');
  await isOver;
  expect([page.jobinfo?.id, page.sjamodel.get('JobInfo')?.id, saveButton(page).disabled]).toEqual([301, 301, false]);
});

test('after a failed check the button makes it again, and saves only what the user has seen', async () => {
  answer('jobinfolite/301', () => Promise.reject(new FailedResponse(500, 'Broken')), { TeamNo: 5, Activity: 'Reset' });
  const page = await choose([1]);
  await pressAll('OK');
  saveButton(page).click();
  expect(saveButton(page).disabled).toBe(true);
  await settle();
  expect([sentTo('employeeinfo'), times(page)[1]]).toEqual([[], '2024-07-05T09:00:00']);
  saveButton(page).click();
  await vi.waitFor(() => expect(sentTo('time/assignment/0')).toHaveLength(1));
});

test('a time that was taken away is not proposed again by the next check, but by the one after it', async () => {
  answer('begintimebyjob', { ReturnValue: null }, { ReturnValue: '2024-07-05T09:00:00' });
  const page = await choose([1]);
  expect(times(page)).toEqual(['', '']);
  page.workTimeVisibility();
  await settle();
  expect(times(page)).toEqual(['', '']);
  page.workTimeVisibility();
  await settle();
  expect(times(page)).toEqual(['2024-07-05T09:00:00', '2024-07-05T09:00:00']);
  expect(sentTo('rescheduletimecollection').at(-1)?.body).toEqual({ begindatetime: '2024-07-05', employeeno: 42 });
});

test('a page with choices asks before it is left, and then leads where the user wanted to go', async () => {
  const page = await choose([1]);
  expect(page.onNavigate()).toBe(false);
  await pressAll('Cancel');
  expect([page.selectedStores.length, page.jobinfo?.id, shell().navigate.mock.calls]).toEqual([1, 301, []]);
  expect(page.onNavigate()).toBe(false);
  await pressAll('Discard Changes');
  await vi.waitFor(() => expect(shell().goOn).toHaveBeenCalledOnce());
  expect(sentTo('disposeAddAssignmentData')).toEqual([]);
  expect(page.onNavigate()).toBe(true);
  expect(sentTo('disposeAddAssignmentData')).toHaveLength(1);
});
