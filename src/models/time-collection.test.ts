import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { clock } from '../lib/clock';
import { connection } from '../lib/connection';
import { loadLocalizedStrings } from '../nls/localized-strings';
import { AdminTimeModel } from './admin-time';
import { SJACollection, SJAModel } from './assignment';
import { EmployeeModel } from './employee';
import { TimeCollection, toTimeRecord } from './time-collection';
import { TimeOffModel } from './time-off';
import { TravelModel } from './travel';
import { UserModel } from './user';

const DAY = '2024-05-14T00:00:00';
const at = (time: string) => `2024-05-14T${time}:00`;
const keysOf = (times: TimeCollection) => times.models.map(time => time.id);

beforeAll(() => loadLocalizedStrings('en'));
beforeEach(() => {
  connection.serviceRoot = '/';
  connection.isOnline = () => true;
  vi.spyOn(clock, 'now').mockReturnValue(new Date(2024, 4, 14, 14, 5, 0));
});

test('each type has its record', () => {
  const types = ['Assignment', 'Travel', 'TimeOff', 'Unavailability', 'Time', 'Opportunity', 'constructor'];
  expect(types.map(Type => toTimeRecord({ Type })?.constructor)).toEqual([
    SJAModel,
    TravelModel,
    TimeOffModel,
    TimeOffModel,
    AdminTimeModel,
    undefined,
    undefined,
  ]);
});

test('the order is that of the calendar', () => {
  const morning = { BeginDate: DAY, BeginTime: at('08:00'), EndTime: at('09:00') };
  const times = new TimeCollection([
    { PK: 7, Type: 'Travel', ...morning, BeginTime: at('10:00') },
    { PK: 6, Type: 'Assignment', ...morning, EndTime: at('07:00') },
    { PK: 5, Type: 'Assignment', ...morning, StoreLongName: 'B' },
    { PK: 4, Type: 'Assignment', ...morning, StoreLongName: 'A' },
    { PK: 3, Type: 'Assignment', BeginDate: '', EarliestBeginDate: '2024-05-13T00:00:00' },
    { PK: 2, Type: 'Assignment', BeginDate: '' },
  ]);
  expect(keysOf(times)).toEqual([2, 3, 4, 5, 6, 7]);
});

test('work that was recorded on the device stands by its time too', () => {
  const times = new TimeCollection([
    { PK: 1, Type: 'Assignment', BeginDate: DAY, BeginTime: at('15:00') },
    {
      PK: 2,
      Type: 'Assignment',
      BeginDate: '2024-05-14T09:07:10-05:00',
      BeginTime: '2024-05-16T09:07:10-05:00',
    },
    { PK: 3, Type: 'Assignment', BeginDate: DAY, BeginTime: at('08:00') },
  ]);
  expect(keysOf(times)).toEqual([3, 2, 1]);
});

test('time off keeps all its days, also beside work with the same key', () => {
  const off = { PK: 1, Type: 'Unavailability' } as const;
  const times = new TimeCollection([
    { PK: 1, Type: 'Assignment', BeginDate: DAY },
    { ...off, BeginDate: DAY },
    { ...off, BeginDate: '2024-05-21T00:00:00' },
  ]);
  expect([times.length, times.get(1)?.get('Type')]).toEqual([3, 'Assignment']);
});

test('admin times made on the device for two assignments are two, whatever their keys', () => {
  const admin = { PK: -1, Type: 'Time', BeginDate: DAY } as const;
  const times = new TimeCollection([
    { ...admin, ParentTimeNo: 8 },
    { ...admin, ParentTimeNo: 9 },
  ]);
  expect(times.length).toBe(2);
});

test('online the web service lists them, the present time in a form that a path may hold', async () => {
  const sent: string[] = [];
  connection.request = async (_method, address) => {
    sent.push(address);
    return { Collection: [{ PK: 1, Type: 'Assignment' }] };
  };
  const times = new TimeCollection([{ PK: 9, Type: 'Travel' }]);
  await times.fetchOverdue();
  await times.fetchUnscheduled();
  await times.fetchSignatures(12);
  expect(sent.slice(0, 2)).toEqual(['/time/overdue/', '/time/unscheduled/']);
  expect(sent[2]).toMatch(/^\/time\/signature\/12\/2024-05-14T14_05_00(-|__)\d\d_\d\d$/);
  expect(keysOf(times)).toEqual([1]);
});

test('offline the assignments at hand are listed', async () => {
  connection.isOnline = () => false;
  UserModel.set('Employee', new EmployeeModel({ PK: 42 }), { silent: true });
  const open = { Type: 'Assignment', EmployeeNo: 42, BeginDate: '', BeginTime: '', EndTime: '' } as const;
  const worked = { Status: 'Completed', BeginDate: DAY, BeginTime: at('08:00'), EndTime: at('09:00') } as const;
  const sourceTimes = new SJACollection([
    { ...open, PK: 1, Overdue: true, Status: 'Scheduled' },
    { ...open, PK: 2, Overdue: true, Status: 'Scheduled', EmployeeNo: 43 },
    { ...open, PK: 3, Status: 'Projected' },
    { ...open, PK: 6, Overdue: true, Status: 'Scheduled', IsDirty: true, IsBeingSaved: true },
    { ...open, ...worked, PK: 4, StoreNo: 12, JobInfo: { EvidenceAllowed: true } },
    { ...open, ...worked, PK: 5, StoreNo: 13, JobInfo: { EvidenceAllowed: true } },
  ]);
  const times = new TimeCollection([], { sourceTimes });
  const listed = [];
  for (const load of [() => times.fetchOverdue(), () => times.fetchUnscheduled(), () => times.fetchSignatures('12')]) {
    await load();
    listed.push(keysOf(times));
  }
  expect(listed).toEqual([[1], [3], [4]]);
  expect(times.at(0)).toBe(sourceTimes.get(4));

  const none = new TimeCollection([{ PK: 9, Type: 'Travel' }]);
  await none.fetchOverdue();
  expect(none.length).toBe(0);
});
