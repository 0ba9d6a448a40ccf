import dayjs from 'dayjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { AppModel } from '../../models/app';
import { SJAModel } from '../../models/assignment';
import { UserModel } from '../../models/user';
import { application } from '../../services/application';
import { pages, popups } from '../../services/screen';
import { openText, press, turn } from '../calendar/testing';
import { RescheduleDialog } from './reschedule';
import { answer, answerLater, prepare, pressAll, SAVED, sent, sentTo, WARNED } from './testing';

vi.mock('../../services/web-service', { spy: true });

const TODAY = dayjs().startOf('day');
const at = (days: number, time = '00:00') => `${TODAY.add(days, 'day').format('YYYY-MM-DD')}T${time}:00`;

beforeEach(async () => {
  await prepare();
  AppModel.set('TimeInterval', 15, { silent: true });
  answer('validateemployeeskills', false);
  answer('time/assignment/7', SAVED);
  answer('samestore', []);
});

function open(data: object = {}, options: object = {}) {
  const sjamodel = new SJAModel({
    PK: 7,
    Type: 'Assignment',
    Status: 'Scheduled',
    EmployeeNo: 42,
    EmployeeInfo: { PK: 42, NameLFM: 'Lindqvist, Mara' },
    BeginDate: at(0),
    BeginTime: at(0, '10:00'),
    DefaultBeginTime: at(0, '10:00'),
    Duration: 90,
    ...data,
  });
  const page = new RescheduleDialog({ sjamodel, ...options });
  pages.changePage(page);
  return page;
}

const saves = () => sentTo('time/assignment/7');
const back = () => vi.mocked(application.VUVeruda.back);

test('a moved assignment is saved once, however often OK is pressed, and the page is left once', async () => {
  const page = open();
  page.sjamodel.set('BeginTime', at(0, '11:15'));
  expect(page.onNavigate()).toBe(false);
  await pressAll('Cancel');
  await Promise.all([page.btnReschedule_clicked(), page.btnReschedule_clicked()]);
  await page.btnReschedule_clicked();
  const [{ body }, ...others] = saves();
  expect(others).toEqual([]);
  expect(body).toMatchObject({ Status: 'Scheduled', IgnoreWarnings: false, SuppressMissingEndTimeError: true });
  expect(dayjs(body.EndTime as string).format('HH:mm')).toBe('12:45');
  expect([back().mock.calls.length, page.onNavigate()]).toEqual([1, true]);
});

test('work whose day is taken away waits among the unscheduled work of its employee', async () => {
  const page = open();
  page.sjamodel.set('BeginDate', '');
  await page.btnReschedule_clicked();
  const unscheduled = { EmployeeNo: 42, Status: 'Projected', BeginDate: '', BeginTime: '', EndTime: null };
  expect(saves()[0].body).toMatchObject(unscheduled);
});

test('hours of work that was saved in part give way to a new schedule only if the user agrees', async () => {
  const page = open({
    JobInfo: { SystemActivityID: 'Assembly' },
    EndTime: at(0, '11:30'),
    OriginalBeginDate: at(0),
    OriginalBeginTime: at(0, '18:00'),
    OriginalEndTime: at(0, '20:30'),
    BreakTimes: [{ PK: 3, BeginTime: at(0, '10:30'), EndTime: at(0, '11:00') }],
  });
  page.sjamodel.set('BeginDate', at(1));
  for (const [button, count] of [
    ['Cancel', 0],
    ['OK', 1],
  ] as const) {
    const isOver = page.btnReschedule_clicked();
    await vi.waitFor(() => expect(openText()).toContain('already saved'));
    await pressAll(button);
    await isOver;
    expect(saves()).toHaveLength(count);
  }
  expect(saves()[0].body.BreakTimes).toEqual([]);
  expect(page.sjamodel.get('BreakTimes')).toHaveLength(1);
});

test.each([
  ['off the grid', { BeginTime: at(0, '10:07') }],
  ['missing', { BeginTime: '' }],
])('a time that is %s is refused before anything is sent', async (_case, change) => {
  const page = open();
  page.sjamodel.set(change);
  const isOver = page.btnReschedule_clicked();
  await vi.waitFor(() => expect(openText()).toContain('divisible by 15'));
  await pressAll('OK');
  await isOver;
  expect([sentTo('skills').length, page.isSaving]).toEqual([0, false]);
});

test('whoever lacks a skill leaves the assignment, which then looks for somebody else', async () => {
  answer('validateemployeeskills', true);
  answer('assignmentcandidates', { Collection: [{ EmployeeNo: 43, Distance: 5, AvailableHoursRemaining: 8 }] });
  const page = open();
  const isOver = page.btnReschedule_clicked();
  await vi.waitFor(() => expect(openText()).toContain('Unstaff Assignment?'));
  await pressAll('Cancel');
  await isOver;
  expect(saves()).toEqual([]);

  UserModel.set('Permissions', { Reassign: '1' }, { silent: true });
  void page.btnReschedule_clicked();
  await vi.waitFor(() => expect(openText()).toContain('Reassign Assignment?'));
  await pressAll('OK');
  await vi.waitFor(() => expect(popups.open?.id).toBe('pupReassign'));
  expect(saves()[0].body).toMatchObject({
    EmployeeNo: null,
    EmployeeInfo: null,
    Status: 'Projected',
  });
  expect(back()).not.toHaveBeenCalled();
  popups.open?.close();
  await vi.waitFor(() => expect(back()).toHaveBeenCalledTimes(1));
});

test('who gives up the changes comes to the page before, wherever the way was leading', async () => {
  const page = open();
  page.sjamodel.set('BeginDate', at(2));
  expect(page.onNavigate()).toBe(false);
  await pressAll('Discard Changes');
  expect([back().mock.calls.length, page.onNavigate()]).toEqual([1, true]);
});

test('accepted warnings lead to the same save once more', async () => {
  answer('time/assignment/7', WARNED, SAVED);
  const page = open();
  const isOver = page.btnReschedule_clicked();
  await pressAll('OK');
  await isOver;
  expect(saves().map(({ body }) => body.IgnoreWarnings)).toEqual([false, true]);
});

test.each([
  ['scheduled too', 'Schedule These Too', {}, 1],
  ['left alone', 'Cancel', {}, 0],
  ['refused', 'Schedule These Too', { SaveSucceeded: false }, 1],
])('other work at the store is %s, and the page is left once', async (_case, button, reply, posts) => {
  answer('samestore/', reply);
  const isBegun = {
    JobInfo: { SystemActivityID: 'Assembly' },
    BeginDate: at(0),
    BeginTime: at(0),
    EndTime: at(0, '02:00'),
  };
  const other = { PK: 8, Type: 'Assignment', StoreLongName: 'Dunmore' };
  answer('samestore/7', [other, { ...other, PK: 9, ...isBegun }]);
  const page = open();
  page.sjamodel.set('BeginDate', at(2));
  const isOver = page.btnReschedule_clicked();
  await vi.waitFor(() => expect(openText()).toContain('Dunmore'));
  await press(button);
  if ('SaveSucceeded' in reply) await pressAll('OK');
  await isOver;
  const requests = sent.filter(({ path }) => path === 'scheduling/samestore/');
  expect([requests.length, back().mock.calls.length]).toEqual([posts, 1]);
  if (posts) expect(requests[0].body).toMatchObject({ timeno: 7, oMobileAssignments: [{ PK: 8 }] });
});

test('the list shows the day that is chosen now, whichever answer comes last', async () => {
  const page = open({ BeginDate: '', BeginTime: '' });
  const day = (name: string) => ({ Collection: [{ PK: 1, Type: 'Assignment', StoreLongName: name }] });
  const answerFirst = answerLater('rescheduletimecollection', day('Second day'));
  page.sjamodel.set('BeginDate', at(1));
  expect(page.el.textContent).toContain('Retrieving...');
  page.sjamodel.set('BeginDate', at(2));
  await vi.waitFor(() => expect(page.el.textContent).toContain('Second day'));
  answerFirst(day('First day'));
  await turn();
  expect(page.el.textContent).not.toContain('First day');
  expect(page.el.querySelector('h2')?.textContent).toContain(TODAY.add(2, 'day').format('MM/DD/YYYY'));
});

test('a job with preferred days offers them, and keeps the time', async () => {
  const Days = [1, 3].map(days => ({
    Value: { PriorityDate: at(days), DayOfWeekText: `In ${days}`, Description: 'Quiet' },
  }));
  const page = open({}, { PrioritySchedule: { Days }, BeginDateTime: at(5) });
  page.el.querySelector<HTMLButtonElement>('.time-button')?.click();
  expect([...(popups.open?.el.querySelectorAll('.row') ?? [])].map(row => row.textContent.trim()).at(-1)).toBe(
    'Other Date',
  );
  popups.open?.el.querySelectorAll<HTMLButtonElement>('.row')[1].click();
  await turn();
  expect(dayjs(page.sjamodel.get('BeginDate')).isSame(at(3))).toBe(true);
  expect(page.sjamodel.get('BeginTime')).toBe(at(0, '10:00'));
});
