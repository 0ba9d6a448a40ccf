/*
 * Tests CalendarView by itself: which requests it makes, which answers it accepts and what its
 * days, cards and lists then show. `open` puts the view into the document and waits for the first
 * `dataBound`, which `bound` counts. By default the mocked service answers at once from `times`
 * and `OpportunitiesCount`; tests about the order of answers call `holdAnswers` instead and
 * release them by hand. Timesheet requests are answered at once in both cases.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { clock } from '../../lib/clock';
import { connection } from '../../lib/connection';
import { FailedResponse } from '../../lib/http';
import { openRecordStore, recordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import { EmployeeModel } from '../../models/employee';
import { UserModel } from '../../models/user';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { application } from '../../services/application';
import { popups } from '../../services/screen';
import { callService } from '../../services/web-service';
import { timesheetWeek } from '../timesheet/testing';
import { CalendarView, type EmployeeCalendarOptions } from './calendar';
import { turn } from './testing';

vi.mock('../../services/web-service', { spy: true });

const request = vi.mocked(callService);
const authenticate = vi.fn();
const bound = vi.fn();
let view: CalendarView;

/**
 * One hour, from 9:00 to 10:00, on the given day. No job is set, so a filter on a job leaves such
 * a record out.
 */
const work = (PK: number, day: string, others = {}) => ({
  PK,
  Type: 'Assignment',
  Status: 'Scheduled',
  BeginDate: `${day}T00:00:00`,
  BeginTime: `${day}T09:00:00`,
  EndTime: `${day}T10:00:00`,
  EndDate: `${day}T00:00:00`,
  BitmapName: 'IconCallReportScheduled',
  StoreLongName: `Store ${PK}`,
  ...others,
});
const undated = { BeginDate: '', BeginTime: '', EndTime: '', EndDate: '' };

const TIMESHEET = 'gettimesheetsummarydatabymonth/';
let times: object[];
let OpportunitiesCount: number;

/** Answers that wait until the test lets them go. */
function holdAnswers() {
  // Employee 7 gets a record with PK 7 and a count of 7, so a test can tell whose answer was
  // accepted. Each request adds its release at the end, in the order of asking.
  const answers: (() => void)[] = [];
  request.mockImplementation(
    (_method, path, options) =>
      new Promise(answer => {
        if (path === TIMESHEET) return answer([]);
        const employee = Number(options?.query?.EmployeeNo ?? 0);
        const found = path === 'calendar/' ? [work(employee, '2026-12-24')] : { OpportunitiesCount: employee };
        answers.push(() => answer(found));
      }),
  );
  return answers;
}

/**
 * Runs up to its `await` at once, so a test that does not await it already has a view that has
 * sent its requests. The listener is attached before rendering so that no binding is missed.
 */
async function open(options: EmployeeCalendarOptions = {}) {
  view = new CalendarView({ Mobile: true, date: '2026-12-24', ...options });
  view.on('dataBound', bound);
  document.body.replaceChildren(view.el);
  view.render();
  await vi.waitFor(() => expect(bound).toHaveBeenCalled());
}

/**
 * The first day of each range asked for. December 2026 begins on a Tuesday, so its range starts on
 * Sunday, 2026-11-29.
 */
const monthsAsked = () =>
  request.mock.calls.filter(([, path]) => path === 'calendar/').map(([, , options]) => options?.query?.StartDate);
/**
 * Cells are found by their label, such as 'Friday, December 25 (1)', where the number in brackets
 * is the day's count.
 */
const day = (name: RegExp) =>
  [...view.el.querySelectorAll<HTMLElement>('.day')].find(cell => name.test(cell.ariaLabel ?? '')) as HTMLElement;
const cards = () =>
  [...view.el.querySelectorAll('.time-list li')].map(card => card.querySelector('.line')?.textContent);
/**
 * Compares the whole trimmed text. Where no button has it, nothing is pressed and the test's next
 * expectation has to notice.
 */
const press = (text: string) =>
  [...view.el.querySelectorAll('button')].find(({ textContent }) => textContent?.trim() === text)?.click();

beforeAll(async () => {
  await loadLocalizedStrings('en-US');
  openRecordStore({ version: 1, stores: ['App', 'User', 'CallReport'], secrets: [] });
  vi.spyOn(clock, 'now').mockReturnValue(new Date(2026, 11, 24, 9));
});
beforeEach(() => {
  Object.assign(connection, { serviceRoot: '/', baseUrl: '/' });
  Object.assign(application, { AppModel, UserModel, Authenticator: { authenticate }, VUVeruda: { navigate: vi.fn() } });
  // `set` merges, so the job and order left by the test before are reset by name. The limits are
  // strings, as the features carry them.
  AppModel.set({
    OnlineState: true,
    Features: { First_Day_Of_Week: '1', Max_CalendarItems_Displayed: '4', Max_Opportunities_Displayed: '50' },
    Schedule_selectedJobNo: null,
    Schedule_selectedSortID: null,
  });
  UserModel.set({ Employee: new EmployeeModel({ PK: 42 }), Permissions: {} });
  times = [work(1, '2026-12-24'), work(2, '2026-12-25')];
  OpportunitiesCount = 3;
  request.mockImplementation(async (_method, path) => {
    if (path === 'calendar/') return times;
    return path === TIMESHEET ? [timesheetWeek('2026-12-20')] : { OpportunitiesCount };
  });
});
// A popup left open would be found by the next test, and old calls of `bound` would end its wait
// in `open` too early.
afterEach(() => {
  view.remove();
  popups.open?.finish();
  vi.clearAllMocks();
});

test('a day of the month opens its week with its cards, and its neighbours come without a request', async () => {
  await open();
  expect(day(/December 25/).ariaLabel).toBe('Friday, December 25 (1)');
  expect(cards()).toEqual([]);
  day(/December 25/).click();
  expect([cards(), view.getScheduler().viewName]).toEqual([['Store 2'], 'week']);
  day(/December 24/).click();
  expect(cards()).toEqual(['Store 1']);
  // This step stays within the range already fetched. The two that follow need one more,
  // January's, which starts on Sunday, 27 December.
  view._navigateSchedulerDate(1);
  expect(monthsAsked()).toEqual(['2026-11-29']);
  view._navigateSchedulerDate(1);
  view._navigateSchedulerDate(1);
  await vi.waitFor(() => expect(bound).toHaveBeenCalledTimes(6));
  expect(monthsAsked()).toEqual(['2026-11-29', '2026-12-27']);
  // True asks again although the month is already there, which makes the third request.
  await view.populate(true);
  expect(monthsAsked()).toHaveLength(3);
});

test('a tap on the picture of an unavailable day does not move there', async () => {
  times.push(work(3, '2026-12-26', { Type: 'Unavailability', BitmapName: 'IconUnavailability' }));
  await open();
  expect(day(/December 26/).ariaLabel).toContain('(0)');
  // The click is on the picture inside the cell, not on the cell, whose own click would move the
  // calendar to the 26th.
  day(/December 26/)
    .querySelector<HTMLElement>('.unavailabilityIconStack .icon')
    ?.click();
  expect(view.getScheduler().date.date()).toBe(24);
});

test('work without a date and overdue work have lists of their own', async () => {
  // With these two there are 4 records, which reaches Max_CalendarItems_Displayed and brings up
  // the popup below.
  times.push(work(3, '', { ...undated, Status: 'Projected' }), work(4, '2026-12-20', { Overdue: true }));
  OpportunitiesCount = 60;
  await open();
  expect([
    view.assignedCollection.models.map(({ id }) => id),
    view.overdueCollection.models.map(({ id }) => id),
  ]).toEqual([[3], [4]]);
  // 60 offers are cut to the limit of 50.
  expect(view.opportunityCount).toBe(50);
  await vi.waitFor(() => expect(popups.open?.el.textContent).toContain('limited to the viewing the first 4 items'));
  popups.open?.el.querySelector('button')?.click();
  await vi.waitFor(() => expect(AppModel.get('MaxCalendarItemsReached')).toBe(false));
});

test('answers for an employee or a month that is no longer shown are dropped', async () => {
  const answers = holdAnswers();
  const opened = open({ employeeNo: 7 });
  view.setEmployeeNo(8, 'Ida', 'I8', false);
  // Employee 7's calendar and count were asked for first, so they are the first two answers; the
  // rest belong to employee 8.
  const [late, lateCount, ...newer] = answers;
  for (const answer of newer) answer();
  await opened;
  late();
  lateCount();
  // Gives the late answers a turn in which they could still replace those of employee 8.
  await Promise.resolve();
  expect([view.sourceScheduledTimes[0].PK, view.opportunityCount]).toEqual([8, 8]);

  // The mock goes on adding to this same array, so it is emptied and not replaced.
  answers.length = 0;
  view._navigateSchedulerDate(1);
  view._navigateSchedulerDate(-1);
  // December, asked for last, is answered first, and January arrives when it is no longer shown.
  // Only December's answer binds, the second time after the opening.
  for (const answer of answers.toReversed()) answer();
  await vi.waitFor(() => expect(bound).toHaveBeenCalledTimes(2));
  expect(monthsAsked().slice(-2)).toEqual(['2026-12-27', '2026-11-29']);
  expect(day(/December 24/).ariaLabel).toContain('(1)');
});

test('a change of the work is asked for anew, also while an older answer is on its way', async () => {
  const answers = holdAnswers();
  const opened = open({ employeeNo: 7 });
  void view.populate(true);
  expect(monthsAsked()).toHaveLength(2);
  // `splice` takes out the answers to the newer round, which are released first; the two older
  // ones stay in the array for later.
  for (const answer of answers.splice(2)) answer();
  await opened;
  for (const answer of answers) answer();
  await turn();
  // A second call would mean that the older answer had been bound as well.
  expect(bound).toHaveBeenCalledOnce();
});

test('the count of offers is cut only where the firm sets a limit', async () => {
  // A limit of '0' stands for none, so all 3 offers are counted.
  AppModel.set('Features', { Max_Opportunities_Displayed: '0' });
  await open();
  expect(view.opportunityCount).toBe(3);
});

test('a session that has ended is renewed once, and everything asked again', async () => {
  // The first request is the calendar's and fails with 401, the second is the count's. After these
  // two the usual answers from beforeEach apply.
  request.mockRejectedValueOnce(new FailedResponse(401, '')).mockResolvedValueOnce({ OpportunitiesCount });
  // Calls the retry at once, as if the login had succeeded immediately.
  authenticate.mockImplementationOnce(retry => retry());
  await open();
  const counts = request.mock.calls.filter(([, path]) => path === 'opportunity/count/');
  expect([authenticate.mock.calls.length, monthsAsked().length, counts.length]).toEqual([1, 2, 2]);
  expect(bound).toHaveBeenCalledOnce();
});

test('a month that could not be fetched says so until it is asked for again, unlike a free day', async () => {
  // Only the calendar's request fails; the count still arrives, hence the 3 below.
  request.mockRejectedValueOnce(new FailedResponse(500, 'Oops'));
  await open();
  expect(popups.open?.el.textContent).toContain('MyCalendar (Populate)');
  // Another view of the same month does not ask again, so the number of requests stays at 1 and
  // the failure text remains.
  view._navigateSchedulerView('week');
  expect([view.sourceScheduledTimes, monthsAsked().length, view.opportunityCount]).toEqual([[], 1, 3]);
  expect(view.el.textContent).toContain('could not be loaded');
  times = [];
  await view.populate(true);
  // With the `s` flag the dot also matches line breaks, so the failure text is ruled out in the
  // whole view, not just in its first line.
  expect(view.el.textContent).toMatch(/^(?!.*could not be loaded).*Nothing is planned/s);
});

test('the job picked out holds for its day, the order for all', async () => {
  await open({ view: 'week' });
  // None of the records has job 5, so the day is empty until the job is dropped.
  view.sortAndfiltercollection(5, 'optStore');
  expect([cards(), AppModel.get('Schedule_selectedJobNo')]).toEqual([[], 5]);
  // Today is the day already shown, and pressing the button still drops the job while the order
  // stays.
  press('Today');
  expect([cards(), AppModel.get('Schedule_selectedJobNo')]).toEqual([['Store 1'], null]);
  expect(AppModel.get('Schedule_selectedSortID')).toBe('optStore');
});

test('without a connection the calendar shows the work on the device', async () => {
  const own = (PK: number, others = {}) => work(PK, '2026-12-24', { EmployeeNo: 42, ...others });
  // Hangs below an assignment of employee 7. That assignment is left out as another's work, but
  // its admin time appears with the user's own.
  const AdminTimes = [work(31, '2026-12-24', { Type: 'Time', Activity: 'Admin' })];
  const Assignments = [
    own(1),
    own(2, { ...undated, Status: 'Projected' }),
    own(3, { EmployeeNo: 7, AdminTimes }),
    own(4, { Overdue: true }),
    own(5, { BeginTime: '2026-12-24T21:00:00', EndTime: '2026-12-24T00:00:00' }), // ends at midnight
    own(6, { BeginTime: '', EndTime: null }), // planned for the day, at any time
  ];
  await recordStore.put('CallReport', { StoreJobNo: 12, Assignments }, undefined, 'StoreJobNo');
  AppModel.set('OnlineState', false);
  await open({ view: 'week' });
  // Record 2 has no date and goes to the assignments alone, whereas record 4 is both on its day
  // and in the overdue list.
  expect(view.sourceScheduledTimes.map(({ PK }) => PK)).toEqual([1, 31, 4, 5, 6]);
  // Record 5 ends at 0:00 of its own day, before its start at 21:00, and still gets a card, as
  // does record 6, which has no times.
  expect(cards()).toEqual(expect.arrayContaining(['Store 5', 'Store 6']));
  expect([view.assignedCollection.at(0)?.id, view.overdueCollection.at(0)?.id]).toEqual([2, 4]);
  // No request is made at all, and the order falls to the one by time.
  expect([AppModel.get('Schedule_selectedSortID'), request.mock.calls.length]).toEqual(['optTime', 0]);
});

test('wide calendars show the times of a week in columns', async () => {
  await open({ Mobile: false, view: 'week' });
  expect(view.el.querySelector('[data-pk="1"]')?.textContent).toContain('9:00 AM - 10:00 AM');
  day(/December 25/).click();
  expect(view.getScheduler().date.date()).toBe(25);
});

test('the timesheet takes the place of the cards, for a day or for the whole week', async () => {
  AppModel.set('SelectedTab', 'Schedule');
  await open({ view: 'week', expandTimesheetSummary: true });
  const marked = () => view.el.querySelectorAll('.day[aria-pressed=true]').length;
  const total = () => view.el.querySelector('.totals .sum td')?.textContent;
  await vi.waitFor(() => expect(total()).toBe('0:04')); // the fifth day
  // While the timesheet is open the day's cards are gone, though 24 December has one.
  expect([marked(), cards()]).toEqual([1, []]);
  press('Show Week Totals');
  // For the week's totals all seven days are marked as pressed; picking a single day afterwards
  // goes back to that day's total.
  expect([marked(), total()]).toEqual([7, '1:00']);
  day(/December 25/).click();
  expect([marked(), total()]).toEqual([1, '0:05']);

  // Closing the timesheet while it shows the week brings back the day picked last, the 25th, with
  // its card.
  press('Show Week Totals');
  view.el.querySelector('summary')?.click();
  await vi.waitFor(() => expect(cards()).toEqual(['Store 2']));
  expect(marked()).toBe(1);
  // Days, totals and closing all use the one timesheet answer fetched at the beginning.
  expect(request.mock.calls.filter(([, path]) => path === TIMESHEET)).toHaveLength(1);
});
