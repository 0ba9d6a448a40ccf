import { expect, test } from 'vitest';
import { clientOf } from './testing.ts';

interface Item {
  Type: string;
  PK: number;
  StoreJobNo: number;
  Status: string;
  BeginDate: string;
  Overdue: boolean;
}

const MONTH = 'StartDate=2024-06-30&EndDate=2024-08-11';

test('the calendar brings the work of its weeks, and unscheduled and overdue work whatever the weeks', async () => {
  const client = await clientOf('mara');
  const july = await client.get<Item[]>(`calendar/?${MONTH}`);
  const later = await client.get<Item[]>('calendar/?StartDate=2025-06-29&EndDate=2025-08-10');
  expect(new Set(july.map(({ Type }) => Type))).toContain('Time');
  expect(july.filter(({ BeginDate }) => BeginDate === '2024-07-04T00:00:00').length).toBeGreaterThan(5);
  const always = july.filter(({ BeginDate, Overdue }) => !BeginDate || Overdue).map(({ PK }) => PK);
  const work = later.filter(({ Type }) => Type === 'Assignment').map(({ PK }) => PK);
  expect(work.sort()).toEqual(always.sort());
  expect((await client.ask('GET', `calendar/?${MONTH}&EmployeeNo=71`)).statusCode).toBe(403);
});

test('an assignment can be added, moved after a justification, and deleted', async () => {
  const client = await clientOf('mara');
  const added = await client.put<{ TimeNo: number }>('time/assignment/0', {
    Status: 'Scheduled',
    BeginDate: '2024-07-09T00:00:00+02:00',
    BeginTime: '2024-07-04T22:30:00+02:00',
    EndTime: '2024-07-05T00:30:00+02:00',
    JobInfo: { PK: 301 },
    StoreInfo: { PK: 2050 },
    EmployeeInfo: { PK: 42 },
  });
  const path = `time/assignment/${added.TimeNo}`;
  const assignment = await client.get<Item>(path);
  expect(assignment).toMatchObject({ BeginTime: '2024-07-09T22:30:00', EndTime: '2024-07-10T00:30:00' });

  const moved = { ...assignment, BeginDate: '2024-07-10T00:00:00+02:00' };
  const asked = await client.put<{ ValidationMessages: object[] }>(path, moved);
  expect(asked.ValidationMessages).toMatchObject([{ JustificationType: 'Override Scheduled Date', IsError: false }]);
  const Justifications = [{ JustificationType: 'Override Scheduled Date', JustificationReasonNo: 1, Explanation: '' }];
  await client.put(path, { ...moved, Justifications, IgnoreWarnings: true });
  expect(await client.get<Item>(path)).toMatchObject({ BeginTime: '2024-07-10T22:30:00', Status: 'Scheduled' });

  await client.put(path, { ...moved, DeleteMe: true });
  expect((await client.ask('GET', path)).statusCode).toBe(404);
});
