import { expect, test } from 'vitest';
import { clientOf } from './testing.ts';

interface Row {
  RowNum: number;
  Label: string;
}

interface Candidate {
  EmployeeNo: number;
  ConflictText: string;
  Distance: number;
}

test('pages and letters of a picker are parts of one list', async () => {
  const mara = await clientOf('mara');
  for (const kind of ['employee', 'store']) {
    const list = (path: string) => mara.get<{ RecordCount: number; Records: Row[] }>(`pageddata/${kind}/${path}`);
    const first = await list('?rowStart=1&rowEnd=120');
    const second = await list('?rowStart=121&rowEnd=241');
    const around = await list('char/F?pageSize=120');
    expect(first.RecordCount).toBeGreaterThan(300);
    expect(first.Records).toHaveLength(120);
    const rows = [...first.Records, ...second.Records];
    for (const row of around.Records) expect(rows[row.RowNum - 1] ?? row).toEqual(row);
    expect(around.Records.some(({ Label }) => Label.startsWith('F'))).toBe(true);
    expect((await list('char/0?pageSize=120')).Records[0].RowNum).toBe(1);
  }
});

test('an assignment goes to the best free candidate; with an approved skip the first employee keeps the record', async () => {
  const ruth = await clientOf('ruth');
  const calendar = (employeeNo: number) =>
    ruth.get<{ PK: number; Status: string; StoreNo: number }[]>(
      `calendar/?EmployeeNo=${employeeNo}&StartDate=2024-07-05&EndDate=2024-07-08`,
    );
  const skipped = (await calendar(42)).find(({ Status }) => Status === 'Skip Requested');
  const path = `time/assignment/${skipped?.PK}`;
  const { Collection } = await ruth.post<{ Collection: Candidate[] }>('assignmentcandidates/', {
    StoreJobAssignmentNo: skipped?.PK,
    BeginDateTime: '2024-07-06T13:00:00+02:00',
    Duration: 45,
    DistanceFromStore: '50',
    RankingCap: '20',
    TeamDistrictFilter: '',
    ActiveEmployeesOnly: true,
    AvailableEmployeesOnly: true,
    CheckSkills: true,
  });
  expect(Collection).toHaveLength(20);
  expect(Collection.every(({ ConflictText, Distance }) => !ConflictText && Distance <= 50)).toBe(true);

  const [{ EmployeeNo }] = Collection;
  const before = await calendar(EmployeeNo);
  const skip = { SkipApprove: true, SkipApproveStatusReasonNo: '401', SkipApproveStatusReason: '' };
  await ruth.put(`${path}/reassign/`, { CandidateEmployeeNo: EmployeeNo, IgnoreWarnings: false, ...skip });
  expect(await ruth.get(path)).toMatchObject({ Status: 'Skip Approved', EmployeeNo: 42 });
  const known = new Set(before.map(({ PK }) => PK));
  expect((await calendar(EmployeeNo)).filter(({ PK }) => !known.has(PK))).toMatchObject([
    { Status: 'Scheduled', StoreNo: skipped?.StoreNo },
  ]);
});

test('who takes over work gets neither the hours nor the punches of who had begun it', async () => {
  const [mara, ruth] = [await clientOf('mara'), await clientOf('ruth')];
  const path = 'time/assignment/8003';
  const Location = { ClientDateTime: '2024-07-04T12:00:00+02:00' };
  await mara.post('punch/', { TimeNo: 8003, Type: 'Start', Cause: 'Start Work Punch', Location });
  expect((await mara.get<{ Punches: object[] }>(path)).Punches).toHaveLength(1);
  await ruth.put(`${path}/reassign/`, { CandidateEmployeeNo: 63, IgnoreWarnings: true });
  expect(await ruth.get(path)).toMatchObject({ EmployeeNo: 63, Status: 'Scheduled', Punches: [] });
});
