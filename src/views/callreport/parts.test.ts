import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { recordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import type { SJAModel } from '../../models/assignment';
import type { CallReportModel } from '../../models/callreport';
import { saveWorkOrder } from '../assembly/save-work-order';
import { withPart } from './parts';
import { saveAnswersAlone } from './save-answers';
import { storeAcknowledgement, storeAdminTimes, storePart, storeVisit } from './save-offline';
import { openReport, prepare, question, reset, service } from './testing';

vi.mock('../../services/web-service', { spy: true });
beforeAll(prepare);
beforeEach(reset);

const at = (time: string) => `2024-07-04T${time}:00`;
const span = (PK: number, begin: string, end: string) => ({ PK, BeginTime: at(begin), EndTime: at(end) });

/** A visit of which every part was edited since it was loaded. */
async function openEdited(assignment: object = {}) {
  const item = { PK: 1, Quantity: 2, UnitCost: 1, SubTotal: 2, AssemblyItemDetails: [] };
  const task = { SJANoAndJobNo: '7|9', PrimaryStoreJobAssignmentNo: 7, QandA: [question(9, '')] };
  const model = await openReport(
    {
      AssemblyItems: [item],
      IncrementalCallReportSurveysToSave: [task],
      Survey: { StoreJobNo: 12, QandA: [question(1, 'full')], IsQandADirty: false },
    },
    {
      BreakTimes: [span(5, '09:15', '09:30')],
      AdminTimes: [{ ...span(6, '12:30', '12:45'), Type: 'Time', BeginDate: at('00:00') }],
      CardTransactions: [{ PK: 7 }],
      CardActivation: { SupplyCardStatus: 'Success' },
      ...assignment,
    },
  );
  const sja = model.getSJAByID(7) as SJAModel;
  model.set('OriginalSJA', sja.snapshot());
  model.keepAsSaved();
  await recordStore.put('CallReport', model.toJSON(), 12);

  sja.set({ BeginTime: at('08:00') });
  sja.get('BreakTimes').at(0)?.set('EndTime', at('09:45'));
  sja.get('AdminTimes').at(0)?.set('EndTime', at('13:00'));
  sja.get('CardActivation').set('ProductCardStatus', 'Success');
  sja.get('CardTransactions').at(0)?.set('ReceiptPhotoFilePath', 'new.jpg');
  model.get('Survey').set('QandA', model.get('Survey').get('QandA').clone());
  model.get('Survey').get('QandA').at(0)?.get('Answer').set('AnswerText', 'edited');
  model.get('Survey').set({ IsQandADirty: true, changedAfterFetch: true });
  model.get('AssemblyItems').at(0)?.set('Quantity', 3);
  return { model, sja, trigger: vi.fn() };
}

interface Plain {
  Assignments: (Record<string, { EndTime: string; ReceiptPhotoFilePath?: string }[] | string | boolean> & {
    CardActivation: Record<string, string>;
  })[];
  Survey: { QandA?: { Answer: { AnswerText: string } }[] };
  AssemblyItems: { Quantity: number }[];
}

/** The edits that have got into what is sent or stored. */
function editsIn(report: object) {
  const { Assignments, Survey, AssemblyItems } = report as unknown as Plain;
  const [{ BeginTime, BreakTimes, AdminTimes, CardTransactions, CardActivation }] = Assignments;
  expect(CardActivation.SupplyCardStatus).toBe('Success');
  const first = (list: unknown) => (list as { EndTime: string; ReceiptPhotoFilePath?: string }[])[0];
  const found = {
    times: String(BeginTime).includes('T08:00'),
    breaks: first(BreakTimes).EndTime.includes('T09:45'),
    adminTimes: first(AdminTimes).EndTime.includes('T13:00'),
    card: CardActivation.ProductCardStatus === 'Success',
    receipts: Boolean(first(CardTransactions).ReceiptPhotoFilePath),
    answers: Survey.QandA?.[0].Answer.AnswerText === 'edited',
    items: AssemblyItems[0].Quantity === 3,
  };
  return Object.keys(found).filter(name => found[name as keyof typeof found]);
}

type Page = Awaited<ReturnType<typeof openEdited>> & { model: CallReportModel };

test.each<[string, (page: Page) => Promise<unknown>, string[]]>([
  ['the visit', page => storeVisit(page, false), ['times', 'breaks', 'card', 'answers', 'items']],
  ['admin times', storeAdminTimes, ['adminTimes', 'card']],
  ['receipts', page => storePart(page, 'receipts'), ['card', 'receipts']],
  ['answers alone', saveAnswersAlone, ['answers']],
  ['the work order', page => saveWorkOrder(page as never, { objectName: '' }), ['card', 'items']],
  ['what the user has acknowledged', storeAcknowledgement, []],
])('offline, saving %s stores no other edit, and no card is lost', async (_page, save, edits) => {
  AppModel.set('OnlineState', false);
  await save(await openEdited());
  expect(editsIn((await recordStore.get('CallReport', 12)) as object)).toEqual(edits);
});

test.each<[string, (page: Page) => object | Promise<object>, string[]]>([
  ['admin times', page => withPart(page, 'adminTimes'), ['adminTimes', 'card', 'receipts']],
  [
    'the work order',
    async page => {
      await saveWorkOrder(page as never, { objectName: '' });
      return service.sent[0].body;
    },
    ['card', 'receipts', 'items'],
  ],
])('online, saving %s sends no other edit but cards and receipts, which count at once', async (_page, send, edits) => {
  const sent = (await send(await openEdited())) as Plain;
  expect(editsIn(sent)).toEqual(edits);
  // Somebody else may have answered since.
  expect(sent.Survey).not.toHaveProperty('QandA');
  expect(sent).toMatchObject({ IncrementalCallReportSurveysToSave: [] });
});

test('work that was given up stays out when an admin time is saved for it, and a reason is no edit of it', async () => {
  AppModel.set('OnlineState', false);
  const page = await openEdited({ IsDirty: true, BeginTime: at('07:00') });
  page.sja.set('Justifications', [{ JustificationReasonNo: 3 }]);
  await storeAdminTimes(page);
  expect(await recordStore.get('CallReport', 12)).toMatchObject({
    IsDirty: true,
    Assignments: [
      { IsBeingSaved: true, IsDirty: false, BeginTime: at('09:00'), Justifications: [{ JustificationReasonNo: 3 }] },
    ],
  });
  const untouched = (await openReport()).getSJAByID(7);
  untouched?.set('Justifications', [{}]);
  expect(untouched?.get('IsDirty')).toBeUndefined();
});

test('an order that goes with unsent work of the visit carries none of it', async () => {
  const unsent = { IsBeingSaved: true, IsDirty: true, BeginTime: at('07:00') };
  const page = await openEdited({ ...unsent, BreakTimes: [span(-1, '09:15', '09:30')] });
  AppModel.set('OnlineState', false);
  await saveWorkOrder(page as never, { objectName: '' });
  expect(await recordStore.get('CallReport', 12)).toMatchObject({
    Assignments: [{ BeginTime: at('07:00'), BreakTimes: [{}] }],
    AssemblyItemsOriginalSJA: { BeginTime: at('09:00'), BreakTimes: [], IsDirty: false },
  });
});
