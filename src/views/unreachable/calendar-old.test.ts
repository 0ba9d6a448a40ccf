/*
 * Tests which tab the calendar page shows first, how its tabs change as lists are reloaded, and
 * when it warns of many offers. The page gets its first lists directly, while later ones come from
 * a mocked service that picks its answer by a part of the path. The page and the answers are
 * shared variables, renewed for each test.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { openRecordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import { TimeCollection } from '../../models/time-collection';
import { UserModel } from '../../models/user';
import { pages, popups } from '../../services/screen';
import { callService } from '../../services/web-service';
import { navigate, openText, press, setUp } from '../calendar/testing';
import { CalendarPage } from './calendar-old';

vi.mock('../../services/web-service', { spy: true });

const request = vi.mocked(callService);
const work = (PK: number) => ({ PK, Type: 'Assignment' as const, StoreLongName: `Store ${PK}` });
let answers: Record<string, object>;
let page: CalendarPage;

/**
 * The schedule holds one entry in every case, and the other counts default to 0. Numbers start at
 * 1 in each list, so entries of different lists can share a PK.
 */
function open({ overdue = 0, unscheduled = 0, offers = 0 }) {
  const listOf = (length: number) => new TimeCollection(Array.from({ length }, (_, index) => work(index + 1)));
  page = new CalendarPage({
    scheduleCollection: listOf(1),
    overdueCollection: listOf(overdue),
    unscheduledCollection: listOf(unscheduled),
    opportunitiesCount: offers,
  });
  pages.changePage(page);
}
const tabs = () => [...page.el.querySelectorAll<HTMLElement>('[role=tab]')];
const chosen = () => page.el.querySelector('[aria-selected=true]')?.textContent;

beforeAll(async () => {
  openRecordStore({ version: 1, stores: ['App', 'User'], secrets: [] });
  await setUp();
});
beforeEach(() => {
  // Replaces the attributes as a whole, which drops what an earlier test has set, such as the
  // selected tab or the warning already shown.
  AppModel.attributes = {
    OnlineState: true,
    Features: { Max_Opportunities_Displayed: '50' },
    LongDatePattern: 'dddd, MMMM d, yyyy',
    calendarDisplayDate: '2026-12-24',
    OpportunityThresholdWarningDisplayed: false,
  };
  UserModel.set('Permissions', { SL_View_Opportunities: '1', AllowAddTimeOffEmployee: '1' }, { silent: true });
  answers = {};
  request.mockImplementation(async (_method, path) => {
    // The first name contained in the path wins; a request without a match gets an empty list.
    const address = Object.keys(answers).find(name => path.includes(name));
    return address ? answers[address] : { Collection: [] };
  });
});
afterEach(() => {
  popups.open?.finish();
  page.remove();
  vi.clearAllMocks();
});

// The limit is 50: 40 offers give no warning, 45 are near and 50 alert. The last tab is taken up
// again if it has something to show. Overdue without overdue work gives way to My Assignments if
// that has entries, else to the schedule.
test.each([
  [{ offers: 40 }, null, 'Opportunities(40)', ''],
  [{ unscheduled: 1, offers: 45 }, null, 'My Assignments(1)', 'near'],
  [{ unscheduled: 1, offers: 50 }, 'Overdue', 'My Assignments(1)', 'alert'],
  [{ offers: 0 }, 'Overdue', 'Schedule(1)', ''],
  [{ overdue: 2, offers: 0 }, 'Schedule', 'Schedule(1)', ''],
] as const)('with %j and %s as the last tab, %s is shown first', (counts, last, first, warning) => {
  AppModel.set('SelectedTab', last);
  open(counts);
  const offers = tabs().find(tab => tab.textContent?.startsWith('Opportunities'));
  expect([chosen(), offers?.className]).toEqual([first, warning]);
  expect(openText().includes('Opportunities Warning')).toBe(counts.offers > 40);
});

test('days are turned over one by one; overdue work that is gone gives way to what is left', async () => {
  AppModel.set('SelectedTab', 'Schedule');
  open({ overdue: 1, unscheduled: 1 });
  expect(tabs()[0].textContent).toBe('Overdue(1)');
  expect(page.el.querySelector('.shown-day')?.textContent).toContain('Thursday, December 24, 2026');
  // Keyed by the next day, so the count of 2 can appear only if the page asked for December 25.
  answers['2026-12-25'] = { Collection: [work(1), work(2)] };
  page.nextDay();
  await vi.waitFor(() => expect(chosen()).toBe('Schedule(2)'));
  page.el.querySelector<HTMLElement>('.list-buttons .main')?.click();
  expect(navigate).toHaveBeenCalledWith('#timeoff/0/2026-12-25', { trigger: true });

  // No answer is laid out for overdue work, so the click below reloads it as empty. Its tab
  // disappears, three remain, and the unscheduled entry is shown.
  answers['time/unscheduled/'] = { Collection: [work(3)] };
  tabs()
    .find(tab => tab.className === 'alert')
    ?.click();
  await vi.waitFor(() => expect([chosen(), tabs().length]).toEqual(['My Assignments(1)', 3]));
});

test('the warning of many offers comes after the news of a version', async () => {
  AppModel.set({ PromptForNewVersion: true, SelectedTab: 'Schedule' });
  // The count is also asked for from the service, so it has to agree with the 45 the page was
  // opened with.
  answers['opportunity/count/'] = { OpportunitiesCount: 45 };
  open({ offers: 45 });
  expect(openText()).toContain('New Version Available!');
  await press('Remind Me Later');
  // The second popup waits until the first is answered. It names the count and the limit, and
  // confirming it is remembered.
  await vi.waitFor(() => expect(openText()).toContain('45/50'));
  await press('OK');
  expect(AppModel.get('OpportunityThresholdWarningDisplayed')).toBe(true);
});
