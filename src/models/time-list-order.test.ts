import { beforeAll, expect, test, vi } from 'vitest';
import { loadLocalizedStrings } from '../nls/localized-strings';
import { SJACollection } from './assignment';
import { OpportunityCollection } from './opportunity';
import { TimeCollection } from './time-collection';
import { timeCollectionSortAndfilter } from './time-list-order';

beforeAll(() => loadLocalizedStrings('en'));

const day = (date: number, time = '00:00') => `2026-03-${date}T${time}:00`;
const work = (PK: number, data: object = {}): object => ({ PK, Type: 'Assignment', ...data });
const job = (JobInfo: object) => ({ JobInfo: { PK: 1, ...JobInfo } });
const keys = (list: Iterable<{ id: unknown }>) => [...list].map(({ id }) => id);

test.each<[string, string | undefined, object[], number[]]>([
  [
    'the time of day alone, first those without one',
    'optTime',
    [
      work(1, { BeginTime: day(10, '09:00') }),
      work(2, { BeginTime: day(11, '08:15'), EndTime: day(11, '10:00') }),
      work(3, { BeginTime: '', EarliestBeginTime: day(12, '08:15') }),
      work(4, { BeginTime: '' }),
    ],
    [4, 3, 2, 1],
  ],
  [
    'the day, then the time',
    'optDate',
    [
      work(1, { BeginDate: day(11), EndDate: day(11), BeginTime: day(11, '09:00') }),
      work(2, { BeginDate: day(11), EndDate: day(11), BeginTime: day(11, '08:00') }),
      work(3, { EarliestBeginDate: day(10) }),
      work(4),
    ],
    [4, 3, 2, 1],
  ],
  [
    'stores, with a blank for each sign and regardless of case',
    'optStore',
    [work(1, { StoreLongName: 'shop 5' }), work(2, { StoreLongName: 'Shop #7' }), { PK: 3, Type: 'Travel' }],
    [3, 2, 1],
  ],
  ['job numbers', 'optProjectJobNo', [work(1, job({ ID: 'B-1' })), work(2, job({ ID: 'a-2' }))], [2, 1]],
  ['jobs', 'optProjectJobDesc', [work(1, job({ Description: 'B' })), work(2, job({ Description: 'A' }))], [2, 1]],
  [
    'postal codes, those of one by day',
    'optPostalCode',
    [
      work(1, { StoreInfo: { Address: { PostalCode: '2' } } }),
      work(2, { StoreInfo: { Address: { PostalCode: '1' } }, BeginDate: day(12) }),
      work(3, { StoreInfo: { Address: { PostalCode: '1' } }, BeginDate: day(11) }),
    ],
    [3, 2, 1],
  ],
  ['distances', 'optDistance', [work(1, { Distance: 10 }), work(2, { Distance: 9 }), work(3)], [3, 2, 1]],
  [
    'day, time, distance, store, job and key by default',
    undefined,
    [
      work(8, { BeginDate: day(11) }),
      work(7, { BeginDate: day(10), BeginTime: day(10, '08:00') }),
      work(6, { BeginDate: day(10), Distance: 1 }),
      work(5, { BeginDate: day(10), StoreLongName: 'b' }),
      work(4, { BeginDate: day(10), StoreLongName: 'A', ...job({ JobDescription: 'b' }) }),
      work(3, { BeginDate: day(10), StoreLongName: 'A', ...job({ JobDescription: 'a', ProjectDescription: 'b' }) }),
      work(2, { BeginDate: day(10), StoreLongName: 'A', ...job({ JobDescription: 'a' }) }),
      work(1, { BeginDate: day(10), StoreLongName: 'A', ...job({ JobDescription: 'a' }) }),
    ],
    [1, 2, 3, 4, 5, 6, 7, 8],
  ],
])('orders by %s', (_, sortId, items, expected) => {
  const times = new TimeCollection();
  Object.assign(times, { comparator: undefined }); // the given order is the one to overcome
  times.add(items);
  const told = vi.fn();
  times.on('all', told);
  const { list, selectedJob } = timeCollectionSortAndfilter(times, 0, sortId);
  expect([list, selectedJob, told.mock.calls.length]).toEqual([times, null, 0]);
  expect(keys(times)).toEqual(expected);
});

test('one job leaves its assignments in a list of their own, with its description', () => {
  const ofJob = { JobNo: 5, ...job({ JobDescription: 'Shelves' }) };
  const times = new TimeCollection([work(1, ofJob), work(2, { JobNo: 6 }), work(3, { ...ofJob, Type: 'Travel' })]);
  const { list, selectedJob } = timeCollectionSortAndfilter(times, 5);
  expect([keys(list), selectedJob, times.length]).toEqual([[1], 'Shelves', 3]);
  expect(list).toBeInstanceOf(SJACollection);
  expect(timeCollectionSortAndfilter(times, 9)).toMatchObject({ list: { length: 0 }, selectedJob: null });
  expect(timeCollectionSortAndfilter(new TimeCollection(), 9).list).toBeInstanceOf(SJACollection);
});

test('offers go by their assignment, but by their own distance', () => {
  const offer = (OpportunityNo: number, Distance: number, Assignment: object) => ({
    OpportunityNo,
    Type: 'Opportunity' as const,
    Distance,
    Assignment,
  });
  const offers = new OpportunityCollection([
    offer(1, 9, work(11, { JobNo: '5', Distance: 1, ...job({ JobDescription: 'Shelves' }) })),
    offer(2, 8, work(12, { JobNo: 5, Distance: 2 })),
    offer(3, 7, work(13, { JobNo: 6 })),
  ]);
  const { list, selectedJob } = timeCollectionSortAndfilter(offers, 5, 'optDistance');
  expect([keys(list), selectedJob]).toEqual([[2, 1], 'Shelves']);
  expect(timeCollectionSortAndfilter(offers, 9).list).toBeInstanceOf(OpportunityCollection);
});
