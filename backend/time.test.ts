import { expect, test } from 'vitest';
import { clientOf } from './testing.ts';

interface Item {
  Type: string;
  PK: number;
  Status: string;
  BeginDate: string;
  Duration: number;
}

interface Totals {
  WorkDuration: number;
  AdminDuration: number;
  TotalDuration: number;
  OtherPay: number;
  ApproveableCount: number;
  ApprovedCount: number;
}

type Week = Totals & { TimeSheetSummaryDays: (Totals & { Day: string })[] };

const RANGE = { employeeno: 42, startdate: '2024-06-30', enddate: '2024-08-11' };

test('the timesheet adds up from the records of the calendar, and counts what a manager approves', async () => {
  const ruth = await clientOf('ruth');
  const weeks = () => ruth.post<Week[]>('gettimesheetsummarydatabymonth/', RANGE);
  const records = await ruth.get<Item[]>('calendar/?EmployeeNo=42&StartDate=2024-06-30&EndDate=2024-07-07');
  const minutes = (chosen: (item: Item) => boolean) =>
    records
      .filter(item => item.BeginDate >= '2024-06-30' && chosen(item))
      .reduce((sum, item) => sum + item.Duration, 0);

  const [week, ...later] = await weeks();
  expect(later).toHaveLength(5);
  expect(week.TimeSheetSummaryDays).toHaveLength(7);
  expect(week.WorkDuration).toBe(minutes(({ Type, Status }) => Type === 'Assignment' && Status === 'Completed'));
  expect(week.AdminDuration).toBe(minutes(({ Type }) => Type === 'Time'));
  expect(week.WorkDuration).toBeGreaterThan(0);

  await ruth.post('timebatchapprove/', { employeeno: 42, begindate: '07/04/2024', enddate: null });
  const [{ TimeSheetSummaryDays, ...approved }] = await weeks();
  const thursday = TimeSheetSummaryDays[4];
  expect([thursday.ApprovedCount, approved.ApprovedCount]).toEqual([
    thursday.ApproveableCount,
    thursday.ApproveableCount,
  ]);
  expect(approved.ApprovedCount).toBeGreaterThan(0);
  expect(approved.ApproveableCount).toBeGreaterThan(approved.ApprovedCount);
});

test('time off finds the work that it covers and no second time off on the same days', async () => {
  const mara = await clientOf('mara');
  const blackout = { PK: 0, EmployeeNo: 42, BeginDate: '07/05/2024', EndDate: '2024-07-06', BeginTime: '01/01/1900' };
  const { OverlappingAssignments } = await mara.post<{ OverlappingAssignments: Item[] }>('overlappingAssignments/', {
    mobileblackout: blackout,
    timeno: 0,
  });
  expect(new Set(OverlappingAssignments.map(({ BeginDate }) => BeginDate))).toEqual(new Set(['2024-07-05T00:00:00']));
  expect(await mara.put('blackout/0', blackout)).toMatchObject({ SaveSucceeded: true });
  expect(await mara.put('blackout/0', blackout)).toMatchObject({ ValidationMessages: [{ IsError: true }] });
  const overChoir = { ...blackout, BeginDate: '2024-07-09', EndDate: '2024-07-10' };
  expect(await mara.put('blackout/0', overChoir)).toMatchObject({ SaveSucceeded: true });
  const records = await mara.get<Item[]>('calendar/?StartDate=2024-06-30&EndDate=2024-08-11');
  const own = records.filter(({ Type, BeginDate }) => Type === 'TimeOff' && BeginDate.startsWith('2024-07-05'));
  expect(own).toMatchObject([{ EndTime: '2024-07-06T00:00:00', DisplayTime: 'All Day' }]);
});

test('a travel begins and ends where the work is, and a very long one is asked about', async () => {
  const mara = await clientOf('mara');
  const times = { BeginDateTime: '2024-07-04T14:00:00+02:00', EndDateTime: '2024-07-04T14:30:00+02:00' };
  const proposal = await mara.post<{ FromAddress: object; ToAddress: object }>('travel/addresses/', {
    ...times,
    EmployeeNo: 42,
  });
  expect(proposal).toMatchObject({ IsToHome: false, ToAddress: { PK: 42002 } });
  const { Collection } = await mara.get<{ Collection: { PK: number; IsHotel: boolean }[] }>(
    'address/?Name=harbour&filterType=Hotel',
  );
  expect(Collection).toMatchObject([{ IsHotel: true }]);
  const travel = {
    PK: 0,
    BeginDate: '2024-07-04',
    BeginTime: times.BeginDateTime,
    EndTime: times.EndDateTime,
    Drove: true,
    FromAddress: proposal.FromAddress,
    ToAddress: Collection[0],
  };
  expect(await mara.put('time/travel/0', travel)).toMatchObject({ ValidationMessages: [{ IsWarning: true }] });
  expect(await mara.put('time/travel/0', { ...travel, IgnoreWarnings: true })).toMatchObject({ SaveSucceeded: true });
  expect((await mara.get<{ Collection: object[] }>('address/?State=OH&filterType=')).Collection).toHaveLength(100);
});
