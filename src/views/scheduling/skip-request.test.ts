import { beforeEach, expect, test, vi } from 'vitest';
import { FailedResponse } from '../../lib/http';
import { SJAModel } from '../../models/assignment';
import { popups } from '../../services/screen';
import { openText, press, turn, updated } from '../calendar/testing';
import { ReassignDialog } from './reassign-dialog';
import { SkipRequestDialog } from './skip-request-dialog';
import { answer, choose, explain, prepare, pressAll, SAVED, sent, sentTo, WARNED } from './testing';

vi.mock('../../services/web-service', { spy: true });

const Collection = [
  { PK: 401, Description: 'Store closed', RequiresExplanation: false },
  { PK: 403, Description: 'Refused', RequiresExplanation: true },
];

/** As the web service has the assignment by now: somebody has planned it anew. */
const PRESENT = { PK: 7, TeamNo: 3, Status: 'Scheduled', BeginDate: '2026-12-28T00:00:00' };

beforeEach(async () => {
  await prepare();
  answer('statusreasons', { Collection });
  answer('time/assignment/7', PRESENT, SAVED);
});

const assignment = (data: object = {}) =>
  new SJAModel({ PK: 7, Type: 'Assignment', Status: 'Scheduled', TeamNo: 3, StatusReasonNo: -1, ...data });

async function open(options: object = {}) {
  const dialog = new SkipRequestDialog({ model: assignment(), ...options });
  dialog.show();
  await vi.waitUntil(() => dialog.isOpen);
  return dialog;
}

const ok = () => popups.open?.el.querySelector('.main') as HTMLButtonElement;
const requests = () => sentTo('time/assignment/7').flatMap(({ body }) => (body ? [body] : []));

test('a request needs a reason, and the explanation that the reason asks for', async () => {
  const dialog = await open();
  const states = [ok().disabled];
  for (const step of [() => explain('Shut'), () => choose(403), () => explain('abc'), () => explain('abcd')]) {
    step();
    states.push(ok().disabled);
  }
  expect(states).toEqual([true, true, false, true, false]);
  expect(sent[0].path).toBe('statusreasons/');
  dialog.finish();
});

test('it is sent once, again with accepted warnings, and leaves the record as it was', async () => {
  answer('time/assignment/7', PRESENT, WARNED, SAVED);
  const dialog = await open();
  choose(403);
  explain('No way in');
  const button = ok();
  button.click();
  button.click();
  await vi.waitFor(() => expect(openText()).toContain('Far away'));
  await pressAll('OK');
  await dialog.finished;
  const skip = {
    Status: 'Skip Requested',
    StatusReasonNo: '403',
    StatusReason: 'No way in',
    BeginDate: PRESENT.BeginDate,
  };
  expect(requests()).toMatchObject([
    { ...skip, IgnoreWarnings: false },
    { ...skip, IgnoreWarnings: true },
  ]);
  expect([requests().length, dialog.model?.get('Status'), updated.mock.calls.length]).toEqual([2, 'Scheduled', 1]);
});

test('after a failure the choice stands, and can be sent again', async () => {
  const fail = () => Promise.reject(new FailedResponse(500, 'Broken'));
  answer('time/assignment/7', PRESENT, fail, PRESENT, SAVED);
  const dialog = await open();
  choose(403);
  explain('No way in');
  ok().click();
  await vi.waitFor(() => expect(openText()).toContain('saveSkipRequest'));
  await pressAll('OK');
  await vi.waitUntil(() => dialog.isOpen);
  ok().click();
  await dialog.finished;
  expect(requests().map(({ StatusReason }) => StatusReason)).toEqual(['No way in', 'No way in']);
});

test('a skip that is approved on an old list leaves work alone that was done meanwhile', async () => {
  answer('time/assignment/7', { ...PRESENT, Status: 'Completed' }, SAVED);
  const model = assignment({ Status: 'Skip Requested', StatusReasonNo: 401, StatusReason: 'Flood' });
  const dialog = await open({ model, mode: 'Approve' });
  ok().click();
  await vi.waitFor(() => expect(openText()).toContain('has changed since'));
  await pressAll('OK');
  await dialog.finished;
  expect([requests(), updated.mock.calls.length]).toEqual([[], 1]);
});

test('Cancel asks only about what was entered, and again what was requested before', async () => {
  const untouched = await open();
  await press('Cancel');
  expect([await untouched.finished, popups.open]).toEqual([undefined, undefined]);

  const dialog = await open({ model: assignment({ StatusReasonNo: 403, StatusReason: 'Long' }), mode: 'Approve' });
  expect(ok().disabled).toBe(false);
  await pressAll('Cancel');
  expect(openText()).toContain('Discard Changes?');
  await pressAll('Cancel');
  expect([dialog.isOpen, dialog.choice?.explanation]).toEqual([true, 'Long']);
  await pressAll('Cancel', 'Discard Changes');
  expect([await dialog.finished, popups.open]).toEqual([undefined, undefined]);
});

test('a skip is approved together with the change to another employee', async () => {
  answer('assignmentcandidates', { Collection: [{ EmployeeNo: 43, Distance: 5, AvailableHoursRemaining: 8 }] });
  answer('time/assignment/7', { ...PRESENT, Status: 'Skip Requested' });
  answer('reassign', SAVED);
  const model = assignment({ Status: 'Skip Requested', EmployeeNo: 42, StatusReasonNo: 401, StatusReason: 'Flood' });
  const dialog = new ReassignDialog({ model });
  dialog.show();
  (await vi.waitUntil(() => popups.open?.el.querySelector<HTMLElement>('tbody tr'))).click();
  await pressAll('OK', 'OK');
  await press('Approve Skip');
  await dialog.finished;
  expect(requests()).toMatchObject([
    { SkipApprove: true, SkipApproveStatusReasonNo: '401', SkipApproveStatusReason: 'Flood' },
  ]);
});

test.each([
  ['ok', { AllowSkipRequest: true }, 1],
  ['unauth', { AllowSkipRequest: false }, 0],
  ['error', () => Promise.reject(new FailedResponse(500, 'Broken')), 0],
])('a link from outside learns "%s" from the assignment', async (expected, reply, reasonRequests) => {
  answer('time/assignment/7', typeof reply === 'function' ? reply : { PK: 7, ...reply });
  const told = new Promise(callback => new SkipRequestDialog({ sjaid: '7', callback }));
  await turn();
  if (expected === 'error') await pressAll('OK');
  expect([await told, sentTo('statusreasons').length]).toEqual([expected, reasonRequests]);
});

test('without reasons the popup never opens, and whoever waits for it goes on', async () => {
  answer('statusreasons', () => Promise.reject(new FailedResponse(500, 'Broken')));
  const dialog = new SkipRequestDialog({ model: assignment() });
  dialog.show();
  await vi.waitFor(() => expect(openText()).toContain('Status Reason List'));
  await pressAll('OK');
  expect([await dialog.finished, popups.open]).toEqual([undefined, undefined]);
});
