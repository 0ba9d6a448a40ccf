import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { connection } from '../../lib/connection';
import { AppModel } from '../../models/app';
import { UserModel } from '../../models/user';
import type { WorkSchedule } from '../../models/work-schedule';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { application, type Reauthentication } from '../../services/application';
import { FormatSystemDate } from '../../services/format';
import { pages, popups } from '../../services/screen';
import { availableHours } from './available-hours';
import { EmployeeAvailabilityDialog } from './employeeavailability-dialog';
import { areaBetween, shownHours, slotsOf } from './week-grid';

const period = (BeginDay: number, begin: string, EndDay: number, end: string) => ({
  PK: 5,
  BeginDay,
  EndDay,
  BeginDate: `1900-01-01T${begin}:00`,
  EndDate: `1900-01-01T${end}:00`,
});
const schedule = (...BlackOuts: object[]) => ({ PK: 61, BeginDate: null, EndDate: null, BlackOuts }) as WorkSchedule;

const ALL_DAY = 'Available All Day';
const NEVER = 'Not Available';

test.each<[string, WorkSchedule, string[]]>([
  ['nothing', schedule(), Array(7).fill(ALL_DAY)],
  ['a whole week', schedule(period(1, '00:00', 1, '00:00')), Array(7).fill(NEVER)],
  [
    'a night into the week, and a noon',
    schedule(period(7, '22:00', 1, '06:00'), period(1, '12:00', 1, '13:00')),
    ['6:00 AM - 12:00 PM, 1:00 PM - 12:00 AM', ...Array(5).fill(ALL_DAY), '12:00 AM - 10:00 PM'],
  ],
  [
    'all but two hours of a Monday',
    schedule(period(2, '10:00', 2, '08:00')),
    [NEVER, '8:00 AM - 10:00 AM', ...Array(5).fill(NEVER)],
  ],
])('a week without %s', (_case, weekly, texts) => {
  expect(availableHours(weekly)).toEqual(texts);
});

test('a drag takes the same times on each day, whichever way it goes', () => {
  const [late, early] = [
    { day: 2, minute: 23 * 60 + 15 },
    { day: 1, minute: 22 * 60 },
  ];
  const area = areaBetween(late, early, 60);
  expect(area).toEqual(areaBetween(early, late, 60));
  expect(slotsOf(area, 60).map(({ begin }) => begin / 60)).toEqual([46, 70, 47, 71]);
  expect(slotsOf(areaBetween(late, late, 15), 15)).toEqual([{ begin: 4275, end: 4290 }]);
  expect([0, 10, 25, 35].map(excess => shownHours(excess).length)).toEqual([24, 18, 16, 12]);
});

const request = vi.fn();
let answers: Record<string, unknown>;

beforeAll(async () => {
  Object.assign(connection, { serviceRoot: 'https://host/svc/', baseUrl: 'https://host/', headers: () => ({}) });
  await loadLocalizedStrings('en');
  AppModel.set({ Features: { First_Day_Of_Week: '1' } }, { silent: true });
  UserModel.set({ Permissions: { Edit_Schedule_Availability: 1 } }, { silent: true });
});

beforeEach(() => {
  request.mockReset();
  answers = {
    'employee/workschedule/42': { CurrentWorkSchedule: schedule(), FutureWorkSchedule: { ...schedule(), PK: null } },
  };
  vi.spyOn(window, 'fetch').mockImplementation(async (address, { method, body } = {}) => {
    const path = String(address).replace('https://host/svc/', '');
    if (method !== 'GET' && path.includes('employee')) request(path, JSON.parse(String(body ?? null)));
    const answer = answers[path] ?? {};
    return typeof answer === 'number' ? new Response('', { status: answer }) : Response.json(answer);
  });
  connection.request = async (method, address, body) => {
    if (method === 'GET') return { PK: 42, EmployeeStandardMinutes: 2280, ShowMaxTravelDistance: true };
    const path = address.replace('https://host/svc/', '');
    request(path, body);
    return answers[path] ?? { SaveSucceeded: true };
  };
});
afterEach(() => {
  popups.open?.finish();
  vi.restoreAllMocks();
});

const shown = () => popups.open?.el.textContent ?? '';
const press = (name: string) =>
  [...(popups.open?.el.querySelectorAll('button') ?? [])]
    .find(({ textContent }) => textContent?.trim() === name)
    ?.click();
const sentPaths = () => request.mock.calls.map(([path]) => path);

async function openEditor() {
  const editor = new EmployeeAvailabilityDialog({ employeeno: 42 });
  editor.show();
  await vi.waitFor(() => expect(editor.isOpen).toBe(true));
  return editor;
}

test('hours and miles are saved before both schedules, and only when they were edited', async () => {
  const editor = await openEditor();
  await userEvent.fill(editor.el.querySelector('#txtEmployeeStandardHours') as HTMLElement, '37,5');
  await userEvent.fill(editor.el.querySelector('#txtMaxTravelDistance') as HTMLElement, '2.5');
  press('OK');
  await vi.waitFor(() => expect(shown()).toContain('does not allow decimal places'));
  press('OK');
  await vi.waitFor(() => expect(editor.isOpen).toBe(true));
  await userEvent.fill(editor.el.querySelector('#txtMaxTravelDistance') as HTMLElement, '');
  const ValidationMessages = [{ IsWarning: true, Message: 'More than others' }];
  answers['employee/profile/42'] = { SaveSucceeded: true, ValidationMessages };
  answers['saveemployeeworkschedule/'] = 500;
  press('OK');
  await vi.waitFor(() => expect(shown()).toContain('More than others'));
  press('OK');
  await vi.waitFor(() => expect(shown()).toContain('Employee Availability.'));
  press('OK');
  await vi.waitFor(() => expect(editor.isOpen).toBe(true));
  expect(editor.dialogResult).toBe(true); // half of it is stored, also if the user gives up now
  answers['saveemployeeworkschedule/'] = 200; // an empty answer
  press('OK');
  expect(await editor.finished).toBe(true);

  const [[path, employee], ...schedules] = request.mock.calls;
  expect([path, employee.EmployeeStandardMinutes, employee.MaxTravelDistance]).toEqual([
    'employee/profile/42',
    2250,
    null,
  ]);
  expect(schedules.map(([place]) => place)).toEqual(Array(2).fill('saveemployeeworkschedule/'));
  expect(schedules[1][1]).toMatchObject({
    currentemployeeworkschedule: { EmployeeNo: 42, BeginDate: FormatSystemDate(), EndDate: null },
    futureemployeeworkschedule: { EmployeeNo: 42, BeginDate: null, EndDate: null, BlackOuts: [] },
  });
});

test('edits are asked about when the page is left, and dropped by Cancel', async () => {
  const mayLeave = () => pages.routeLocker?.('calendar') !== false;
  const editor = await openEditor();
  expect(mayLeave()).toBe(true);
  editor.el.querySelector<HTMLElement>('#editCurrentAvailability')?.click();
  await vi.waitFor(() => expect(popups.open).not.toBe(editor));
  const quarter = popups.open?.el.querySelector('.quarter') as HTMLElement;
  expect(mayLeave()).toBe(true);
  await userEvent.click(quarter);
  expect(mayLeave()).toBe(false);
  await vi.waitFor(() => expect(shown()).toContain('Discard Changes?'));
  press('Cancel');
  await vi.waitFor(() => expect(popups.open?.el.contains(quarter)).toBe(true));
  press('OK');
  await vi.waitFor(() => expect(editor.isChanged).toBe(true));
  expect(mayLeave()).toBe(false);
  await vi.waitFor(() => expect(shown()).toContain('Discard Changes?'));
  press('Cancel');
  await vi.waitFor(() => expect(editor.isOpen).toBe(true));
  press('Cancel');
  expect([await editor.finished, popups.open, mayLeave()]).toEqual([undefined, undefined, true]);
});

test('a future schedule that is switched off is deleted once, after a warning about the hours left', async () => {
  answers['employee/workschedule/42'] = {
    CurrentWorkSchedule: schedule(period(1, '00:00', 7, '00:00')),
    FutureWorkSchedule: { ...schedule(period(2, '09:00', 2, '17:00')), PK: 62, BeginDate: '2090-05-02' },
  };
  const editor = await openEditor();
  editor.el.querySelector<HTMLInputElement>('#chkFutureAvailability')?.click();
  press('OK');
  await vi.waitFor(() => expect(shown()).toContain('a total of 24.00 available hours on your Current Schedule'));
  expect(shown()).toContain('set to 38.00 hours');
  press('OK');
  await vi.waitFor(() => expect(shown()).toContain('Delete Future Schedule'));
  press('Cancel');
  await vi.waitFor(() => expect(editor.isOpen).toBe(true));
  expect(request).not.toHaveBeenCalled();

  answers['saveemployeeworkschedule/'] = 500;
  press('OK');
  await vi.waitFor(() => expect(shown()).toContain('available hours'));
  press('OK');
  await vi.waitFor(() => expect(shown()).toContain('Delete Future Schedule'));
  press('OK');
  await vi.waitFor(() => expect(shown()).toContain('Employee Availability.'));
  press('OK');
  await vi.waitFor(() => expect(editor.isOpen).toBe(true));
  answers = {};
  press('OK');
  await vi.waitFor(() => expect(shown()).toContain('available hours'));
  press('OK');
  expect(await editor.finished).toBe(true);
  expect(sentPaths()).toEqual([
    'employee/deletefutureworkschedule/62',
    'saveemployeeworkschedule/',
    'saveemployeeworkschedule/',
  ]);
});

test('after a login the user is asked again whether the future schedule goes', async () => {
  const authenticate = vi.fn<Reauthentication['authenticate']>();
  Object.assign(application, { Authenticator: { authenticate } });
  answers['employee/workschedule/42'] = { CurrentWorkSchedule: schedule(), FutureWorkSchedule: schedule() };
  answers['employee/deletefutureworkschedule/61'] = 401;
  const editor = await openEditor();
  editor.el.querySelector<HTMLInputElement>('#chkFutureAvailability')?.click();
  press('OK');
  await vi.waitFor(() => expect(shown()).toContain('Delete Future Schedule'));
  press('OK');
  await vi.waitFor(() => expect(authenticate).toHaveBeenCalledOnce());
  await vi.waitFor(() => expect(editor.isOpen).toBe(true));
  authenticate.mock.lastCall?.[0]?.();
  await vi.waitFor(() => expect(shown()).toContain('Delete Future Schedule'));
});

test('a new future schedule whose answer was lost is stored once, and goes when it is switched off', async () => {
  const editor = await openEditor();
  Object.assign(editor, { future: { ...editor.future, PK: null, BlackOuts: [period(2, '09:00', 2, '17:00')] } });
  Object.assign(editor, { futureDate: '2090-05-02', isFutureChecked: true });
  editor.render();
  answers['saveemployeeworkschedule/'] = 500;
  const saveInVain = async () => {
    press('OK');
    await vi.waitFor(() => expect(shown()).toContain('Employee Availability.'));
    press('OK');
    await vi.waitFor(() => expect(editor.isOpen).toBe(true));
  };
  await saveInVain();
  answers['employee/workschedule/42'] = {
    CurrentWorkSchedule: schedule(),
    FutureWorkSchedule: { ...schedule(), PK: 62 },
  };
  await saveInVain();
  expect(request.mock.calls.map(([, { futureemployeeworkschedule }]) => futureemployeeworkschedule.PK)).toEqual([
    null,
    62,
  ]);
  editor.el.querySelector<HTMLInputElement>('#chkFutureAvailability')?.click();
  press('OK');
  await vi.waitFor(() => expect(shown()).toContain('Delete Future Schedule'));
});
