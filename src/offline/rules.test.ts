import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { remove } from '../device/files';
import { FailedResponse } from '../lib/http';
import { recordStore } from '../lib/record-store';
import { AppModel } from '../models/app';
import { PunchModel } from '../models/punch';
import { MessageBox } from '../services/message-box';
import { clearOfflineData } from './clear-offline-data';
import { goOnline } from './go-online';
import { PunchPoll } from './punch-poll';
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

const fail =
  (status: number, statusText = 'error') =>
  () => {
    throw new FailedResponse(status, statusText);
  };
const warning = { IsError: false, IsWarning: true, Message: 'Late' };
const error = { IsError: true, IsWarning: false, Message: 'Wrong' };
const refuse =
  (...ValidationMessages: object[]) =>
  () => ({ SaveSucceeded: false, ValidationMessages });

const photoQuestion = (SurveyQuestionNo: number, more: object = {}) => ({
  SurveyQuestionNo,
  SequenceNo: 1,
  PhotoUploadPending: true,
  Question: { QuestionType: 10, QuestionText: 'Shelf' },
  Answer: { AnswerText: `file:///data/${SurveyQuestionNo}.jpg`, PhotoUploadPending: true },
  ...more,
});

/** A visit with two submitted assignments. */
const visit = (more: object = {}) => ({
  StoreJobNo: 12,
  IsDirty: true,
  JobInfo: { SystemActivityID: 'Reset' },
  Assignments: [
    { PK: 1, StoreJobNo: 12, IsBeingSaved: true, IsDirty: true },
    { PK: 2, StoreJobNo: 12, IsBeingSaved: true, IsDirty: true, IgnoreWarnings: true },
  ],
  Survey: { StoreJobNo: 12, QandA: [] },
  ...more,
});
const unit = { PK: '812', AssemblyItemNo: 5, SerialNumber: 'A1', PhotoFilePath: 'file:///data/sn.jpg' };
const assembly = (more: object = {}) => ({
  StoreJobNo: 30,
  JobInfo: { SystemActivityID: 'Assembly' },
  AssemblyItemsIsDirty: true,
  AssemblyItemsOriginalSJA: { PK: 3, OriginalBeginDate: '2024-07-04' },
  Assignments: [{ PK: 3, StoreJobNo: 30, IsBeingSaved: true }],
  AssemblyItems: [
    { PK: 5, RetailerDeptNo: 9, SubTotal: 1.5, AssemblyItemDetails: [unit, { PK: '-1', SerialNumber: '' }] },
  ],
  ...more,
});
const evidence = (EvidencePK: number, more: object = {}) => ({
  EvidencePK,
  StoreJobNo: 12,
  StoreJobAssignmentNo: 1,
  PageNumber: 1,
  FileName: `file:///data/Evidence/${EvidencePK}.jpg`,
  ...more,
});
const signature = (more: object = {}) => ({
  firstPK: 1,
  AssignmentNos: [1, 2],
  StoreJobNo: 12,
  Type: 'Survey',
  ...more,
});
const punch = (TimeNo = 1) =>
  new PunchModel({ TimeNo, Type: 'Start', Location: { ClientDateTime: '2024-07-04T12:00:00-05:00' } });

const store = {
  reports: (...reports: { StoreJobNo: number }[]) =>
    Promise.all(reports.map(report => recordStore.put('CallReport', report, report.StoreJobNo))),
  signature: (data = signature()) => recordStore.put('Signature', data, data.firstPK),
  evidence: (data = evidence(4)) => recordStore.put('Evidence', data, data.EvidencePK),
};
const stored = async (key = 12) => (await recordStore.get('CallReport', key)) as ReturnType<typeof visit>;

import { SJAModel } from '../models/assignment';
import { discardUpdates } from './discard-updates';

const discard = async () => {
  const all = (await recordStore.getAll('CallReport')) as any[];
  const told = all.flatMap(r => r.Assignments.filter((a: any) => a.ValidationMessages?.length));
  await discardUpdates(told.map((a: any) => new SJAModel({ PK: a.PK })));
};
const put = () =>
  sent.map((line, i) => [line, bodies[i] as any] as const).filter(([line]) => line.startsWith('PUT callreports'));

test('a failed signature of two is discarded for one only', async () => {
  await store.reports(visit());
  await store.signature();
  prepare('storemanagersignature', fail(0, 'timeout'));
  expect((await toggle()).end).toEqual(['synccomplete', false]);
  expect(sent.filter(line => line.includes('signature')).length).toBe(3);
  await discard();
  expect(await recordStore.getAll('Signature')).toMatchObject([{ firstPK: 2, AssignmentNos: [2] }]);
  expect((await stored()).Assignments).toMatchObject([{ PK: 1, HasSignature: false, IsBeingSaved: true }, { PK: 2 }]);
  sent.length = 0;
  prepare('storemanagersignature', () => ({ SaveSucceeded: true, ValidationMessages: [] }));
  expect((await toggle()).end).toEqual(['synccomplete', true]);
  expect(sent).toEqual(['PUT storemanagersignature/sja/2']); // the accepted visits are not sent again
});

test('a failed photo is discarded alone, its visit goes', async () => {
  await store.reports(visit({ Survey: { StoreJobNo: 12, IsQandADirty: true, QandA: [photoQuestion(51)] } }));
  prepare('photoanswer', fail(500));
  expect((await toggle()).end).toEqual(['synccomplete', false]);
  expect(put()).toEqual([]);
  await discard();
  expect((await toggle()).end).toEqual(['synccomplete', true]);
  expect(put().length).toBe(2);
});

test('one refused visit is discarded, the other keeps the answers; accepted ones are not sent again', async () => {
  await store.reports(visit({ Survey: { StoreJobNo: 12, IsQandADirty: true, QandA: [photoQuestion(51)] } }));
  prepare('callreports', (_line, body: any) => (body.Assignments[0].PK === 2 ? refuse(error)() : undefined));
  expect((await toggle()).end).toEqual(['synccomplete', false]);
  expect((await stored()).Assignments).toMatchObject([
    { PK: 1, IsVisitSettled: true },
    { PK: 2, ValidationMessages: [error] },
  ]);
  await discard();
  sent.length = bodies.length = 0;
  expect((await toggle()).end).toEqual(['synccomplete', true]);
  expect(sent).toEqual([]);
  expect(await stored()).toMatchObject({ Survey: { IsQandADirty: false } });
});

test('given-up draft answers do not go with a visit', async () => {
  await store.reports(
    visit({
      SavingAnswers: true,
      SaveAnswersSourceSJAid: 1,
      Survey: { StoreJobNo: 12, IsQandADirty: false, QandA: [] },
    }),
  );
  prepare('surveys', refuse(error));
  expect((await toggle()).end).toEqual(['synccomplete', false]);
  await discard();
  expect((await toggle()).end).toEqual(['synccomplete', true]);
  expect(put().map(([, body]) => 'QandA' in body.Survey)).toEqual([false, false]);
});

test('a punch that keeps failing is discarded alone', async () => {
  await store.reports(visit());
  PunchPoll.push(punch());
  prepare('punch', fail(500));
  expect((await toggle()).end).toEqual(['synccomplete', false]);
  await discard();
  expect(PunchPoll.PunchPolls).toEqual([]);
  expect((await toggle()).end).toEqual(['synccomplete', true]);
  expect(put().length).toBe(2);
});

test('a receipt that keeps failing is discarded alone', async () => {
  const receipt = { PK: 72, OriginalReceiptPhotoNo: 8, ReceiptPhotoFilePath: 'file:///data/receipt.jpg' };
  await store.reports(visit({ Assignments: [{ ...visit().Assignments[0], CardTransactions: [receipt] }] }));
  prepare('savereceipt', fail(500));
  expect((await toggle()).end).toEqual(['synccomplete', false]);
  await discard();
  expect((await toggle()).end).toEqual(['synccomplete', true]);
  expect(put().length).toBe(1);
});

test('a refused order is discarded with its photo, and the visit goes without it', async () => {
  await store.reports(assembly({ IsDirty: true }) as any);
  prepare('callreports', (_l, body: any) => (body.IsSavingAssemblyItemsFromOffline ? refuse(error)() : undefined));
  expect((await toggle()).end).toEqual(['synccomplete', false]);
  await discard();
  sent.length = bodies.length = 0;
  expect((await toggle()).end).toEqual(['synccomplete', true]);
  expect(put().map(([, body]) => 'AssemblyItems' in body)).toEqual([false]);
});

import { CallReportModel } from '../models/callreport';
import { storePart } from '../views/callreport/save-offline';

test('discarded hours stay out of a later receipt and admin time', async () => {
  const times = {
    BeginDate: '2024-07-04',
    BeginTime: '2024-07-04T12:00:00',
    EndTime: '2024-07-04T12:45:00',
    OriginalBeginDate: '2024-07-05',
    OriginalBeginTime: '2024-07-05T09:00:00',
    OriginalEndTime: '2024-07-05T11:00:00',
  };
  await store.reports(visit({ Assignments: [{ ...visit().Assignments[0], ...times }] }));
  prepare('callreports', refuse(error));
  await toggle();
  await discard();
  expect((await stored()).Assignments).toMatchObject([
    { IsBeingSaved: false, IsDirty: true, BeginTime: times.BeginTime },
  ]);
  const report = new CallReportModel((await stored()) as any);
  const sja = report.getSJAByID(1)!;
  await storePart(report, sja, { CardTransactions: sja.get('CardTransactions') });
  sent.length = bodies.length = 0;
  expect((await toggle()).end).toEqual(['synccomplete', true]);
  expect(put()).toEqual([]);
  await storePart(report, sja, { AdminTimes: sja.get('AdminTimes'), IsAdminTimesDirty: true });
  prepare('callreports', () => undefined);
  expect((await toggle()).end).toEqual(['synccomplete', true]);
  expect(put().map(([, b]) => b.Assignments[0])).toMatchObject([
    { IsDirty: false, IsAdminTimesDirty: true, BeginTime: times.OriginalBeginTime },
  ]);
});
test('a refused signature that is still there counts again once the visit is saved, and after it was accepted', async () => {
  await store.reports(visit());
  await store.signature();
  prepare('storemanagersignature', refuse({ ...error, SourcePK: 1 }));
  await toggle();
  expect((await stored()).Assignments).toMatchObject([{ PK: 1, HasSignature: false, SignatureIsBeingSaved: true }, {}]);
  await recordStore.update('CallReport', 12, data => {
    const report = new CallReportModel(data);
    report.getSJAByID(1)!.submitAgain(true);
    report.refreshResolutionRequired();
    return report.toJSON();
  });
  expect((await stored()).Assignments).toMatchObject([{ PK: 1, HasSignature: true, SignatureIsBeingSaved: false }, {}]);
  prepare('storemanagersignature', () => undefined);
  expect((await toggle()).end).toEqual(['synccomplete', true]);
  expect((await stored()).Assignments).toMatchObject([{ HasSignature: true }, { HasSignature: true }]);
});
test('evidence that can neither be sent nor looked up is discarded alone', async () => {
  await store.reports(visit());
  await store.evidence();
  prepare('evidence', fail(500));
  expect((await toggle()).end).toEqual(['synccomplete', false]);
  await discard();
  expect(await recordStore.getAll('Evidence')).toEqual([]);
  expect((await toggle()).end).toEqual(['synccomplete', true]);
  expect(put().length).toBe(2);
});
