import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { OpportunityCollection } from '../../models/opportunity';
import { TimeCollection } from '../../models/time-collection';
import { popups } from '../../services/screen';
import { FilterCalendarDialog, type FilterCalendarOptions } from './filter-calendar';
import { press, setUp } from './testing';

beforeAll(setUp);
afterEach(() => popups.open?.finish());

const work = (PK: number, JobNo: number, Description?: string) => ({
  PK,
  Type: 'Assignment',
  JobNo,
  ...(Description && { JobInfo: { PK: JobNo, Description } }),
});
const times = new TimeCollection([
  work(1, 5, 'Shelf/work'),
  work(2, 5, 'Shelf/work'),
  work(3, 6, 'Assembly'),
  work(4, 9),
] as never);

function open(options: Partial<FilterCalendarOptions> = {}) {
  const callback = vi.fn();
  new FilterCalendarDialog({ collection: times, callback, ...options }).show();
  const [sorts, jobs] = [...(popups.open?.el.querySelectorAll('select') ?? [])];
  const labels = (list: HTMLSelectElement) => [...list.options].map(({ text }) => text);
  return { callback, sorts, jobs, labels };
}

test('each job is offered once, by its description, and the choice handed over', async () => {
  const { callback, sorts, jobs, labels } = open({ selectedJobNo: 6, selectedSortID: 'optStore' });
  expect(labels(sorts)).toContain('Sort by Time');
  expect(labels(jobs)).toEqual(['Show All Jobs', 'Assembly', 'Shelf/work']);
  expect([jobs.value, sorts.value]).toEqual(['6', 'optStore']);
  jobs.value = '5';
  jobs.dispatchEvent(new Event('change'));
  await press('OK');
  expect(callback.mock.calls).toEqual([[5, 'optStore']]);
});

test('a job that is gone shows all, and an untouched order stays none', async () => {
  const { callback, sorts } = open({ selectedJobNo: 77 });
  expect(sorts.value).toBe('optDate');
  await press('OK');
  expect(callback.mock.calls).toEqual([[-1, undefined]]);
});

test('offers are told by their assignments, and have no times to sort by', () => {
  const collection = new OpportunityCollection([{ OpportunityNo: 1, Assignment: work(1, 5, 'Shelf work') }]);
  const { sorts, jobs, labels } = open({ collection });
  expect([labels(jobs), labels(sorts).includes('Sort by Time')]).toEqual([['Show All Jobs', 'Shelf work'], false]);
});

test('an empty list can only be left', async () => {
  const { callback } = open({ collection: new TimeCollection() });
  await press('OK');
  expect(popups.open).toBeDefined();
  await press('Cancel');
  expect([callback.mock.calls, popups.open]).toEqual([[], undefined]);
});
