/*
 * Runs the pages for unscheduled and overdue work against a spied web service. The first test goes
 * through both pages with the same steps: show a filtered list, choose an employee, then report
 * changed times, checking the requests and the stored counts on the way. The second checks which
 * day the button for new work hands on.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { openRecordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import { EmployeeModel } from '../../models/employee';
import { TimeCollection } from '../../models/time-collection';
import { UserModel } from '../../models/user';
import { EventDispatcher } from '../../services/event-dispatcher';
import { pages } from '../../services/screen';
import { callService } from '../../services/web-service';
import { navigate, setUp } from '../calendar/testing';
import { AssignedPage } from './assigned';
import { OverduePage } from './overdue';

// The exports become spies, so that a test can give callService its own answers and count its
// calls.
vi.mock('../../services/web-service', { spy: true });

const request = vi.mocked(callService);
const work = (PK: number, JobNo: number) => ({ PK, JobNo, Type: 'Assignment' as const, StoreLongName: `Store ${PK}` });

beforeAll(async () => {
  openRecordStore({ version: 1, stores: ['App', 'User'], secrets: [] });
  await setUp();
});
beforeEach(() => {
  request.mockReset();
  // The attributes are replaced as a whole, so no count or filter of an earlier test is left over.
  AppModel.attributes = { OnlineState: true, Features: {}, calendarDisplayDate: '2026-12-24' };
  UserModel.set('Employee', new EmployeeModel({ PK: 42, NameLFM: 'Holt, Mara' }));
});

// The service counts 9 unscheduled and 8 overdue, but the page's own count must end at 3, the
// length of its fetched list. Only the other count comes from the service.
test.each([
  [AssignedPage, 'time/unscheduled/', 'My Assignments', { UnscheduledCount: 3, OverdueCount: 8 }],
  [OverduePage, 'time/overdue/', 'Overdue', { UnscheduledCount: 9, OverdueCount: 3 }],
] as const)('%o lists its kind of work, for whoever is chosen', async (Page, address, heading, counts) => {
  request.mockImplementation(async (_method, path) =>
    path.startsWith('timecollectionscount')
      ? { UnscheduledCount: 9, OverdueCount: 8, OpportunitiesCount: 7 }
      : { Collection: [work(1, 5), work(2, 6), work(3, 6)] },
  );
  // Job 5 matches one of the two entries, hence the (1) in the heading. Choosing another employee
  // clears the filter, so all 3 fetched entries are counted.
  AppModel.set({ Unscheduled_selectedJobNo: 5, Overdue_selectedJobNo: 5 });
  const collection = new TimeCollection([work(1, 5), work(2, 6)]);
  const page = new Page({ collection, DisplayEmployeeSelector: true });
  pages.changePage(page);
  const title = () => page.el.querySelector('h1')?.textContent;
  expect([title(), page.el.querySelector('.shown-employee')?.textContent?.trim()]).toEqual([
    `${heading} (1)`,
    'Holt, Mara',
  ]);
  // Employee 42 is already shown, so nothing may be sent.
  page.setEmployeeNo(42, 'Holt, Mara');
  expect(request).not.toHaveBeenCalled();
  page.setEmployeeNo(43, 'Chen, Ida');
  await vi.waitFor(() => expect(title()).toBe(`${heading} (3)`));
  expect(request.mock.calls.map(([, path]) => path)).toEqual([
    expect.stringContaining(address),
    'timecollectionscount/',
  ]);
  await vi.waitFor(() => expect(AppModel.attributes).toMatchObject({ ...counts, OpportunitiesCount: 7 }));
  // Checked without waiting: populate has to reach callService within the trigger itself. With the
  // list and the counts fetched before, that makes three calls.
  EventDispatcher.trigger('timeUpdated');
  expect(request).toHaveBeenCalledTimes(3);
});

test('new work is added on the day that the calendar shows', () => {
  const page = new AssignedPage({ collection: new TimeCollection() });
  pages.changePage(page);
  page.el.querySelector<HTMLElement>('.list-buttons .main')?.click();
  expect(navigate).toHaveBeenCalledWith('#timeoff/0/2026-12-24', { trigger: true });
});
