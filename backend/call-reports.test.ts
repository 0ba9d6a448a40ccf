import { expect, test } from 'vitest';
import { clientOf } from './testing.ts';

interface Sja {
  PK: number;
  Type: string;
  StoreJobNo: number;
  Status: string;
  EmployeeNo: number;
  EvidenceCount: number;
  HasSignature: boolean;
  OriginalBeginDate: string;
  Punches: object[];
}

interface Report {
  StoreJobNo: number;
  Assignments: Sja[];
  DocumentCount: number;
  Survey: { QandA: { Answer: { AnswerText: string; AnswerPhotoNo: number } }[] };
  AssemblyItems: { PK: number; AssemblyItemDetails: { PK: string; SerialNumber: string }[] }[];
}

interface Reply {
  SaveSucceeded: boolean;
  ValidationMessages: { Message: string; JustificationType?: string; IsWarning: boolean }[];
  ResultingSurvey?: object;
  ResultingAssemblyItems?: Report['AssemblyItems'];
}

const FULL_SURVEY = 5001;
const DAY = 'StartDate=2024-06-30&EndDate=2024-08-11';

const client = async () => {
  const mara = await clientOf('mara');
  const report = (no: number) => mara.get<Report>(`callreports/${no}`);
  return { ...mara, report };
};

test('every assignment of the calendar opens as a call report that agrees with its lists', async () => {
  const mara = await client();
  const records = await mara.get<Sja[]>(`calendar/?${DAY}`);
  for (const { StoreJobNo, PK } of records.filter(({ Type }) => Type === 'Assignment')) {
    const report = await mara.report(StoreJobNo);
    const own = report.Assignments.find(assignment => assignment.PK === PK);
    const documents = await mara.get<{ Collection: object[] }>(`callreports/${StoreJobNo}/documents`);
    const proofs = await mara.get<{ Collection: object[] }>(`callreports/${StoreJobNo}/${PK}/evidence`);
    expect([own?.PK, own?.EvidenceCount, report.DocumentCount]).toEqual([
      PK,
      proofs.Collection.length,
      documents.Collection.length,
    ]);
  }
});

test('recorded work is held against the schedule, then completes the assignment', async () => {
  const mara = await client();
  const report = await mara.report(FULL_SURVEY);
  const [assignment] = report.Assignments;
  const work = {
    ...assignment,
    IsDirty: true,
    BeginDate: '2024-07-03T00:00:00+02:00',
    BeginTime: '2024-07-04T06:00:42+02:00', // punched, unlike its end
    EndTime: '2024-07-04T11:30:00+02:00',
    BreakTimes: [{ PK: '-1', BeginTime: '2024-07-04T08:00:00+02:00', EndTime: '2024-07-04T08:30:00+02:00' }],
  };
  const send = (more: object) => mara.put<Reply>(`callreports/${FULL_SURVEY}`, { ...report, ...more });

  const asked = await send({ Assignments: [work], IgnoreWarnings: false });
  expect(asked.ValidationMessages.map(({ JustificationType, IsWarning }) => JustificationType ?? IsWarning)).toEqual([
    'Emp Off Schedule',
    true,
  ]);
  expect(asked.ResultingSurvey).toBeDefined();
  expect((await mara.report(FULL_SURVEY)).Assignments[0].Status).toBe('Scheduled');

  const Justifications = [{ JustificationType: 'Emp Off Schedule', JustificationReasonNo: 520, Explanation: '' }];
  expect(await send({ Assignments: [{ ...work, Justifications }], IgnoreWarnings: true })).toEqual({
    SaveSucceeded: true,
    ValidationMessages: [],
  });
  expect((await mara.report(FULL_SURVEY)).Assignments[0]).toMatchObject({
    Status: 'Completed',
    BeginTime: '2024-07-03T06:00:42',
    EndTime: '2024-07-03T11:30:00',
    OriginalBeginDate: '2024-07-04T00:00:00',
    BreakTimes: [{ BeginTime: '2024-07-03T08:00:00', EndTime: '2024-07-03T08:30:00' }],
    Duration: 300,
    Justifications: [], // else the next correction would go out with this reason
  });
});

test('an uploaded photo becomes an answer with the next save, and a device path is not kept', async () => {
  const mara = await client();
  const photo = Buffer.from('ffd8ffe000104a464946', 'hex');
  const reply = await mara.upload(`photoanswer/${FULL_SURVEY}`, 'image_30104_5001', photo);
  expect(reply).toMatch(/<ResponseCode>200<.*<Photo><Id>30104_5001<\/Id><No>\d+<\/No><\/Photo>/);
  const AnswerPhotoNo = Number(reply.match(/<No>(\d+)/)?.[1]);

  const { Survey } = await mara.report(FULL_SURVEY);
  Object.assign(Survey.QandA[3].Answer, { AnswerPhotoNo, AnswerText: 'file:///data/QandAPhoto/17.jpg' });
  await mara.put(`surveys/${FULL_SURVEY}`, Survey);
  expect((await mara.report(FULL_SURVEY)).Survey.QandA[3].Answer).toMatchObject({ AnswerPhotoNo, AnswerText: 'a.jpg' });
  expect((await mara.ask('GET', `photo/${AnswerPhotoNo}`)).rawPayload.equals(photo)).toBe(true);
  expect(await mara.upload('photoanswer/1', 'image_1_1', Buffer.from('text'))).toContain('<SaveSucceeded>false<');
});

test('a serial number that occurs twice needs a reason; new units get their keys', async () => {
  const mara = await client();
  const records = await mara.get<Sja[]>(`calendar/?${DAY}`);
  const reports = await Promise.all(
    records.filter(({ Type }) => Type === 'Assignment').map(({ StoreJobNo }) => mara.report(StoreJobNo)),
  );
  const begun = reports.find(({ AssemblyItems }) => AssemblyItems[0]?.AssemblyItemDetails.length === 1) as Report;
  const [item] = begun.AssemblyItems;
  const unit = { ...item.AssemblyItemDetails[0], PK: '-1' };
  item.AssemblyItemDetails.push(unit);

  const save = () => mara.put<Reply>(`callreports/${begun.StoreJobNo}`, { ...begun, IgnoreWarnings: true });
  const asked = await save();
  expect(asked.ValidationMessages).toHaveLength(2);
  expect(asked.ResultingAssemblyItems).toHaveLength(begun.AssemblyItems.length);
  unit.SerialNumber = 'EL3-9';
  const { ResultingAssemblyItems } = await save();
  expect(Number(ResultingAssemblyItems?.[0].AssemblyItemDetails[1].PK)).toBeGreaterThan(0);
});

test("an assembly visit is done once its order has the retailer's numbers, not when its times are saved", async () => {
  const mara = await client();
  const { Assignments, AssemblyItems, ...report } = await mara.report(5025);
  const work = { IsDirty: true, BeginTime: '2024-07-04T12:00:00+02:00', EndTime: '2024-07-04T13:00:00+02:00' };
  const save = async (numbers: object) => {
    const body = { Assignments: [{ ...Assignments[0], ...work }], IgnoreWarnings: true };
    const items = AssemblyItems.map(item => ({ ...item, ...numbers }));
    await mara.put(`callreports/${report.StoreJobNo}`, { ...report, ...body, AssemblyItems: items });
    return (await mara.report(report.StoreJobNo)).Assignments[0].Status;
  };
  expect([await save({ KeyRec: 'K' }), await save({ KeyRec: 'K', PurchaseOrderID: 'P' })]).toEqual([
    'Scheduled',
    'Completed',
  ]);
});

test('a signature covers all work at the store, once, and a punch sent twice stays one punch', async () => {
  const mara = await client();
  const ready = () => mara.get<{ Collection: Sja[] }>('time/signature/2005/2024-07-04T12_00_00__02_00');
  const { Collection } = await ready();
  expect(Collection).toHaveLength(2);
  const AssignmentNos = Collection.map(({ PK }) => PK);
  const signature = { firstPK: 0, AssignmentNos, FirstName: 'Ines', LastName: 'Okafor', Type: 'Survey' };
  await mara.put('storemanagersignature/sja/0', signature);
  await mara.put('storemanagersignature/sja/0', signature);
  expect((await ready()).Collection).toEqual([]);
  expect(await mara.get<Sja>(`time/assignment/${AssignmentNos[0]}`)).toMatchObject({ EvidenceCount: 1 });

  const TimeNo = AssignmentNos[0];
  const punch = { TimeNo, Type: 'Start', Location: { ClientDateTime: '2024-07-04T12:00:00.100+02:00' } };
  const first = await mara.post<Reply & { PK: number }>('punch/', punch);
  expect((await mara.post<Reply & { PK: number }>('punch/', punch)).PK).toBe(first.PK);
  expect((await mara.get<Sja>(`time/assignment/${TimeNo}`)).Punches).toHaveLength(1);
});
