import dayjs from 'dayjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { FailedResponse } from '../../lib/http';
import { UserModel } from '../../models/user';
import { EventDispatcher } from '../../services/event-dispatcher';
import { openText, press, turn } from '../calendar/testing';
import { answer, answerLater, prepare, sentTo } from '../scheduling/testing';
import { TimesheetSummaryView } from './summary-panel';
import { timesheetWeek } from './testing';
import type { Totals } from './totals';

vi.mock('../../services/web-service');

const WINDOW = { StartDate: '2024-04-28', EndDate: '2024-06-09' };
const NEXT = { StartDate: '2024-05-26', EndDate: '2024-07-07' };
const approved = vi.fn();
let panel: TimesheetSummaryView;

/** The first week of May, on its Wednesday. */
async function show(week: Partial<Totals> = {}, day: Partial<Totals> = {}) {
  answer('gettimesheet', [timesheetWeek('2024-04-28', week, day), timesheetWeek('2024-05-05')]);
  panel = new TimesheetSummaryView({ EmployeeNo: 42 });
  panel.on('approved', approved);
  document.body.append(panel.el);
  panel.setStartAndEndDate(WINDOW, dayjs('2024-04-28'));
  panel.setDate(dayjs('2024-04-28'), dayjs('2024-05-01'));
  await turn();
}

const values = () => [...panel.el.querySelectorAll('td')].map(cell => cell.textContent?.trim());
const boxes = () => [...panel.el.querySelectorAll<HTMLInputElement>('[type=checkbox]')];
const switchView = () => panel.el.querySelector<HTMLElement>('.below-totals button')?.click();

beforeEach(async () => {
  await prepare();
  UserModel.set('Permissions', { Allow_Approve: '1', ViewEmployeeExpenses: '1' }, { silent: true });
});
afterEach(() => panel.remove());

test('the day and its week show their totals, in the form of each', async () => {
  const day = { PlannedDuration: 45, WorkDuration: 135, Miles: 3.26, Mileage: -1234.5, OtherPay: 5 };
  await show({ WorkDuration: 1500, OtherPay: 12 }, day);
  expect(values()).toEqual(['0:45', '2:15', '-', '-', '0:03', '3.3', '-$1,234.50', '$5.00', '$-', '$-', '']);
  expect(panel.el.querySelector('.link')).toBeNull();
  switchView();
  expect(values()).toEqual(['-', '25:00', '-', '-', '1:00', '-', '$-', '$12.00', '$-', '$-', '']);
  expect(panel.el.querySelector('.link')?.textContent).toBe('$12.00');
});

test('the weeks of a range come with one request, and again when times have changed', async () => {
  await show();
  panel.setStartAndEndDate(WINDOW, dayjs('2024-05-05'));
  panel.setDate(dayjs('2024-05-05'), dayjs('2024-05-11'));
  panel.setStartAndEndDate(NEXT, dayjs('2024-05-26')); // a week of both ranges
  expect([sentTo('gettimesheet').length, values()[4]]).toEqual([1, '0:06']);
  panel.setStartAndEndDate(NEXT, dayjs('2024-06-09'));
  EventDispatcher.trigger('timeUpdated');
  expect(sentTo('gettimesheet').map(({ body }) => body.startdate)).toEqual(['2024-04-28', '2024-05-26', '2024-05-26']);
});

test('of another employee nothing is shown before it is there, and nothing that comes too late', async () => {
  await show({}, { ApproveableCount: 1 });
  const sendLate = answerLater('gettimesheet', [timesheetWeek('2024-04-28', {}, { TotalDuration: 8 })]);
  panel.setEmployee(7, 'Chen, Ida');
  expect([values().join(''), boxes()]).toEqual(['', []]);
  panel.setEmployee(8, 'Holt, Sam');
  await turn();
  sendLate([timesheetWeek('2024-04-28', {}, { TotalDuration: 7 })]);
  await turn();
  expect(values()[4]).toBe('0:08');
});

test.each([
  [{ ApproveableCount: 3, ApprovedCount: 1 }, [false, true], 'timebatchapprove/'],
  [{ ApproveableCount: 3, ApprovedCount: 3 }, [true, false], 'timebatchunapprove/'],
])('a tap with %o is about the whole day', async (counts, state, path) => {
  await show({}, { ...counts, SubmittedCount: 2, SubmittedApprovedCount: 2 });
  answer(path, null);
  const [box, locked] = boxes();
  expect([box.checked, box.indeterminate, locked.checked, locked.disabled]).toEqual([...state, true, true]);
  box.click();
  await vi.waitFor(() => expect(approved).toHaveBeenCalledOnce());
  expect(sentTo('timebatch')).toEqual([{ path, body: { employeeno: 42, begindate: '05/01/2024', enddate: null } }]);
  expect(sentTo('gettimesheet')).toHaveLength(2);
});

test('a failed approval of the week leaves the box as it was', async () => {
  await show({ ApproveableCount: 3, ApprovedCount: 1 });
  answer('timebatch', () => Promise.reject(new FailedResponse(500, 'Oops')));
  switchView();
  const [box] = boxes();
  box.click();
  await vi.waitFor(() => expect(openText()).toContain('TimeSheetSummary (approve)'));
  await press('OK');
  await vi.waitFor(() => expect([box.checked, box.indeterminate]).toEqual([false, true]));
  expect(sentTo('timebatch')[0].body).toMatchObject({ begindate: '04/28/2024', enddate: '05/04/2024' });
  expect(approved).not.toHaveBeenCalled();
});

test('an approval shows as withdrawn, though the answer to that was lost', async () => {
  await show({}, { ApproveableCount: 3, ApprovedCount: 3 });
  answer('timebatch', () => Promise.reject(new FailedResponse(0, '')));
  answer('gettimesheet', [timesheetWeek('2024-04-28', {}, { ApproveableCount: 3, ApprovedCount: 0 })]);
  boxes()[0].click();
  await press('OK');
  await vi.waitFor(() => expect(approved).toHaveBeenCalledOnce());
  expect(boxes()[0].checked).toBe(false);
});

test('other pay is listed with as many decimals as it needs', async () => {
  const item = { ExpenseDate: '2024-05-01T00:00:00', ExpenseType: 'Phone', Amount: 3, PaidDate: '', Approved: true };
  answer('otherpay/42/2024-04-28/2024-05-04', [
    { ...item, AssignmentNo: 5, BitmapName: 'IconTime', Description: 'Amount per assignment', Quantity: 2, Rate: 1.5 },
    { ...item, Description: 'Weekly', Quantity: 0, Rate: 0.12345, PaidDate: '2024-05-12T00:00:00' },
  ]);
  await show({ OtherPay: 12 });
  panel.setEmployee(42, 'Holt, Mara');
  await turn();
  switchView();
  panel.el.querySelector<HTMLElement>('.link')?.click();
  await vi.waitFor(() => expect(openText()).toContain('Other Pay - Holt, Mara - Week Ending 05/04/2024'));
  const lines = openText().split('Assignment:').slice(1);
  expect(lines[0]).toContain('Quantity:2.00Rate:1.50Amount:$3.00');
  expect(lines[1]).toContain('Quantity:Rate:.12345Amount:$3.00Approved:Paid Date:05/12/2024');
  expect(document.querySelectorAll('dialog .bitmap')).toHaveLength(1);
  await press('Close');
});
