import { beforeEach, expect, test, vi } from 'vitest';
import { clock } from '../../lib/clock';
import { Emitter } from '../../lib/emitter';
import { FailedResponse } from '../../lib/http';
import { AppModel } from '../../models/app';
import { EmployeeModel } from '../../models/employee';
import { UserModel } from '../../models/user';
import { application } from '../../services/application';
import { pages, popups } from '../../services/screen';
import { goOn, openText, press, turn } from '../calendar/testing';
import { answer, prepare, SAVED, sent, sentTo, WARNED } from '../scheduling/testing';
import { getLoadData, TimeOffDialog } from './timeoff';

vi.mock('../../services/web-service');

const skipped: unknown[] = [];
vi.mock('../scheduling/skip-request-dialog', () => ({
  SkipRequestDialog: class extends Emitter {
    readonly finished = Promise.resolve();
    constructor({ model }: { model: { id: unknown } }) {
      super();
      skipped.push(model.id);
    }
    show() {}
  },
}));

const days = { BeginDate: '2024-05-01T00:00:00', EndDate: '2024-05-04T00:00:00' };
const back = vi.fn();
let page: TimeOffDialog;

async function open(BlackOut: object, timeoffid = '7', Begindate = '1900-01-01') {
  answer('time/timeoff/', { PK: Number(timeoffid), Type: 'TimeOff', BlackOut, DaysofWeekList: { Items: [] } });
  const loaded = await getLoadData({ timeoffid, Begindate });
  if (!loaded) throw new Error('not loaded');
  page = new TimeOffDialog({ blackoutmodel: loaded.model.get('BlackOut'), timeoffmodel: loaded.model });
  pages.changePage(page);
}

const button = (name: string) =>
  [...page.el.querySelectorAll('button')].find(each => each.textContent?.trim() === name) as HTMLButtonElement;
const overlap = (...allowed: boolean[]) =>
  answer('overlapping', {
    OverlappingAssignments: allowed.map((AllowSkipRequest, index) => ({ PK: index + 1, AllowSkipRequest })),
  });

beforeEach(async () => {
  await prepare();
  skipped.length = 0;
  Object.assign(application.VUVeruda, { back });
  AppModel.set('calendarEmployeeNo', 42);
  UserModel.set('Employee', new EmployeeModel({ PK: 17 }), { silent: true });
  answer('blackout', SAVED);
  overlap();
});

test('a new period is for the employee and the day of the calendar', async () => {
  await open({ PK: 0 }, '0', '2024-05-01');
  expect(page.model.attributes).toMatchObject({ EmployeeNo: 42, BeginDate: '2024-05-01', EndDate: '2024-05-01' });
  button('OK').click();
  await vi.waitFor(() => expect(openText()).toContain('A Start Time must be provided.An End Time must be provided.'));
  await press('OK');
  await turn();
  page.el.querySelector<HTMLInputElement>('[type=checkbox]')?.click();
  button('OK').click();
  button('OK').click();
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
  button('OK').click();
  await turn();
  const [{ body }, ...others] = sentTo('blackout/0');
  expect(others).toEqual([]);
  expect(body).toMatchObject({ EndDate: '2024-05-02', IgnoreWarnings: false });
  expect(sentTo('overlapping')[0].body).toMatchObject({ mobileblackout: { EndDate: '2024-05-02' }, timeno: 0 });
});

test('an unchanged period is left without a question, a changed one only once its changes are given up', async () => {
  await open({ PK: 7, EmployeeNo: 42, ...days });
  expect(page.onNavigate()).toBe(true);
  page.model.set('Reason', 'Sailing');
  expect(page.onNavigate()).toBe(false);
  await press('Cancel');
  await turn();
  expect(page.onNavigate()).toBe(false);
  await press('Discard Changes');
  await vi.waitFor(() => expect(goOn).toHaveBeenCalledOnce());
  expect(page.onNavigate()).toBe(true);
});

test('a save that begins before the question about its changes comes is settled first', async () => {
  await open({ PK: 0 }, '0', '2024-05-01');
  page.model.set('Reason', 'Sailing');
  expect(page.onNavigate()).toBe(false);
  button('OK').click();
  await clock.wait(300); // the question would be there by now
  expect(openText()).toContain('A Start Time must be provided.');
  await press('OK');
  await vi.waitFor(() => expect(page.isSaving).toBe(false));
  expect(page.onNavigate()).toBe(false);
  await press('Discard Changes');
  await vi.waitFor(() => expect(page.onNavigate()).toBe(true));
});

test('a refusal leads away from a save that waits for an answer, once the changes are given up', async () => {
  await open({ PK: 0 }, '0', '2024-05-01');
  page.model.set('Reason', 'Sailing');
  button('OK').click();
  await vi.waitFor(() => expect(openText()).toContain('A Start Time must be provided.'));
  expect(page.onNavigate()).toBe(false);
  await press('Discard Changes');
  await vi.waitFor(() => expect(page.onNavigate()).toBe(true));
});

test('the period of a team can only be read', async () => {
  await open({ PK: 7, TeamNo: 3, ...days });
  const usable = [...page.el.querySelectorAll<HTMLInputElement>('button, input, textarea, select')].filter(
    control => !control.disabled,
  );
  expect(usable.map(({ textContent }) => textContent)).toEqual(['Cancel']);
  expect(page.period.el.textContent).toContain('05/03/2024');
});

test.each([
  ['Yes', [1, 3], 1],
  ['No', [], 1],
  ['Cancel', [], 0],
])('overlapping work and the answer %s', async (label, requested, saves) => {
  overlap(true, false, true);
  await open({ PK: 7, EmployeeNo: 42, ...days });
  button('OK').click();
  await vi.waitFor(() => expect(openText()).toContain('3 overlapping Scheduled Assignments'));
  await press(label);
  if (requested.length) {
    await vi.waitFor(() => expect(openText()).toContain('Some work was not Skip Requested'));
    expect(back).not.toHaveBeenCalled();
    await press('OK');
  }
  await vi.waitFor(() => expect([back.mock.calls.length, page.isBusy]).toEqual([saves, saves > 0]));
  expect([skipped, sentTo('blackout').length]).toEqual([requested, saves]);
});

test('accepted warnings repeat the save; a failure leaves the page as it was', async () => {
  answer('blackout', WARNED, () => Promise.reject(new FailedResponse(500, 'Oops')), SAVED);
  await open({ PK: 7, EmployeeNo: 42, ...days });
  const before = page.model.toJSON();
  button('OK').click();
  await press('OK');
  await vi.waitFor(() => expect(openText()).toContain('TimeOff (saveTimeOff)'));
  await press('OK');
  await vi.waitFor(() => expect(page.isSaving).toBe(false));
  expect([page.model.toJSON(), popups.open]).toEqual([before, undefined]);
  button('OK').click();
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
  expect(sentTo('blackout').map(({ body }) => [body.EndDate, body.IgnoreWarnings])).toEqual([
    ['2024-05-04', false],
    ['2024-05-04', true],
    ['2024-05-04', false],
  ]);
  expect(sent.some(({ body }) => body && 'boxes' in body)).toBe(false);
});

test('a refusal without a reason leaves the page as it was, without a word', async () => {
  answer('blackout', { SaveSucceeded: false, ValidationMessages: [] });
  await open({ PK: 7, EmployeeNo: 42, ...days });
  button('OK').click();
  await vi.waitFor(() => expect(sentTo('blackout')).toHaveLength(1));
  await vi.waitFor(() => expect(page.isSaving).toBe(false));
  expect([popups.open, back.mock.calls]).toEqual([undefined, []]);
});

test('a new period whose answer was lost is changed, and not entered twice', async () => {
  const BlackOut = { PK: 8, CompanyNo: 1, BeginDate: '2024-05-01T00:00:00', EndDate: '2024-05-02T00:00:00' };
  answer('blackout', () => Promise.reject(new FailedResponse(0, '')), SAVED);
  const own = { ...BlackOut, PK: 9, EmployeeNo: 42 };
  answer('rescheduletimecollection', { Collection: [{ Type: 'Travel' }, { BlackOut }, { BlackOut: own }] });
  await open({ PK: 0 }, '0', '2024-05-01');
  page.el.querySelector<HTMLInputElement>('[type=checkbox]')?.click();
  button('OK').click();
  await press('OK');
  await vi.waitFor(() => expect(page.isSaving).toBe(false));
  page.model.set('EndDate', '2024-05-03');
  button('OK').click();
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
  expect(sentTo('blackout').map(({ path, body }) => [path.split('/').at(-1), body.PK, body.EndDate])).toEqual([
    ['0', 0, '2024-05-02'],
    ['9', 9, '2024-05-04'],
  ]);
  expect(sentTo('rescheduletimecollection').map(({ body }) => body)).toEqual([
    { begindatetime: '2024-05-01', employeeno: 42 },
  ]);
});

test('a period that is stored counts as saved while the user still reads what was found', async () => {
  answer('blackout', { SaveSucceeded: true, ValidationMessages: [{ IsWarning: true, Message: 'Ask your manager.' }] });
  await open({ PK: 7, EmployeeNo: 42, ...days });
  const saved = vi.fn();
  page.on('saved', saved);
  button('OK').click();
  await vi.waitFor(() => expect(openText()).toContain('Ask your manager.'));
  expect(saved).toHaveBeenCalled();
  await press('OK');
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
});
