import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { FailedResponse } from '../../lib/http';
import { openRecordStore, recordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import { OpportunityModel } from '../../models/opportunity';
import { toTimeRecord } from '../../models/time-collection';
import { application } from '../../services/application';
import { popups } from '../../services/screen';
import { callService } from '../../services/web-service';
import { ContextMenuDialog } from './context-menu';
import { navigate, openText, press, setUp, turn, updated } from './testing';
import type { ListedTime } from './time-list';

vi.mock('../../services/web-service', { spy: true });
const answer = vi.mocked(callService);
/** What was sent: method, path, and of the body only what matters. */
const sent = () =>
  answer.mock.calls.map(([method, path, { body } = {}]) => {
    if (typeof body !== 'object') return [method, path, body];
    const { Status, StatusReasonNo, DeleteMe, IgnoreWarnings } = body as Record<string, unknown>;
    return [method, path, { Status, StatusReasonNo, DeleteMe, IgnoreWarnings }];
  });

beforeAll(setUp);
beforeEach(() => {
  navigate.mockReset();
  updated.mockReset();
});
afterEach(() => {
  AppModel.set('OnlineState', true);
  popups.open?.finish();
  answer.mockReset();
});

const work = {
  Type: 'Assignment',
  PK: 7,
  StoreJobNo: 12,
  EmployeeNo: 42,
  Status: 'Skip Requested',
  BeginDate: '2026-12-24T00:00:00',
  StoreLongName: 'Harbor',
  StoreInfo: { PK: 3 },
  JobInfo: { HasSurveyForm: true },
};
const flags = Object.fromEntries(
  ['Reschedule', 'SkipCancel', 'SkipRequest', 'SkipApprove', 'SkipDeny', 'Reset', 'Reassign', 'Audit', 'Delete'].map(
    name => [`Allow${name}`, true],
  ),
);
const offered = { ...work, ProvisionalStatus: 'Offer Outstanding', AllowAcceptDecline: true };
const offer = { Type: 'Opportunity', OpportunityNo: 9, EmployeeNo: 42, Assignment: { ...work, EmployeeNo: 0 } };
const timeOff = { Type: 'TimeOff', PK: 5, BlackOut: { PK: 5, Reason: 'Rest' } };

function open(data: object) {
  const isOffer = (data as { Type: string }).Type === 'Opportunity';
  const model = (isOffer ? new OpportunityModel(data) : toTimeRecord(data)) as ListedTime;
  new ContextMenuDialog({ model }).show();
  return model;
}

test.each<[string, object, string]>([
  ['Call Report', work, '#callreport/12/7'],
  ['Store Calendar', work, '#storecalendar?storeno=3'],
  ['More Info', work, '#moreinfo/7'],
  ['Documents', work, '#callreport/12/7/1/docs'],
  ['Reschedule', { ...work, ...flags }, '#reschedule?assignmentid=7'],
  ['Admin', work, '#admintime/7'],
  ['Audit', { ...work, ...flags }, '#auditassignmentselection/7'],
  ['Add Travel', work, '#travel?assignmentid=7&travelno=0&begindate=2026-12-20'],
  ['Open', { Type: 'Time', PK: 1, ParentTimeNo: 7 }, '#admintime/7'],
  ['Open', { Type: 'Travel', PK: 8 }, '#travel?travelno=8&assignmentid=0'],
  ['Unavailable', timeOff, '#timeoff/5/1900-01-01'],
  ['Accept', offer, '#opportunity/9'],
  ['More Info', offer, '#opportunity/9/moreinfo'],
  ['Documents', offer, '#callreport/12/9/1/docs'],
])('%s leaves for its page, with the menu closed', async (label, data, fragment) => {
  AppModel.set('calendarDisplayDate', '2026-12-20', { silent: true });
  open(data);
  await press(label);
  expect([navigate.mock.lastCall?.[0], popups.open]).toEqual([fragment, undefined]);
});

const noWarnings = { SaveSucceeded: true };
const warning = { SaveSucceeded: false, ValidationMessages: [{ IsWarning: true, Message: 'Sure?' }] };
const change = (values: object) => ({ Status: undefined, StatusReasonNo: undefined, DeleteMe: undefined, ...values });

/** Agrees to the question and to what the web service has found. */
async function carryThrough(label: string, data: object) {
  open(data);
  await press(label);
  await press('OK');
  await vi.waitFor(() => expect(openText()).toContain('Sure?'));
  await press('OK');
  await vi.waitFor(() => expect(updated).toHaveBeenCalledOnce());
}

test.each<[string, object, unknown[], unknown[]]>([
  ['Deny Skip', { ...work, ...flags }, ['POST', 'skipdeny/7', false], ['POST', 'skipdeny/7', true]],
  ['Reset', { ...work, ...flags }, ['POST', 'resetasignment/7', false], ['POST', 'resetasignment/7', true]],
  [
    'Delete',
    { Type: 'Travel', PK: 8 },
    ['PUT', 'time/travel/8', change({ DeleteMe: true, IgnoreWarnings: false })],
    ['PUT', 'time/travel/8', change({ DeleteMe: true, IgnoreWarnings: true })],
  ],
  [
    'Delete',
    timeOff,
    ['PUT', 'blackout/5', change({ DeleteMe: true, IgnoreWarnings: false })],
    ['PUT', 'blackout/5', change({ DeleteMe: true, IgnoreWarnings: true })],
  ],
])('%s asks, sends, and sends again once its warnings are accepted', async (label, data, first, second) => {
  answer.mockResolvedValueOnce(warning).mockResolvedValueOnce(noWarnings);
  await carryThrough(label, data);
  expect(sent()).toEqual([first, second]);
});

test.each([
  ['Reset', { ...work, ...flags }],
  ['Delete', { Type: 'Travel', PK: 8 }],
])('%s is sent once when it was stored, whatever was found', async (label, data) => {
  answer.mockResolvedValueOnce({ ...warning, SaveSucceeded: true });
  await carryThrough(label, data);
  expect(sent()).toHaveLength(1);
});

test.each([
  ['2026-12-24T00:00:00', 'Scheduled'],
  ['', 'Projected'],
])('a cancelled skip of work on "%s" leaves it %s, and the shown record as it was', async (BeginDate, Status) => {
  answer.mockResolvedValueOnce({ ...work, BeginDate }).mockResolvedValueOnce(noWarnings);
  const model = open({ ...work, ...flags, BeginDate: '2026-12-23T00:00:00' }); // planned anew since
  await press('Cancel Skip Request');
  await vi.waitFor(() => expect(updated).toHaveBeenCalledOnce());
  expect(sent()).toEqual([
    ['GET', 'time/assignment/7', undefined],
    ['PUT', 'time/assignment/7', change({ Status, StatusReasonNo: -1, IgnoreWarnings: false })],
  ]);
  expect([updated.mock.lastCall?.[0].time.get('Status'), model.attributes]).toMatchObject([
    Status,
    { Status: 'Skip Requested' },
  ]);
});

test('a skip whose cancelling got no answer can be cancelled again', async () => {
  answer.mockResolvedValueOnce({ ...work, Status: 'Scheduled' }).mockResolvedValueOnce(noWarnings);
  open({ ...work, ...flags });
  await press('Cancel Skip Request');
  await vi.waitFor(() => expect(updated).toHaveBeenCalledOnce());
  expect(sent()).toHaveLength(2);
});

test.each([
  ['Delete', ['Delete', 'OK']],
  ['Reassign', ['Reassign']],
  ['Cancel Skip Request', ['Cancel Skip Request']],
])('%s on an old list leaves work alone that was done meanwhile', async (_label, buttons) => {
  answer.mockResolvedValueOnce({ ...work, Status: 'Completed' });
  open({ ...work, ...flags });
  for (const button of buttons) await press(button);
  await vi.waitFor(() => expect(openText()).toContain('has changed since'));
  await press('OK');
  await vi.waitFor(() => expect(updated).toHaveBeenCalledOnce());
  expect(sent()).toEqual([['GET', 'time/assignment/7', undefined]]);
});

test.each([0, 403, 503])('a look that fails with %i holds no change of the list back', async status => {
  answer.mockRejectedValueOnce(new FailedResponse(status, 'error')).mockResolvedValueOnce(noWarnings);
  open({ ...work, ...flags });
  await press('Delete');
  await press('OK');
  await vi.waitFor(() => expect(updated).toHaveBeenCalledOnce());
  expect(sent().at(-1)).toEqual(['PUT', 'time/assignment/7', expect.objectContaining({ DeleteMe: true })]);
});

test.each([
  ['Deny Skip', true],
  ['Approve Skip', true],
  ['Reset', false],
  ['Delete', false],
])('after Cancel on the question of %s the menu is back: %s', async (label, isBack) => {
  open({ ...work, ...flags });
  await press(label);
  await press('Cancel');
  await turn();
  expect([popups.open?.id, answer.mock.calls]).toEqual([isBack ? 'pupContextMenu' : undefined, []]);
});

test('a refusal without a reason is told, and no list is asked to load again', async () => {
  answer.mockResolvedValueOnce({ SaveSucceeded: false });
  open({ ...work, ...flags });
  await press('Reset');
  await press('OK');
  await vi.waitFor(() => expect(openText()).toContain('Reset (resetAssignment)'));
  expect(updated).not.toHaveBeenCalled();
});

test('an offer is accepted after a new login, on its own page', async () => {
  answer
    .mockRejectedValueOnce(new FailedResponse(401, ''))
    .mockResolvedValueOnce({ Opportunity: { OpportunityNo: 9 } });
  open(offered);
  await press('Accept');
  await vi.waitFor(() => expect(navigate).toHaveBeenCalledWith('#opportunity/9', { trigger: true }));
  expect(sent()).toEqual(Array(2).fill(['GET', 'opportunity/7/42', undefined]));
});

test.each<[string, object]>([
  ['an offered assignment', offered],
  ['an offer', offer],
])('who declines %s too late is told, and sees what is left', async (_case, data) => {
  answer.mockResolvedValueOnce({ NoLongerAvailable: true });
  open(data);
  await press('Decline');
  await vi.waitFor(() => expect(openText()).toContain('problem Declining'));
  await press('OK');
  expect(updated).toHaveBeenCalledOnce();
});

test('work without a date that only the manager can set cannot be accepted', async () => {
  open({ ...offered, BeginDate: '', JobInfo: { SchedulingMode: 'MgrWhoWhen' } });
  await press('Accept');
  expect(openText()).toContain('please contact your manager');
  await press('OK');
  expect([popups.open, answer.mock.calls]).toEqual([undefined, []]);
});

const task = { ...work, IsIncrementalTask: true };
const audit = { ...work, JobInfo: { SchedulingMode: 'MgrAudit' } };
const presented = { IsIncrementalTask: true, ParentStoreJobNo: 20, ParentStoreJobAssignmentNo: 21 };

test.each<[string, object, object, string, string]>([
  ['an incremental task', task, presented, 'Presented Within:', '#callreport/20/21'],
  ['an audit', audit, { PK: 21 }, 'Audited Assignment Summary', '#callreport/12/7'],
])('the menu of %s shows the work that it belongs to', async (_case, data, reply, header, fragment) => {
  answer
    .mockResolvedValueOnce(reply)
    .mockResolvedValueOnce({ ...work, PK: 21, StoreJobNo: 20, StoreLongName: 'Northgate' });
  open(data);
  expect(popups.open).toBeUndefined();
  await vi.waitFor(() => expect(openText()).toMatch(new RegExp(`Harbor.*${header}.*Northgate`)));
  await press('Call Report');
  expect(navigate.mock.lastCall?.[0]).toBe(fragment);
});

test('an audit that was taken along has its menu without a connection too', async () => {
  openRecordStore({ version: 1, stores: ['CallReport'], secrets: [] });
  await recordStore.put('CallReport', { AuditedAssignment: { ...work, PK: 21, StoreLongName: 'Northgate' } }, 12);
  AppModel.set('OnlineState', false);
  open(audit);
  await vi.waitFor(() => expect(openText()).toMatch(/Harbor.*Audited Assignment Summary.*Northgate/));
  await press('Admin');
  expect([navigate.mock.lastCall?.[0], answer.mock.calls]).toEqual(['#admintime/7', []]);
});

test('an audit of no particular work has its menu all the same', async () => {
  answer.mockResolvedValueOnce({ PK: 0 });
  open(audit);
  await press('More Info');
  expect(navigate.mock.lastCall?.[0]).toBe('#moreinfo/7');
});

test('without that work there is no menu, and the user goes back', async () => {
  answer.mockResolvedValueOnce(presented).mockRejectedValueOnce(new FailedResponse(500, 'Oops'));
  open(task);
  await vi.waitFor(() => expect(openText()).toContain('Assignment (getViewData)'));
  await press('OK');
  await turn();
  expect([popups.open, vi.mocked(application.VUVeruda.back).mock.calls.length]).toEqual([undefined, 1]);
});
