/*
 * Follows the page of offers through a report of changed times and a change of employee, with
 * prepared answers from the web service. The filter has to outlast the first and be cleared by the
 * second, and the numbers of requests show which steps fetch anything.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { AppModel } from '../../models/app';
import { OpportunityCollection } from '../../models/opportunity';
import { UserModel } from '../../models/user';
import { EventDispatcher } from '../../services/event-dispatcher';
import { pages } from '../../services/screen';
import { turn } from '../calendar/testing';
import { answer, prepare, sentTo } from '../scheduling/testing';
import { OpportunitiesPage } from './opportunities';

vi.mock('../../services/web-service', { spy: true });
beforeEach(prepare);

const offer = (OpportunityNo: number, JobNo: number) => ({
  OpportunityNo,
  Type: 'Opportunity' as const,
  Assignment: { PK: OpportunityNo, JobNo, JobInfo: { PK: JobNo, JobDescription: 'Reset' } },
});

test('the list of offers follows its employee, and keeps its filter otherwise', async () => {
  const data = [offer(9, 5), offer(10, 6)];
  answer('opportunity/', { Collection: data });
  answer('timecollectionscount', { OverdueCount: 2, UnscheduledCount: 3 });
  UserModel.set('Employee', { PK: 42 } as never, { silent: true });
  // Job 5 fits offer 9 but not offer 10, so one of the two is shown.
  AppModel.set({ Opportunity_selectedJobNo: 5, Opportunity_selectedSortID: 'optStore' }, { silent: true });
  const page = new OpportunitiesPage({ collection: new OpportunityCollection(data), EmployeeNo: 43 });
  pages.changePage(page);
  const title = () => page.el.querySelector('h1')?.textContent;
  expect([title(), page.el.textContent]).toEqual(['Opportunities (1)', expect.stringContaining('Reset')]);
  EventDispatcher.trigger('timeUpdated');
  await vi.waitFor(() => expect(sentTo('opportunity/')).toHaveLength(1));
  // The heading read (1) before the fetch too, so the answer needs time to arrive before the check
  // means anything.
  await turn();
  expect(title()).toBe('Opportunities (1)');

  // Employee 43 is already shown and adds no request. The two list requests below come from
  // timeUpdated and employee 44, the single count from 44 alone.
  page.setEmployeeNo(43, 'Same');
  page.setEmployeeNo(44, 'Amery');
  await vi.waitFor(() => expect(title()).toBe('Opportunities (2)'));
  expect([sentTo('opportunity/').length, sentTo('timecollectionscount').length]).toEqual([2, 1]);
  // The prepared counts have no OpportunitiesCount; the 2 is the length of the fetched list.
  expect(AppModel.attributes).toMatchObject({ calendarEmployeeNo: 44, OverdueCount: 2, OpportunitiesCount: 2 });
});
