import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { remove } from '../device/files';
import { FailedResponse } from '../lib/http';
import { recordStore } from '../lib/record-store';
import { AppModel } from '../models/app';
import { application } from '../services/application';
import { MessageBox } from '../services/message-box';
import { clearOfflineData } from './clear-offline-data';
import {
  assembly,
  error,
  evidence,
  fail,
  photoQuestion,
  punch,
  refuse,
  signature,
  store,
  stored,
  unit,
  visit,
  warning,
} from './fixtures';
import { goOnline } from './go-online';
import { identityOf, PunchPoll } from './punch-poll';
import { bodies, goBackOffline, prepare, prepareOfflineWork, sent, toggle } from './testing';

vi.mock('../device/files', { spy: true });
vi.mock('../services/photo-upload', { spy: true });
vi.mock('../services/web-service', { spy: true });
vi.mock('./clear-offline-data', () => ({ clearOfflineData: vi.fn(async () => undefined) }));

beforeAll(prepareOfflineWork);
beforeEach(async () => {
  vi.clearAllMocks();
  vi.spyOn(MessageBox, 'show').mockResolvedValue({ button: 'OK', isChecked: false });
  for (const punch of PunchPoll.PunchPolls) PunchPoll.pop(punch);
  await goBackOffline();
});

test('everything is sent once, photos before the records that name them', async () => {
  const receipt = { PK: 71, OriginalReceiptPhotoNo: 9, ReceiptPhotoNo: null };
  const newReceipt = { PK: 72, OriginalReceiptPhotoNo: 8, ReceiptPhotoFilePath: 'file:///data/receipt.jpg' };
  const label = { IsExpense: true, KeyRecPhotoFilePath: 'file:///data/label.jpg' };
  const order = assembly();
  await store.reports(
    visit({
      SavingAnswers: true,
      SaveAnswersSourceSJAid: 2,
      Survey: { StoreJobNo: 12, QandA: [photoQuestion(51)] },
      IncrementalCallReportSurveysToSave: [
        { SJANoAndJobNo: '1|7', PrimaryStoreJobAssignmentNo: 1, QandA: [photoQuestion(61)] },
      ],
      Assignments: [{ ...visit().Assignments[0], CardTransactions: [receipt, newReceipt] }, visit().Assignments[1]],
    }),
    { ...order, AssemblyItems: [...order.AssemblyItems, { PK: 6, ...label }, { PK: 7, ...label }] } as typeof order,
  );
  await store.signature();
  await recordStore.put(
    'Signature',
    signature({ firstPK: 3, AssignmentNos: [3], StoreJobNo: 30, Type: 'Assembly' }),
    3,
  );
  await store.evidence();
  PunchPoll.push(punch());

  const { events, end } = await toggle();
  expect(end).toEqual(['synccomplete', true]);
  expect(sent).toEqual([
    'POST cardmanagement/71/deletereceiptphoto',
    'UPLOAD photoanswer/12 51_12',
    'UPLOAD photoanswer/1|7 61_1|7',
    'UPLOAD cardmanagement/12/72/savereceiptphoto 72',
    'UPLOAD assemblyphoto/30 812',
    'UPLOAD assemblyphoto/30 expense',
    'PUT callreports/30',
    'PUT storemanagersignature/sja/3',
    'PUT surveys/12',
    'POST punch/',
    'PUT callreports/12',
    'PUT callreports/12',
    'PUT storemanagersignature/sja/1',
    'UPLOAD evidence/12/1 0',
  ]);
  const [items, , answers, , second, first] = bodies.slice(6);
  expect(items).toMatchObject({
    IgnoreWarnings: true,
    IsSavingAssemblyItemsFromOffline: true,
    InvoiceDate: '2024-07-04',
    Assy_Total: 1.5,
    Assignments: [{ PK: 3, Assy_Amount: 1.5, IsBeingSaved: true, IsDirty: true }],
    AssemblyItems: [
      { AssemblyItemDetails: [{ PK: '812', PhotoNo: expect.any(Number), PhotoFilePath: null }] },
      { KeyRecPhotoNo: expect.any(Number) },
      { KeyRecPhotoNo: expect.any(Number) },
    ],
  });
  expect(answers).toMatchObject({ IgnoreWarnings: true, QandA: [{ Answer: { AnswerPhotoNo: expect.any(Number) } }] });
  expect(second).toMatchObject({
    IgnoreWarnings: true,
    Assignments: [{ PK: 2 }],
    IncrementalCallReportSurveysToSave: [],
  });
  expect(first).toMatchObject({
    IgnoreWarnings: false,
    Assignments: [{ PK: 1, Punches: [{ Type: 'Start' }] }],
    IncrementalCallReportSurveysToSave: [{ SJANoAndJobNo: '1|7' }],
  });

  const progress = events.filter(([name]) => name === 'progresschange').map(([, fraction]) => fraction);
  expect(progress).toEqual(Array.from({ length: 14 }, (_, index) => index / 13));
  expect(events).toContainEqual(['statuschange', 'Uploading Call report 6 of 13']);
  expect(clearOfflineData).toHaveBeenCalledOnce();
  const files = ['receipt.jpg', 'sn.jpg', 'label.jpg', 'Evidence/4.jpg']; // answers go on showing theirs
  expect(vi.mocked(remove).mock.calls.flat()).toEqual(files.map(file => `file:///data/${file}`));
  expect([await recordStore.getAll('Signature'), await recordStore.getAll('Evidence')]).toEqual([[], []]);
  expect(PunchPoll.PunchPolls).toEqual([]);

  sent.length = 0; // the application may die before its mode changes
  expect((await toggle()).end).toEqual(['synccomplete', true]);
  expect(sent).toEqual([]);
});

test('evidence that may have arrived is sent again where the web service refuses to list what it has', async () => {
  await store.reports(visit({ IsDirty: false }));
  await store.evidence(evidence(4, { IsBeingSent: true }));
  prepare('GET callreports/12/1/evidence', fail(403));
  expect((await toggle()).end).toEqual(['synccomplete', true]);
  expect(sent).toEqual(['GET callreports/12/1/evidence', 'UPLOAD evidence/12/1 0']);
});

test('a refused work order is told with the rest, and not at each attempt', async () => {
  await store.reports(assembly());
  const refusals: FailedResponse[] = [];
  prepare('PUT callreports/30', () => {
    refusals.push(new FailedResponse(403, 'error'));
    throw refusals.at(-1);
  });
  expect((await toggle()).end).toEqual(['synccomplete', false]);
  expect(refusals.map(each => each.forbiddenResponseHandled)).toEqual([true, true, true]);
});

test('after a broken switch the next one sends only the rest', async () => {
  const photos = { Survey: { StoreJobNo: 12, QandA: [photoQuestion(51), photoQuestion(52)] } };
  await store.reports(visit({ ...photos, SavingAnswers: true, SaveAnswersSourceSJAid: 1 }), assembly());
  const killed = new Error('killed');
  const dieAfter = (count: number) =>
    goOnline(vi.fn(), async queue => {
      for (const step of queue.slice(0, count)) await step();
      throw killed;
    });
  await expect(dieAfter(1)).rejects.toBe(killed);
  prepare('PUT callreports/30', fail(401));
  expect((await toggle()).end).toEqual(['requiresauth']);
  prepare('PUT callreports/30', () => undefined);
  expect((await toggle()).end).toEqual(['synccomplete', true]);
  expect(sent).toEqual([
    'UPLOAD photoanswer/12 51_12',
    'UPLOAD photoanswer/12 52_12',
    'UPLOAD assemblyphoto/30 812',
    'PUT callreports/30',
    'PUT callreports/30',
    'PUT surveys/12',
    'PUT callreports/12',
    'PUT callreports/12',
  ]);
});

test('another user sends nothing of it, and is asked to let its owner log in', async () => {
  await store.reports(visit());
  AppModel.set('RDUserNo', 2);
  const authenticate = vi.fn();
  Object.assign(application, { Authenticator: { authenticate } });
  expect((await toggle()).end).toEqual(['syncerror']);
  expect(authenticate).toHaveBeenCalledOnce();
  expect(MessageBox.show).toHaveBeenCalledWith(
    expect.objectContaining({ MessageText: expect.stringContaining('offline work of another user') }),
  );
  expect(sent).toEqual([]);
  expect(clearOfflineData).not.toHaveBeenCalled();
});

const message = (text: string, more: object = { IsError: true, IsWarning: true }) =>
  expect.objectContaining({ Message: expect.stringContaining(text), ...more });
const answersAlone = { SavingAnswers: true, SaveAnswersSourceSJAid: 2 };
const timeout = fail(0, 'timeout');

test.each<[string, object, string, () => unknown, number, object]>([
  [
    'answers refused',
    visit(answersAlone),
    'PUT surveys/12',
    refuse(error),
    1,
    { PK: 2, ValidationMessages: [{ ...error, Piece: 'answers' }] },
  ],
  [
    'answers lost',
    visit(answersAlone),
    'PUT surveys/12',
    fail(500),
    1,
    { PK: 2, ValidationMessages: [message('The Survey Answers')] },
  ],
  [
    'a visit refused without a reason',
    visit(),
    'PUT callreports/12',
    refuse(),
    1,
    { PK: 2, ValidationMessages: [message('The Call Report failed')] },
  ],
  ['a forbidden visit', visit(), 'PUT callreports/12', fail(403), 1, { PK: 2, ValidationMessages: [message('403')] }],
  [
    'a visit without an answer',
    visit(),
    'PUT callreports/12',
    timeout,
    3,
    { PK: 2, ValidationMessages: [message('contacting the server', { IsError: false, IsWarning: true })] },
  ],
  [
    'assembly items',
    assembly(),
    'PUT callreports/30',
    fail(500),
    3,
    { PK: 3, ValidationMessages: [message('The AssemblyItems')] },
  ],
])(
  '%s: told on the assignment, and kept for the next way online',
  async (name, report, line, answer, attempts, assignment) => {
    const { StoreJobNo } = report as { StoreJobNo: number };
    await store.reports(report as { StoreJobNo: number });
    prepare(line, answer);
    expect((await toggle()).end).toEqual(['synccomplete', false]);
    expect(sent.filter(each => each === line)).toHaveLength(attempts);
    const kept = await stored(StoreJobNo);
    const marksOf = ({ IsDirty, SavingAnswers, AssemblyItemsIsDirty }: Record<string, unknown>) => [
      IsDirty,
      SavingAnswers,
      AssemblyItemsIsDirty,
    ];
    expect(marksOf(kept)).toEqual(marksOf(report as Record<string, unknown>));
    expect(kept.Assignments).toContainEqual(expect.objectContaining(assignment));
    expect(clearOfflineData).not.toHaveBeenCalled();

    prepare(line, () => undefined);
    const isForTheUser = name === 'answers refused';
    expect((await toggle()).end).toEqual(['synccomplete', !isForTheUser]);
    const isHeldBack = (await stored(StoreJobNo)).Assignments.some(each => 'ValidationMessages' in each);
    expect(isHeldBack).toBe(isForTheUser);
  },
);

test('an outdated client ends the switch, and nothing else', async () => {
  await store.reports(visit());
  prepare('PUT callreports/12', fail(470));
  expect((await toggle()).end).toEqual(['syncerror']);
  expect(await stored()).toMatchObject(visit());
});

test('each assignment is told its own findings, and stays marked until all are accepted', async () => {
  await store.reports(visit());
  let attempts = 0;
  prepare('PUT callreports/12', (_line, body) => {
    const isFirst = (body.Assignments as { PK: number }[])[0].PK === 1;
    if (isFirst && ++attempts === 1) timeout(); // only what was not sent yet is sent again
    return isFirst ? refuse(warning)() : undefined;
  });
  expect((await toggle()).end).toEqual(['synccomplete', false]);
  expect(bodies.map(({ Assignments }) => (Assignments as { PK: number }[])[0].PK)).toEqual([2, 1, 1]);
  const kept = await stored();
  expect(kept).toMatchObject({ IsDirty: true, Assignments: [{ ValidationMessages: [warning] }, { PK: 2 }] });
  expect(kept.Assignments[1]).not.toHaveProperty('ValidationMessages');

  sent.length = 0; // the user has not dealt with the findings
  expect((await toggle()).end).toEqual(['synccomplete', false]);
  expect(sent).toEqual([]);
});

const columns = [{ GridQuestionColumnNo: 3, SequenceNo: 2, Question: { QuestionType: 10, QuestionText: 'Front' } }];
const cell = (row: number) => ({
  GridQuestionColumnNo: 3,
  AnswerText: `file:///data/${row}.jpg`,
  PhotoUploadPending: true,
  PhotoAnswerIdentifier: `53_${row}_3_12`,
});
const gridQuestion = photoQuestion(53, {
  Question: { QuestionType: 15, QuestionText: 'Bays', GridQuestionColumns: columns },
  Answer: {
    GridAnswerRows: [1, 2].map(row => ({
      PK: row,
      GridQuestionRow: { Description: `Bay <${row}>` },
      QuestionColumns: columns,
      BranchingInfo: [],
      Answers: [cell(row)],
    })),
  },
});

test('photos that fail three times are told once, and hold back the records that need them', async () => {
  const survey = { StoreJobNo: 12, QandA: [photoQuestion(51), gridQuestion] };
  const receipts = [7, 8].map(PK => ({ PK, TransactionID: `T${PK}`, ReceiptPhotoFilePath: `file:///data/${PK}.jpg` }));
  const [first, second] = visit().Assignments;
  await store.reports(
    visit({ Survey: survey, Assignments: [first, { ...second, CardTransactions: receipts }] }),
    assembly({
      AssemblyItems: [
        {
          PK: 5,
          RetailerDeptNo: 9,
          RetailerDeptDescription: 'Garden',
          KeyRecPhotoFilePath: 'file:///data/label.jpg',
          AssemblyItemDetails: [1, 2, 3].map(PK => ({ ...unit, PK: String(PK) })),
        },
      ],
    }),
  );
  prepare('UPLOAD', fail(500));
  prepare('53_2_3_12', () => undefined);
  expect((await toggle()).end).toEqual(['synccomplete', false]);
  const attempts = (id: string) => sent.filter(line => line.endsWith(id)).length;
  expect(['51_12', '53_2_3_12', '53_1_3_12', ' 7', ' 9'].map(attempts)).toEqual([3, 1, 3, 3, 3]);
  expect(sent.filter(line => !line.startsWith('UPLOAD'))).toEqual([]);

  const textsOf = ({ Assignments }: { Assignments: object[] }) =>
    Assignments.map(each => (each as { ValidationMessages?: { Message: string }[] }).ValidationMessages).map(messages =>
      messages?.map(({ Message }) => Message.replace(/(\.)? ?(failed to upload|Please try).*/, '')),
    );
  expect(textsOf(await stored())).toEqual([
    [
      'Photo upload failed for question 1. Shelf',
      'Photo upload failed for question 1. Bays. <br> Row: Bay &lt;1&gt; Column Question: 2. Front',
    ],
    ['The Receipt photo for TransactionID T7', 'The Receipt photo for TransactionID T8'],
  ]);
  expect(textsOf(await stored(30))).toEqual([['The photo for S/Ns 1, 2 and 3', 'Key Rec and PO photo for Garden']]);
  expect(await stored(30)).toMatchObject({
    AssemblyItems: [
      {
        KeyRecPhotoFilePath: 'file:///data/label.jpg',
        AssemblyItemDetails: Array(3).fill({ PhotoFilePath: unit.PhotoFilePath, isSNPhotoUploadFailed: true }),
      },
    ],
  });
});

test('a receipt whose deletion is refused is named, in place of a page that does not', async () => {
  const CardTransactions = [{ PK: 71, OriginalReceiptPhotoNo: 9, ReceiptPhotoNo: null }];
  await store.reports(visit({ IsDirty: false, Assignments: [{ PK: 1, CardTransactions }] }));
  const refusal = new FailedResponse(403, 'Forbidden');
  prepare('deletereceiptphoto', () => Promise.reject(refusal));
  expect((await toggle()).end).toEqual(['synccomplete', true]);
  expect(refusal.forbiddenResponseHandled).toBe(true);
  const MessageText = expect.stringContaining('CardTransaction');
  expect(MessageBox.show).toHaveBeenCalledWith(expect.objectContaining({ MessageText }));
});

test('a work order goes out alone, with the reason that was given for it', async () => {
  const Justifications = [{ JustificationType: 'Duplicate Assembly Serial Number' }];
  const others = { PK: 4, StoreJobNo: 30, IsDirty: true };
  await store.reports(
    assembly({ Assignments: [{ PK: 3, Justifications }, others], Survey: { QandA: [photoQuestion(5)] } }),
  );
  await toggle();
  const order = bodies[sent.indexOf('PUT callreports/30')];
  expect(order.Assignments).toMatchObject([{ PK: 3, Justifications }]);
  expect(order.Survey).not.toHaveProperty('QandA');
});

test('a visit leaves out blank units, and a signature that was taken along to be read stays here', async () => {
  await store.reports(assembly({ AssemblyItemsIsDirty: false, IsDirty: true, HasManagerSignature: true }));
  await store.signature({ ...signature({ firstPK: 3, AssignmentNos: [3], IgnoreWarnings: false }), Type: 'Assembly' });
  expect((await toggle()).end).toEqual(['synccomplete', true]);
  expect(sent).toEqual(['UPLOAD assemblyphoto/30 812', 'PUT callreports/30']);
  expect(bodies.at(-1)).toMatchObject({ AssemblyItems: [{ AssemblyItemDetails: [{ SerialNumber: 'A1' }] }] });
});

test.each([false, true])(
  'a refused visit brings the questions that it wants answered (answers wait: %s)',
  async IsQandADirty => {
    const question = (SurveyQuestionNo: number, AnswerText: string) => ({
      SurveyQuestionNo,
      Question: { QuestionType: 0 },
      Answer: { AnswerText },
    });
    await store.reports(visit({ Survey: { StoreJobNo: 12, IsQandADirty, QandA: [question(1, 'mine')] } }));
    const ResultingSurvey = { StoreJobNo: 12, QandA: [question(1, 'theirs'), question(2, '')] };
    prepare('PUT callreports/12', () => ({ ...refuse(error)(), ResultingSurvey }));
    await toggle();
    expect(await stored()).toMatchObject({
      Survey: { IsQandADirty, QandA: [question(1, IsQandADirty ? 'mine' : 'theirs'), question(2, '')] },
    });
  },
);

test('a label photo that still waits outlasts the items that come back', async () => {
  const waiting = { PK: -1, RetailerDeptNo: 9, KeyRecPhotoFilePath: 'file:///data/label.jpg' };
  await store.reports(assembly({ AssemblyItems: [waiting] }));
  prepare('UPLOAD', fail(500));
  prepare('PUT', () => ({ SaveSucceeded: true, ResultingAssemblyItems: [{ PK: 40, RetailerDeptNo: 9 }] }));
  expect((await toggle()).end).toEqual(['synccomplete', false]);
  expect(await stored(30)).toMatchObject({ AssemblyItems: [{ ...waiting, PK: 40 }] });
  expect(await stored(30)).not.toHaveProperty('AssemblyItemsIsDirty');
});

test('a signature tells each assignment why it was refused, and is kept', async () => {
  await store.reports(visit({ IsDirty: false }));
  await store.signature();
  const about = (SourcePK: number) => ({ ...error, SourcePK });
  prepare('storemanagersignature', refuse(about(2), about(1), about(2), about(99)));
  expect((await toggle()).end).toEqual(['synccomplete', false]);
  expect((await stored()).Assignments).toMatchObject([
    { HasSignature: false, ValidationMessages: [about(1), about(99)] },
    { HasSignature: false, ValidationMessages: [about(2), about(2)] },
  ]);
  expect(await recordStore.getAll('Signature')).toHaveLength(1);
});

test('a signature that is accepted after all leaves no findings at another call report', async () => {
  await store.reports(visit({ Assignments: [{ PK: 1 }] }), visit({ StoreJobNo: 13, Assignments: [{ PK: 2 }] }));
  await store.signature();
  prepare('storemanagersignature', refuse({ ...error, SourcePK: 2 }));
  expect((await toggle()).end).toEqual(['synccomplete', false]);
  prepare('storemanagersignature', () => undefined);
  expect((await toggle()).end).toEqual(['synccomplete', true]);
  expect((await stored(13)).Assignments[0]).toMatchObject({ HasSignature: true });
});

test('a signature that fails is told and kept', async () => {
  await store.reports(visit({ IsDirty: false }));
  await store.signature();
  prepare('storemanagersignature', fail(500));
  expect((await toggle()).end).toEqual(['synccomplete', false]);
  expect((await stored()).Assignments[0]).toMatchObject({
    ValidationMessages: [message('The Signature')],
  });
  expect(await recordStore.getAll('Signature')).toHaveLength(1);
});

test.each<[string, (body: Record<string, unknown>) => unknown, number, number, unknown[] | undefined]>([
  ['accepted despite warnings', body => (body.IgnoreWarnings ? undefined : refuse(warning)()), 2, 0, undefined],
  ['refused with errors', refuse(error), 1, 0, [{ ...warning, Message: 'Wrong', Piece: 'punch' }]],
  ['refused without a reason', refuse(), 1, 0, [message('The Punch', { IsError: false })]],
  ['not answered', timeout, 3, 1, [message('The Punch', { IsError: false })]],
])('a punch %s', async (_case, answer, attempts, left, findings) => {
  await store.reports(visit({ IsDirty: false }));
  PunchPoll.push(punch());
  prepare('punch/', (_line, body) => answer(body));
  expect((await toggle()).end).toEqual(['synccomplete', !findings]);
  expect(sent).toHaveLength(attempts);
  expect(PunchPoll.PunchPolls).toHaveLength(left);
  expect(PunchPoll.isStartedPolling).toBe(left > 0);
  expect((await stored()).Assignments[0]).toMatchObject(findings ? { ValidationMessages: findings } : {});
});

test('a failing punch holds up none of its work, and is told for itself alone', async () => {
  await store.reports(visit({ IsDirty: false }));
  const stop = punch();
  stop.set('Type', 'Stop');
  for (const each of [punch(), stop]) PunchPoll.push(each);
  prepare('punch/', fail(500));
  expect((await toggle()).end).toEqual(['synccomplete', false]);
  prepare('punch/', (_line, { Type }) => (Type === 'Start' ? fail(500)() : undefined));
  expect((await toggle()).end).toEqual(['synccomplete', false]);
  expect(bodies.map(({ Type }) => Type)).toEqual(['Start', 'Stop', 'Start', 'Stop']);
  expect((await stored()).Assignments[0]).toMatchObject({ ValidationMessages: [{ Items: [identityOf(punch())] }] });
});

test('a refused punch without its call report is told at once', async () => {
  PunchPoll.push(punch(99));
  prepare('punch/', refuse(error));
  expect((await toggle()).end).toEqual(['synccomplete', true]);
  expect(MessageBox.show).toHaveBeenCalledWith(expect.objectContaining({ MessageText: 'Wrong' }));
});

test('evidence is looked for before it is sent again or given up', async () => {
  await store.reports(visit({ IsDirty: false }));
  await Promise.all([
    store.evidence(evidence(4, { IsBeingSent: true })),
    store.evidence(evidence(5)),
    store.evidence(evidence(6)),
  ]);
  prepare('UPLOAD evidence', fail(0));
  prepare('GET callreports/12/1/evidence', () => ({
    Collection: [4, 5].map(key => ({ FileName: `${key}.jpg`, PageNumber: 1 })),
  }));
  expect((await toggle()).end).toEqual(['synccomplete', false]);
  expect(sent).toEqual([
    'GET callreports/12/1/evidence',
    'UPLOAD evidence/12/1 0',
    'UPLOAD evidence/12/1 0',
    'GET callreports/12/1/evidence',
  ]);
  expect(await recordStore.getAll('Evidence')).toMatchObject([{ EvidencePK: 6 }]);
  expect(vi.mocked(remove).mock.calls.flat()).toEqual([4, 5].map(key => `file:///data/Evidence/${key}.jpg`));
  expect((await stored()).Assignments[0]).toMatchObject({
    EvidenceCount: 2,
    HasEvidence: true,
    ValidationMessages: [message("'6.jpg'", { IsError: false })],
  });
});
