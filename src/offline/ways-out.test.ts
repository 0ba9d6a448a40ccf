import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { actAsPhone } from '../device/testing';
import { recordStore } from '../lib/record-store';
import type { SJAModel } from '../models/assignment';
import { CallReportModel } from '../models/callreport';
import { SignatureCollection, SignatureModel } from '../models/signature';
import { saveWorkOrder, type WorkOrderPage } from '../views/assembly/save-work-order';
import {
  storeAcknowledgement,
  storeAdminTimes,
  storeAnswers,
  storePart,
  storeVisit,
} from '../views/callreport/save-offline';
import { discardUpdates } from './discard-updates';
import { assembly, error, fail, photoQuestion, punch, refuse, signature, store, visit, warning } from './fixtures';
import { goOnline } from './go-online';
import { PunchPoll } from './punch-poll';
import { runThrough } from './switch-step';
import { goBackOffline, prepare, prepareOfflineWork, sent } from './testing';

vi.mock('../device/files', { spy: true });
vi.mock('../services/photo-upload', { spy: true });
vi.mock('../services/web-service', { spy: true });
vi.mock('./clear-offline-data', () => ({ clearOfflineData: vi.fn(async () => undefined) }));

beforeAll(async () => {
  actAsPhone();
  await prepareOfflineWork();
});

async function open(key: number, assignment: number) {
  const model = new CallReportModel((await recordStore.get('CallReport', key)) as object);
  return { model, sja: model.getSJAByID(assignment) as SJAModel };
}

async function saveOrder() {
  const page = { ...(await open(30, 3)), trigger: () => undefined } as unknown as WorkOrderPage;
  await saveWorkOrder(page, { objectName: 'Order' });
}

async function sign() {
  const signatures = new SignatureCollection();
  await signatures.fetch();
  await signatures.release([1]);
  await new SignatureModel({ ...signature({ AssignmentNos: [1] }), Type: 'Survey', online: false }).save({
    IgnoreWarnings: true,
  });
  await recordStore.update('CallReport', 12, data => {
    const report = new CallReportModel(data);
    report.getSJAByID(1)?.markSigned(true);
    report.getSJAByID(1)?.dropFindings(({ Piece }) => Piece === 'signature');
    return report.toJSON();
  });
}

const saveVisit = async () => storeVisit(await open(12, 1), false);
const tryAgain = async () => undefined;

/** Each kind of work with its request, and how the user saves it, also again. */
const KINDS: Record<string, [request: string, save: () => Promise<unknown>]> = {
  visit: ['PUT callreports/12 1', saveVisit],
  answers: ['PUT surveys/13', async () => storeAnswers(await open(13, 2))],
  'admin times': ['PUT callreports/12 4', async () => storeAdminTimes(await open(12, 4))],
  'work order': ['PUT callreports/30', saveOrder],
  'photo answer': ['UPLOAD photoanswer/12 51_12', tryAgain],
  receipt: ['UPLOAD cardmanagement/12/72/savereceiptphoto 72', async () => storePart(await open(12, 1), 'receipts')],
  'label photo': ['UPLOAD assemblyphoto/30 9', tryAgain],
  'serial photo': ['UPLOAD assemblyphoto/30 812', tryAgain],
  evidence: ['UPLOAD evidence/12/1 0', () => store.evidence()],
  signature: ['PUT storemanagersignature/sja/1', sign],
  punch: ['POST punch/', async () => PunchPoll.push(punch())],
};
const DAY = Object.values(KINDS).map(([request]) => request);

/** What the web service has taken, and of that what the device has heard of. */
const taken: string[] = [];
let confirmed: string[] = [];

beforeEach(async () => {
  for (const each of PunchPoll.PunchPolls) PunchPoll.pop(each);
  await goBackOffline();
  taken.length = 0;
  confirmed = [];
  const Answer = { AnswerText: 'file:///data/51.jpg', IsPhotoDirty: true };
  const QandA = [photoQuestion(51, { IsEnabled: true, Answer })];
  const CardTransactions = [{ PK: 72, ReceiptPhotoFilePath: 'file:///data/receipt.jpg' }];
  const AssemblyItems = [{ ...assembly().AssemblyItems[0], KeyRecPhotoFilePath: 'file:///data/label.jpg' }];
  const untouched = { IsDirty: false, AssemblyItemsIsDirty: false };
  await store.reports(
    visit({ ...untouched, Survey: { StoreJobNo: 12, QandA }, Assignments: [{ PK: 1, CardTransactions }, { PK: 4 }] }),
    visit({ ...untouched, Survey: { StoreJobNo: 13, QandA: [] }, Assignments: [{ PK: 2 }], StoreJobNo: 13 }),
    assembly({ ...untouched, AssemblyItems, Assignments: [{ PK: 3 }] }),
  );
  for (const [, save] of Object.values(KINDS)) await save();
});

type Body = { IgnoreWarnings?: boolean; Assignments?: { PK: number }[] };
type Answer = (body: Body) => unknown;

/** One switch, in which the web service answers one kind of request in its own way; true when the device is online. */
async function goOnlineWith(request?: string, answer?: Answer) {
  prepare('', (address, body: Body) => {
    const line = address === 'PUT callreports/12' ? `${address} ${body.Assignments?.[0].PK}` : address;
    if (line.startsWith('GET')) {
      const files = taken.filter(each => each.includes('evidence')).map(() => ({ FileName: '4.jpg', PageNumber: 1 }));
      return { Collection: files };
    }
    const reply = line === request ? answer?.(body) : undefined;
    if (!reply || reply instanceof Promise) taken.push(line);
    if (!reply) confirmed.push(line);
    else if (line.startsWith('UPLOAD') && !(reply instanceof Promise)) fail(200)();
    return reply;
  });
  const run = async (queue: Parameters<typeof runThrough>[0][]) => {
    for (const step of queue) await runThrough(step);
  };
  return goOnline(() => undefined, run);
}

async function listed() {
  const reports = (await recordStore.getAll('CallReport')).map(data => new CallReportModel(data));
  return reports
    .flatMap(model => model.get('Assignments').models.map(sja => ({ model, sja })))
    .filter(({ sja }) => sja.get('ValidationMessages')?.length);
}

let stop = () => {};
const OUTCOMES: Record<string, Answer | undefined> = {
  accepted: undefined,
  'a warning': ({ IgnoreWarnings }) => (IgnoreWarnings ? undefined : refuse(warning)()),
  'an error': refuse(error),
  'HTTP 500': fail(500),
  'no answer': fail(0),
  'a lost session': fail(401),
  'the end of the application': () => {
    stop();
    return new Promise(() => {});
  },
};
const CELLS = Object.keys(KINDS).flatMap(kind => Object.keys(OUTCOMES).map(outcome => [kind, outcome]));

/** What the list of errors offers: to save what is wrong again, OK on a warning, or just the next try. */
async function resolve(save: () => Promise<unknown>) {
  for (const page of await listed()) {
    const findings = page.sja.get('ValidationMessages').filter(({ IsTriedAgain }) => !IsTriedAgain);
    if (findings.some(({ IsError }) => IsError)) await save();
    else if (findings.length) await storeAcknowledgement(page);
  }
}

const isEvidence = (line: string) => line.includes('evidence');

test.each(CELLS)(
  '%s that meets %s: a way on leads to an empty device, and all was accepted once',
  async (kind, outcome) => {
    const [request, save] = KINDS[kind];
    const stopped = new Promise<false>(end => {
      stop = () => end(false);
    });
    const first = goOnlineWith(request, OUTCOMES[outcome]).catch(({ status }) => expect(status).toBe(401));
    const isAskedAgain = outcome === 'a warning' && !request.startsWith('UPLOAD');
    let isOnline = (await Promise.race([first, stopped])) === true;
    for (let round = 0; !isOnline && round < 2; round++) {
      await resolve(save);
      isOnline = await goOnlineWith(request, isAskedAgain ? OUTCOMES[outcome] : undefined);
    }
    expect(isOnline).toBe(true);
    const isLeftToVisit = kind === 'punch' && outcome === 'an error';
    expect(confirmed.filter(line => !isEvidence(line)).sort()).toEqual(
      DAY.filter(line => !isEvidence(line) && !(isLeftToVisit && line === request)).sort(),
    );
    expect(taken.filter(isEvidence)).toHaveLength(1);
    sent.length = 0;
    expect(await goOnlineWith()).toBe(true);
    expect(sent).toEqual([]);
  },
);

/** What the user does about work that never gets through. */
const discard = async () => discardUpdates((await listed()).map(({ sja }) => sja));
const accept = async () => {
  for (const page of await listed()) await storeAcknowledgement(page);
};
const files = Object.keys(KINDS).filter(kind => KINDS[kind][0].startsWith('UPLOAD'));

test.each([
  ...Object.keys(KINDS).map(kind => [kind, 'discarded', discard] as const),
  ...files.map(kind => [kind, 'accepted as missing', accept] as const),
])('%s that never gets through is %s alone', async (kind, _way, settle) => {
  const [request] = KINDS[kind];
  expect(await goOnlineWith(request, fail(500))).toBe(false);
  await settle();
  expect(await goOnlineWith(request, fail(500))).toBe(true);
  expect(confirmed.sort()).toEqual(DAY.filter(line => line !== request).sort());
});

test.each([
  ...['visit', 'answers', 'admin times', 'work order', 'signature'].map(kind => [kind, KINDS[kind][1]] as const),
  ['photo answer', saveVisit] as const, // the answer still shows it
])('%s that was discarded goes out once it is saved again', async (kind, save) => {
  expect(await goOnlineWith(KINDS[kind][0], fail(500))).toBe(false);
  await discard();
  await save();
  expect(await goOnlineWith()).toBe(true);
  expect(confirmed.sort()).toEqual([...DAY].sort());
});

test('a draft that was discarded takes its photo along once it is saved again', async () => {
  const Answer = { AnswerText: 'file:///data/61.jpg', IsPhotoDirty: true };
  const Survey = { StoreJobNo: 13, QandA: [photoQuestion(61, { IsEnabled: true, Answer })] };
  await store.reports(visit({ IsDirty: false, Survey, Assignments: [{ PK: 2 }], StoreJobNo: 13 }));
  const [request, save] = KINDS.answers;
  await save();
  const photo = 'UPLOAD photoanswer/13 61_13';
  expect(await goOnlineWith(photo, fail(500))).toBe(false);
  await accept();
  const second = goOnlineWith(request, refuse(error));
  prepare(photo, fail(500)); // still, but nobody minds any more
  expect(await second).toBe(false);
  await discard();
  await save();
  expect(await goOnlineWith()).toBe(true);
  expect(taken.filter(line => line.includes('/13'))).toEqual([photo, request]);
});
