import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { recordStore } from '../lib/record-store';
import { SJAModel } from '../models/assignment';
import { CallReportModel } from '../models/callreport';
import { MessageBox } from '../services/message-box';
import { saveWorkOrder, type WorkOrderPage } from '../views/assembly/save-work-order';
import { storeAdminTimes, storePart, storeVisit } from '../views/callreport/save-offline';
import { discardUpdates } from './discard-updates';
import { assembly, error, fail, photoQuestion, refuse, signature, store, stored, visit, warning } from './fixtures';
import { PunchPoll } from './punch-poll';
import { bodies, goBackOffline, prepare, prepareOfflineWork, sent, toggle } from './testing';

vi.mock('../device/files', { spy: true });
vi.mock('../services/photo-upload', { spy: true });
vi.mock('../services/web-service', { spy: true });
vi.mock('./clear-offline-data', () => ({ clearOfflineData: vi.fn(async () => undefined) }));

beforeAll(prepareOfflineWork);
beforeEach(async () => {
  vi.clearAllMocks();
  for (const each of PunchPoll.PunchPolls) PunchPoll.pop(each);
  await goBackOffline();
});

type Sent = Record<string, object> & { Assignments: Record<string, unknown>[] };
/** What went to "callreports" since the last look. */
const takeVisits = () => {
  const visits = bodies.filter((_, index) => sent[index].startsWith('PUT callreports'));
  sent.length = bodies.length = 0;
  return visits as Sent[];
};
const switchEnds = async () => (await toggle()).end;

async function discardListed() {
  const reports = (await recordStore.getAll('CallReport')) as unknown as ReturnType<typeof visit>[];
  const listed = reports.flatMap(({ Assignments }) => Assignments).filter(each => 'ValidationMessages' in each);
  await discardUpdates(listed.map(({ PK }) => new SJAModel({ PK })));
}

const [one, two] = visit().Assignments;
const photos = { Survey: { StoreJobNo: 12, IsQandADirty: true, QandA: [photoQuestion(51)] } };

test('a signature of two that gets no answer is discarded for the one that tells of it', async () => {
  await store.reports(visit());
  await store.signature();
  prepare('storemanagersignature', fail(0, 'timeout'));
  expect(await switchEnds()).toEqual(['synccomplete', false]);
  expect(sent.filter(line => line.includes('signature'))).toHaveLength(3);
  await discardListed();
  expect(await recordStore.getAll('Signature')).toMatchObject([{ firstPK: 2, AssignmentNos: [2] }]);
  expect((await stored()).Assignments).toMatchObject([{ HasSignature: false, IsBeingSaved: true }, {}]);
  takeVisits();
  prepare('storemanagersignature', () => undefined);
  expect(await switchEnds()).toEqual(['synccomplete', true]);
  expect(sent).toEqual(['PUT storemanagersignature/sja/2']); // accepted visits are not sent again
});

test('a signature that is refused for all its work is discarded at once', async () => {
  await store.reports(visit());
  await store.signature();
  prepare('storemanagersignature', refuse({ ...error, SourcePK: 1 }, { ...error, SourcePK: 2 }));
  expect(await switchEnds()).toEqual(['synccomplete', false]);
  await discardListed();
  expect(await recordStore.getAll('Signature')).toEqual([]);
  expect((await stored()).Assignments).toMatchObject([{ HasSignature: false }, { HasSignature: false }]);
});

test('a refused signature counts again as soon as it is to be sent again', async () => {
  await store.reports(visit());
  await store.signature(signature());
  prepare('storemanagersignature', refuse({ ...error, SourcePK: 1 }));
  await toggle();
  expect((await stored()).Assignments).toMatchObject([{ HasSignature: false }, {}]);
  await recordStore.update('CallReport', 12, data => {
    const report = new CallReportModel(data);
    report.getSJAByID(1)?.submitAgain(true);
    return report.toJSON();
  });
  expect((await stored()).Assignments).toMatchObject([{ HasSignature: true }, {}]);
  prepare('storemanagersignature', () => undefined);
  expect(await switchEnds()).toEqual(['synccomplete', true]);
  expect((await stored()).Assignments).toMatchObject([{ HasSignature: true }, { HasSignature: true }]);
});

test('of two visits only the refused one is discarded; the answers went with the other', async () => {
  await store.reports(visit(photos));
  prepare('callreports', (_line, { Assignments }) =>
    (Assignments as (typeof two)[])[0].PK === 2 ? refuse(error)() : undefined,
  );
  expect(await switchEnds()).toEqual(['synccomplete', false]);
  expect((await stored()).Assignments).toMatchObject([{ IsVisitSettled: true }, { ValidationMessages: [error] }]);
  await discardListed();
  takeVisits();
  expect(await switchEnds()).toEqual(['synccomplete', true]);
  expect(sent).toEqual([]);
  expect(await stored()).toMatchObject({ Survey: { IsQandADirty: false } });
});

test('discarded answers of a draft do not travel with a visit', async () => {
  const draft = { SavingAnswers: true, SaveAnswersSourceSJAid: 1 };
  await store.reports(visit({ ...draft, Survey: { StoreJobNo: 12, IsQandADirty: false, QandA: [] } }));
  prepare('surveys', refuse(error));
  expect(await switchEnds()).toEqual(['synccomplete', false]);
  await discardListed();
  expect(await switchEnds()).toEqual(['synccomplete', true]);
  expect(takeVisits().map(({ Survey }) => 'QandA' in Survey)).toEqual([false, false]);
});

test('refused answers are settled by the visit of another assignment that takes them along', async () => {
  await store.reports(
    visit({ IsDirty: false, SavingAnswers: true, SaveAnswersSourceSJAid: 2, Assignments: [one, two] }),
  );
  prepare('surveys', refuse(error));
  expect(await switchEnds()).toEqual(['synccomplete', false]);
  const model = new CallReportModel((await recordStore.get('CallReport', 12)) as object);
  await storeVisit({ model, sja: model.getSJAByID(1) as SJAModel }, false);
  expect(await switchEnds()).toEqual(['synccomplete', true]);
});

test('a visit goes without the work order that was discarded, and without its amount', async () => {
  const order = { Assy_Total: 34.5, Assignments: [{ PK: 3, IsBeingSaved: true, Assy_Amount: 34.5 }], IsDirty: true };
  await store.reports(assembly(order));
  prepare('callreports', (_line, { IsSavingAssemblyItemsFromOffline: isOrder }) => isOrder && refuse(error)());
  expect(await switchEnds()).toEqual(['synccomplete', false]);
  takeVisits();
  await discardListed();
  expect(await switchEnds()).toEqual(['synccomplete', true]);
  const [{ Assignments, ...visited }] = takeVisits();
  expect(Assignments).toMatchObject([{ PK: 3 }]);
  expect(Object.keys({ ...visited, ...Assignments[0] })).not.toEqual(
    expect.arrayContaining([expect.stringMatching(/^(AssemblyItems|Assy_.*)$/)]),
  );
});

test('discarded hours, tasks and numbers of the retailer stay out of a later receipt and of a later admin time', async () => {
  const schedule = { OriginalBeginTime: '2024-07-05T09:00:00', OriginalEndTime: '2024-07-05T11:00:00' };
  const BeginTime = '2024-07-04T12:00:00';
  const task = { SJANoAndJobNo: '1|7', PrimaryStoreJobAssignmentNo: 1, Status: 'Completed', QandA: [] };
  await store.reports(
    visit({
      IncrementalCallReportSurveysToSave: [task],
      AssemblyItems: [{ PK: 5, KeyRec: 'K', PurchaseOrderID: 'P' }],
      Assignments: [{ ...one, ...schedule, OriginalBeginDate: '2024-07-05', BeginDate: '2024-07-04', BeginTime }],
    }),
  );
  prepare('callreports', refuse(error));
  await toggle();
  await discardListed();
  expect((await stored()).Assignments).toMatchObject([{ IsBeingSaved: false, IsDirty: true, BeginTime }]);

  const model = new CallReportModel((await recordStore.get('CallReport', 12)) as object);
  const sja = model.getSJAByID(1) as SJAModel;
  await storePart({ model, sja }, 'receipts');
  takeVisits();
  expect(await switchEnds()).toEqual(['synccomplete', true]);
  expect(takeVisits()).toEqual([]);

  sja.adminTimesChange();
  await storeAdminTimes({ model, sja });
  prepare('callreports', () => undefined);
  expect(await switchEnds()).toEqual(['synccomplete', true]);
  const visits = takeVisits();
  expect(visits[0]).not.toHaveProperty('AssemblyItems');
  expect(visits).toMatchObject([
    {
      Assignments: [{ IsDirty: false, IsAdminTimesDirty: true, BeginTime: schedule.OriginalBeginTime }],
      IncrementalCallReportSurveysToSave: [],
    },
  ]);
});

test('a discarded visit that is saved again takes its admin times along', async () => {
  const AdminTimes = [{ PK: -1, BeginTime: '2024-07-04T08:00:00', EndTime: '2024-07-04T08:30:00' }];
  await store.reports(visit({ Assignments: [{ ...one, IsAdminTimesDirty: true, AdminTimes }] }));
  prepare('callreports', refuse(error));
  await toggle();
  await discardListed();
  takeVisits();
  const model = new CallReportModel((await recordStore.get('CallReport', 12)) as object);
  await storeVisit({ model, sja: model.getSJAByID(1) as SJAModel }, false);
  prepare('callreports', () => undefined);
  expect(await switchEnds()).toEqual(['synccomplete', true]);
  expect(takeVisits()).toMatchObject([{ Assignments: [{ IsDirty: true, IsAdminTimesDirty: true, AdminTimes }] }]);
});

const at = (time: string) => `2024-07-04T${time}:00`;
const hours = (begin: string, end: string) => ({ BeginDate: at('00:00'), BeginTime: at(begin), EndTime: at(end) });
const planned = { OriginalBeginDate: at('00:00'), OriginalBeginTime: at('08:00'), OriginalEndTime: at('09:00') };

async function openOrder() {
  const model = new CallReportModel((await recordStore.get('CallReport', 30)) as object);
  return { model, sja: model.getSJAByID(3) as SJAModel, trigger: () => undefined } as unknown as WorkOrderPage;
}

/** Somebody corrects the hours, with a break. */
async function correctHours(begin: string, end: string, ignoreWarnings = false) {
  const page = await openOrder();
  page.sja.set(hours(begin, end));
  page.sja.get('BreakTimes').add({ PK: -1, BeginTime: at('10:00'), EndTime: at('10:30') });
  await storeVisit(page, ignoreWarnings);
}

test.each([
  ['was accepted', undefined, { BeginTime: at('09:00'), BreakTimes: [{}] }],
  ['was refused and discarded', refuse(error), { ...hours('09:00', '12:00'), BreakTimes: [] }],
])(
  'a work order saved after a correction of the hours %s carries those that the web service has',
  async (_end, answer, known) => {
    const Assignments = [
      { PK: 3, StoreJobNo: 30, Status: 'Completed', ...planned, ...hours('09:00', '12:00'), BreakTimes: [] },
    ];
    await store.reports(assembly({ AssemblyItemsIsDirty: false, AssemblyItemsOriginalSJA: undefined, Assignments }));
    await correctHours('09:00', '13:00');
    prepare('callreports', answer ?? (() => undefined));
    await toggle();
    await discardListed();
    takeVisits();
    prepare('callreports', () => undefined);
    await saveWorkOrder(await openOrder(), { objectName: 'Order' });
    await toggle();
    expect(takeVisits()).toMatchObject([{ Assignments: [{ IsDirty: true, ...known }] }]);
  },
);

const wasSent = { BeginTime: at('09:00'), EndTime: expect.stringContaining('T13:00'), BreakTimes: [{}] };
const wasPlanned = { ...hours('08:00', '09:00'), BreakTimes: [] };

test.each<[string, [end: string, answer: () => unknown, ignoreWarnings?: boolean][], object]>([
  ['brings the hours that were sent', [['13:00', fail(0)]], wasSent],
  ['brings those that a gateway has lost', [['13:00', fail(504)]], wasSent],
  [
    'leaves out those that were refused after all',
    [
      ['13:00', fail(0)],
      ['13:00', refuse(error)],
    ],
    wasPlanned,
  ],
  [
    'leaves out those of which a warning was never accepted',
    [
      ['13:00', fail(0)],
      ['13:00', refuse(warning)],
    ],
    wasPlanned,
  ],
  [
    'brings them after a refused correction, and a warning that was accepted before',
    [
      ['13:00', fail(0), true],
      ['14:00', fail(0)],
      ['14:00', refuse(error)],
      ['13:00', refuse(warning)],
    ],
    wasSent,
  ],
])('a work order saved after a visit whose answer was lost %s', async (_end, attempts, known) => {
  const scheduled = { PK: 3, StoreJobNo: 30, Status: 'Scheduled', ...planned, ...hours('08:00', '09:00') };
  const Assignments = [{ ...scheduled, BreakTimes: [] }];
  await store.reports(assembly({ AssemblyItemsIsDirty: false, AssemblyItemsOriginalSJA: undefined, Assignments }));
  for (const [end, answer, ignoreWarnings] of attempts) {
    await correctHours('09:00', end, ignoreWarnings);
    prepare('callreports', answer);
    expect(await switchEnds()).toEqual(['synccomplete', false]);
  }
  await discardListed();
  const page = await openOrder();
  page.sja.adminTimesChange();
  await storeAdminTimes(page);
  prepare('callreports', fail(0)); // tells nothing about the hours
  expect(await switchEnds()).toEqual(['synccomplete', false]);
  await discardListed();
  takeVisits();
  prepare('callreports', () => undefined);
  await saveWorkOrder(await openOrder(), { objectName: 'Order' });
  expect(await switchEnds()).toEqual(['synccomplete', true]);
  expect(takeVisits()).toMatchObject([{ Assignments: [known] }]);
});

test('a device that is full by now sends everything all the same, and says why findings cannot be listed', async () => {
  const tell = vi.spyOn(MessageBox, 'tell').mockResolvedValue({ button: 'OK', isChecked: false });
  await store.reports(visit());
  await store.signature();
  await store.evidence();
  const full = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('', 'QuotaExceededError');
  });
  expect([await switchEnds(), sent.length]).toEqual([['synccomplete', true], 4]);
  expect(tell).not.toHaveBeenCalled();
  prepare('callreports', refuse(error));
  expect(await switchEnds()).toEqual(['synccomplete', false]);
  full.mockRestore();
  expect(tell).toHaveBeenCalledWith('Error', expect.stringContaining('no free space'), expect.anything());
});
