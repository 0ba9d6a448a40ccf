/*
 * Runs a real CalendarPage against a mocked web service and reads the outcome from its tabs, its
 * cards and AppModel. The calendar's answer is the shared array `times`, read at each request, so
 * a test changes it and triggers `timeUpdated` to play a change of the work. `open` has to come
 * after such settings as permissions or kept choices, as the page reads them while it opens.
 * Offers come through a spied `fetch` that fills no collection, hence their list is empty here
 * while their count is 2.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { clock } from '../../lib/clock';
import { connection } from '../../lib/connection';
import { FailedResponse } from '../../lib/http';
import { openRecordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import { EmployeeModel } from '../../models/employee';
import { OpportunityCollection } from '../../models/opportunity';
import { UserModel } from '../../models/user';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { application } from '../../services/application';
import { EventDispatcher } from '../../services/event-dispatcher';
import { pages, popups } from '../../services/screen';
import { callService } from '../../services/web-service';
import { CalendarPage, type CalendarPageOptions } from './calendar-page';

vi.mock('../../services/web-service', { spy: true });

const request = vi.mocked(callService);
const navigate = vi.fn();
const fetchOffers = vi.spyOn(OpportunityCollection.prototype, 'fetch');
let page: CalendarPage;
let times: object[];

/**
 * Without dates such a record belongs to no day and counts under My Assignments. `others` is
 * spread last, so that a test can give it dates or another store.
 */
const assignment = (PK: number, JobNo: number, others = {}) => ({
  PK,
  JobNo,
  Type: 'Assignment',
  Status: 'Projected',
  JobInfo: { PK: JobNo, ID: `J${JobNo}`, JobDescription: `Job ${JobNo}` },
  StoreLongName: `Store ${PK}`,
  ...{ BeginDate: '', BeginTime: '', EndTime: '', EndDate: '' },
  ...others,
});
/**
 * Ends at 10:00 on the day on which the clock stands at 9:00. Spread into an assignment it
 * replaces the blank dates.
 */
const onDay = (Type: string, PK: number) => ({
  PK,
  Type,
  BeginDate: '2026-12-24T00:00:00',
  EndDate: '2026-12-24T00:00:00',
  EndTime: '2026-12-24T10:00:00',
});

/**
 * defaultTab is set when the first data are bound, so a test goes on only once there are counts to
 * look at.
 */
async function open(options: CalendarPageOptions = {}) {
  page = new CalendarPage(options);
  pages.changePage(page);
  await vi.waitFor(() => expect(page.defaultTab).toBeDefined());
}

const tabs = () => [...page.el.querySelectorAll<HTMLElement>('[role=tab]')];
const tab = (name: string) => tabs().find(({ textContent }) => textContent?.includes(name)) as HTMLElement;
const chosen = () => page.el.querySelector('[aria-selected=true]')?.textContent?.trim();
const cards = () =>
  [...page.timeListView.el.querySelectorAll('.tcc')].map(card => card.querySelector('.line')?.textContent);
const button = (name: string) =>
  [...page.timeListView.el.querySelectorAll('button')].find(each =>
    (each.ariaLabel ?? each.textContent)?.includes(name),
  );

beforeAll(async () => {
  await loadLocalizedStrings('en-US');
  openRecordStore({ version: 1, stores: ['App', 'User'], secrets: [] });
  // Months count from 0, so this is 24 December 2026, 9:00, the day of the records from `onDay`.
  vi.spyOn(clock, 'now').mockReturnValue(new Date(2026, 11, 24, 9));
});
beforeEach(() => {
  Object.assign(connection, { serviceRoot: '/', baseUrl: '/' });
  Object.assign(application, { AppModel, UserModel, Authenticator: {}, VUVeruda: { navigate } });
  // Replaces the attributes as a whole; a `set` would merge and leave the tab, jobs and orders
  // chosen in the test before.
  AppModel.attributes = { OnlineState: true, Features: {} };
  UserModel.set({
    Employee: new EmployeeModel({ PK: 42, NameLFM: 'Holt, Mara', NickName: 'Mo' }),
    Permissions: { SL_View_Opportunities: '1' },
  });
  // Two of the three dated records count for the Schedule, as Unavailability is left out; the two
  // undated ones are the assignments.
  times = [onDay('Assignment', 1), onDay('Travel', 2), onDay('Unavailability', 3), assignment(4, 5), assignment(5, 6)];
  request.mockImplementation(async (_method, path) => {
    if (path === 'calendar/') return times;
    return path.startsWith('gettimesheet') ? [] : { OpportunitiesCount: 2 };
  });
  fetchOffers.mockResolvedValue([]);
});
// Clearing forgets the calls but keeps the implementations, so the clock set once in beforeAll
// still holds for the next test.
afterEach(() => {
  page.remove();
  vi.clearAllMocks();
});

test('each tab tells its count; overdue work has one only while there is some, in red until it is looked at', async () => {
  await open();
  expect(tabs().map(({ textContent }) => textContent)).toEqual([
    'Schedule(2)',
    'My Assignments(2)',
    'Opportunities(2)',
  ]);
  expect([chosen(), cards()]).toEqual(['My Assignments(2)', ['Store 4', 'Store 5']]);
  times.push(assignment(6, 5, { ...onDay('Assignment', 6), Overdue: true }));
  EventDispatcher.trigger('timeUpdated');
  await vi.waitFor(() => expect(tab('Overdue').className).toBe('alert'));
  tab('Overdue').click();
  expect([tab('Overdue').className, cards(), AppModel.get('SelectedTab')]).toEqual(['', ['Store 6'], 'Overdue']);
});

test('a list of one job says so, loses work that is done, and can be widened again in its order', async () => {
  AppModel.set({ Unscheduled_selectedJobNo: 5, Unscheduled_selectedSortID: 'optProjectJobNo' });
  await open();
  expect([cards(), page.el.querySelector('.job-filter')?.textContent?.trim()]).toEqual([['Store 4'], 'Filter: Job 5']);
  // Only the record with PK 5 is left, and it is of job 6, so the filter on job 5 finds nothing.
  times = times.slice(4);
  EventDispatcher.trigger('timeUpdated');
  await vi.waitFor(() => expect(cards()).toEqual([]));
  expect(page.el.querySelector('.job-filter')?.textContent?.trim()).toBe('Filter: Job 5');
  button('Clear')?.click();
  expect([cards(), page.el.querySelector('.job-filter')]).toEqual([['Store 5'], null]);
  expect([AppModel.get('Unscheduled_selectedJobNo'), AppModel.get('Unscheduled_selectedSortID')]).toEqual([
    0,
    'optProjectJobNo',
  ]);
  // By name Annex would come before Store 5; it comes last because the kept order goes by job
  // number, 6 before 7.
  times.push(assignment(9, 7, { StoreLongName: 'Annex' }));
  EventDispatcher.trigger('timeUpdated');
  await vi.waitFor(() => expect(cards()).toEqual(['Store 5', 'Annex']));
});

test('a change of the work leaves the user on the tab, also when that cannot be loaded', async () => {
  times.push(assignment(6, 5, { ...onDay('Assignment', 6), Overdue: true }));
  await open();
  request.mockRejectedValue(new FailedResponse(0, 'error'));
  EventDispatcher.trigger('timeUpdated');
  await vi.waitFor(() => expect(popups.open).toBeDefined());
  popups.open?.finish();
  // The failed answer empties the list, but a default tab is chosen only once, so later data do
  // not move the user away.
  expect([page.defaultTab, AppModel.get('SelectedTab'), cards()]).toEqual(['Overdue', 'Overdue', []]);
});

test('of two lists of offers the newer one stays, whichever comes last', async () => {
  await open();
  const answers: (() => void)[] = [];
  fetchOffers.mockImplementation(
    () =>
      new Promise(answer => {
        answers.push(() => answer([]));
      }),
  );
  const older = page.calendarView.populateOpportunities();
  const newer = page.calendarView.populateOpportunities();
  // The newer call is answered first. The older one then resolves to false, which tells the page
  // to leave its list alone.
  answers[1]();
  answers[0]();
  expect(await Promise.all([older, newer])).toEqual([false, true]);
});

test("another employee's work begins with everything, offers only once they are there", async () => {
  await open({ DisplayEmployeeSelector: true });
  expect(page.el.querySelector('.shown-employee')?.textContent?.trim()).toBe('Holt, Mara (Mo)');
  // The promise sets this at once, and both fetches below share it: the one for the tab and the
  // one for the new employee.
  let bringOffers = (_answer: unknown[]) => {};
  fetchOffers.mockReturnValue(
    new Promise(answer => {
      bringOffers = answer;
    }),
  );
  tab('Opportunities').click();
  expect(cards()).toEqual(['Store 4', 'Store 5']);
  // A choice on a tab that is not open, to show that a new employee clears those of the other tabs
  // too.
  AppModel.set('Overdue_selectedJobNo', 5);
  page.setEmployeeNo('Chen, Ida', 7, 'I7', false);
  expect(page.el.querySelector('.shown-employee')?.textContent?.trim()).toBe('Chen, Ida');
  expect(request).toHaveBeenCalledWith('GET', 'opportunity/count/', { query: { EmployeeNo: 7 } });
  expect(fetchOffers.mock.lastCall?.[0]?.data).toEqual({ EmployeeNo: 7 });
  bringOffers([]);
  await vi.waitFor(() => expect(cards()).toEqual([]));
  // The open tab ends with job 0 and not null, as choiceMade(0) runs after all choices were set to
  // null.
  expect(AppModel.attributes).toMatchObject({
    calendarEmployeeNo: 7,
    Opportunity_selectedJobNo: 0,
    Opportunity_selectedSortID: null,
    Overdue_selectedJobNo: null,
  });
});

// Each row holds permissions, features and the expected address. Where the address has a date, it
// is the scheduler's day, here today.
test.each([
  [{ AllowAddTimeOffEmployee: '1' }, {}, '#timeoff/0/2026-12-24'],
  [{ SL_Allow_RepWhoWhereWhen_Scheduling: '1' }, {}, '#addassignment/2026-12-24'],
  [{}, { Allow_Travel_Without_Assignment: '1' }, '#travel'],
])('with %j and %j the add button leads straight on', async (Permissions, Features, fragment) => {
  UserModel.set('Permissions', Permissions);
  AppModel.set('Features', Features);
  await open();
  button('Add')?.click();
  expect(navigate).toHaveBeenCalledExactlyOnceWith(fragment, { trigger: true });
});
