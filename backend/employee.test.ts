import { expect, test } from 'vitest';
import { clientOf, NOW } from './testing.ts';

interface Schedule {
  PK: number | null;
  EmployeeNo: number;
  BeginDate: string;
  BlackOuts: object[];
}

test('new weekly availability replaces the old one and shows in the calendar', async () => {
  const mara = await clientOf('mara');
  const schedules = () =>
    mara.get<{ CurrentWorkSchedule: Schedule; FutureWorkSchedule: Schedule }>('employee/workschedule/42');
  const unavailable = async () => {
    const week = await mara.get<{ Type: string; BeginTime: string; EndTime: string }[]>(
      'calendar/?StartDate=2024-07-07&EndDate=2024-07-14',
    );
    return week.filter(({ Type }) => Type === 'Unavailability').map(({ BeginTime, EndTime }) => [BeginTime, EndTime]);
  };
  expect(await unavailable()).toEqual([
    ['2024-07-07T00:00:00', '2024-07-08T00:00:00'],
    ['2024-07-10T18:00:00', '2024-07-10T22:00:00'],
  ]);

  const { CurrentWorkSchedule, FutureWorkSchedule } = await schedules();
  const saturdayNight = {
    PK: '',
    BeginDay: 7,
    EndDay: 1,
    BeginTime: '1900-01-06T22:00:00',
    EndTime: '1900-01-07T06:00:00',
  };
  await mara.put('saveemployeeworkschedule/', {
    currentemployeeworkschedule: { ...CurrentWorkSchedule, BlackOuts: [saturdayNight] },
    futureemployeeworkschedule: FutureWorkSchedule,
  });
  expect(await unavailable()).toEqual([['2024-07-13T22:00:00', '2024-07-14T06:00:00']]);
  await mara.post(`employee/deletefutureworkschedule/${FutureWorkSchedule.PK}`);
  expect((await schedules()).FutureWorkSchedule).toMatchObject({ PK: null, BlackOuts: [] });
});

test('a skill keeps its document, and one without a choice is refused', async () => {
  const mara = await clientOf('mara');
  const skill = { EmployeeSkillNo: 0, EmployeeNo: 42, SkillNo: -1, Score: -1, AssignDate: '07/04/2024' };
  expect(await mara.post('employee/skill/0', skill)).toMatchObject({ SaveSucceeded: false });
  const Blob = Buffer.from('%PDF-1.4 course').toString('base64');
  const proof = { FileName: 'course.pdf', ContentType: 'image/jpeg', Blob, IsDirty: true };
  await mara.post('employee/skill/0', { ...skill, SkillNo: 823, Score: 20, EmployeeSkillEvidences: [proof] });
  const { Collection } = await mara.get<{ Collection: { EmployeeSkillEvidences: { PK: number }[] }[] }>(
    'employee/skills/42?EmployeeNo=42',
  );
  expect(Collection.at(-1)).toMatchObject({ Proficiency: 'Yes', AssignDate: '2024-07-04T00:00:00', EvidenceCount: 1 });
  const file = await mara.ask('GET', `employeeskillevidencebytes/${Collection.at(-1)?.EmployeeSkillEvidences[0].PK}`);
  expect([file.headers['content-type'], file.body]).toEqual(['application/pdf', '%PDF-1.4 course']);
});

test('logins are listed for the days that are asked for, in whatever language they are written', async () => {
  const loginsOf = async (language: string, range: string) => {
    const mara = await clientOf('mara', NOW, language);
    return (await mara.get<{ Collection: { PK: number }[] }>(`appsession/?${range}`)).Collection.map(({ PK }) => PK);
  };
  const logins = await loginsOf('en', 'FromDate=06/05/2024&ToDate=06/12/2024');
  expect(logins).toHaveLength(2);
  expect(await loginsOf('fr-CA', 'FromDate=05/06/2024&ToDate=12/06/2024')).toEqual(logins);
});
