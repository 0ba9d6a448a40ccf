import { beforeAll, expect, test } from 'vitest';
import { AppModel } from '../../models/app';
import { SJAModel } from '../../models/assignment';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import {
  type Candidate,
  capacity,
  conflictsIn,
  distanceText,
  showAvailableCapacity,
  sortCandidates,
} from './candidates';

beforeAll(async () => {
  document.documentElement.lang = 'en';
  await loadLocalizedStrings('en');
});

test.each([
  [0.49, '0.0'],
  [-0.49, '0.0'],
  [-0.5, '-0.5 over'],
  [-0.99, '-0.5 over'],
  [-1, '-1.0 over'],
  [0.99, '0.5'],
  [98.94, '98.9'],
  [99, '>99'],
])('%d hours left read %s', (hours, text) => {
  const { text: shown, isOver } = capacity(hours);
  expect(shown + (isOver ? ' over' : '')).toBe(text);
});

test('distances lose their decimals from 10 miles on, and their figures from 100', () => {
  expect([9.94, 10, 99.4, 99.6, 100].map(distanceText)).toEqual(['9.9', '10', '99', '100', '>99']);
});

test('conflicts stand in their own order, not in that of the text', () => {
  expect(conflictsIn('Overlap, Previously Declined').map(({ text }) => text)).toEqual([
    'Previously Declined',
    'Overlap',
  ]);
});

test('equals keep the ranking of the web service in both directions', () => {
  const rows = [3, 1, 3, 2].map((Distance, EmployeeNo) => ({ Distance, EmployeeNo })) as Candidate[];
  const order = (isAscending: boolean) =>
    sortCandidates(rows, { field: 'Distance', isAscending }).map(({ EmployeeNo }) => EmployeeNo);
  expect([order(true), order(false)]).toEqual([
    [1, 3, 0, 2],
    [0, 2, 3, 1],
  ]);
});

test.each([
  ['work with a day', 1, { BeginDate: '2024-07-05' }, true],
  ['a window from Friday to Tuesday', 1, {}, false],
  ['the same where weeks begin on Thursday', 5, {}, true],
])('the capacity of a week counts for %s', (_case, First_Day_Of_Week, data, isShown) => {
  AppModel.set({ Features: { First_Day_Of_Week } }, { silent: true });
  const JobInfo = { EarliestBeginDate: '2024-07-05T00:00:00', LatestEndDate: '2024-07-09T00:00:00' };
  expect(showAvailableCapacity(new SJAModel({ JobInfo, ...data }))).toBe(isShown);
});
