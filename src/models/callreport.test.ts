import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { connection } from '../lib/connection';
import { FailedResponse } from '../lib/http';
import { openRecordStore, recordStore } from '../lib/record-store';
import { loadLocalizedStrings } from '../nls/localized-strings';
import { application } from '../services/application';
import { AppModel } from './app';
import type { SJAModel } from './assignment';
import { CallReportCollection, CallReportModel } from './callreport';

const required = (no: number, AnswerText = '', QuestionType = 0) => ({
  SurveyQuestionNo: no,
  SequenceNo: no,
  Question: { QuestionType, IsRequired: true },
  Answer: { PK: no, AnswerText, Odd: [no] },
});

const DATA = {
  StoreJobNo: 12,
  Odd: { Deep: [null, 1] },
  JobInfo: { ID: 'J1' },
  Assignments: [{ PK: 7, Odd: 'a' }, { PK: 8 }],
  Survey: { StoreJobNo: 12, QandA: [required(1), required(2, 'x', 12)], BranchingInfo: [], IsQandADirty: false },
};

let answer: () => unknown;
let sent: [string, string, unknown][];

beforeAll(async () => {
  openRecordStore({ name: 'callreport', version: 1, stores: ['CallReport'], secrets: [] });
  await loadLocalizedStrings('en');
});

beforeEach(() => {
  AppModel.set({ OnlineState: true, Features: {} });
  connection.serviceRoot = '/svc/';
  sent = [];
  answer = () => ({ SaveSucceeded: true, ValidationMessages: [] });
  connection.request = async (method, address, body) => {
    sent.push([method, address, body]);
    return answer();
  };
});

/** A call report whose questions are shown already. */
const build = async (data: object = {}) => {
  const report = new CallReportModel({ ...structuredClone(DATA), ...data } as object);
  await Promise.resolve();
  return report;
};

test('what the web service sends comes back whole from the record, the store and the save', async () => {
  const local = new CallReportModel({ ...structuredClone(DATA), online: false } as object);
  await local.save();
  const [stored] = (await new CallReportCollection([], { online: false }).fetch()) as object[];
  await new CallReportModel({ ...stored, online: true } as object).save();
  expect(sent[0][2]).toMatchObject(DATA);
});

test('the survey that comes with a refused save replaces the old one, and leaves no second copy', async () => {
  const report = await build();
  answer = () => ({
    ResultingSurvey: { StoreJobNo: 12, QandA: [required(5)] },
    ResultingAssemblyItems: [{ PK: 1 }],
  });
  await report.clone().save();
  expect(report.get('Survey').get('QandA').length).toBe(2);
  await report.save();
  expect(report.toJSON()).not.toHaveProperty('ResultingSurvey');
  expect(report.toJSON()).not.toHaveProperty('ResultingAssemblyItems');
  const changed = vi.fn();
  report.on('change', changed);
  report.get('Survey').get('QandA').get(5)?.get('Answer').set('AnswerText', 'a');
  expect(changed).toHaveBeenCalled();
  expect(report.get('Survey').get('IsQandADirty')).toBe(true);
});

const MISSING = 'This question requires an answer';
const one = (link: string) =>
  `There is 1 unanswered required question on the Survey. <a href='${link}'>Click here</a> to answer them.`;
const task = (PK: number, ...QandA: object[]) => ({
  SJANoAndJobNo: `${PK}|${QandA.length}`,
  PrimaryStoreJobAssignmentNo: PK,
  QandA,
});

test.each<[string, boolean, object[], string[]]>([
  ['each question by itself', false, [], [`1.) ${MISSING}`, '2.) Your answer must be numeric.']],
  ['missing answers together', true, [], ['2.) Your answer must be numeric.', one('#x')]],
  [
    'the begun tasks of the assignment',
    true,
    [task(7, required(3)), task(7, required(4), required(5, 'x')), task(8, required(6), required(7, 'x'))],
    [
      '2.) Your answer must be numeric.',
      "There are 2 unanswered required questions on the Survey. <a href='#x'>Click here</a> to answer them.",
    ],
  ],
])('the survey check tells %s', async (_, isGrouped, tasks, texts) => {
  const report = await build({ IncrementalCallReportSurveysToSave: tasks });
  expect(report.validateSurveysLocal(isGrouped, '#x', '7').map(({ Message }) => Message)).toEqual(texts);
});

test('receipts that are missing stop the save; offline nothing is read again', async () => {
  AppModel.set('OnlineState', false);
  const report = await build({
    Assignments: [{ PK: 7, CardTransactions: [{ PK: 1 }, { PK: 2 }, { PK: 3, ReceiptPhotoNo: 4 }] }],
  });
  const assignment = report.getSJAByID('7') as SJAModel;
  expect(await report.validateCardTransactionsLocal('#y', assignment)).toMatchObject([
    { type: 'CardManagement', IsError: true, Message: expect.stringContaining('There are 2 missing') },
  ]);
  expect(sent).toEqual([]);
});

test('offline, only the answers are replaced in the stored call report', async () => {
  const stored = { ...DATA, Odd: 'stored', Assignments: [{ PK: 7, ValidationMessages: [{}] }] };
  await recordStore.put('CallReport', stored, 12);
  const report = await build({ Odd: 'open' });
  report.get('Survey').get('QandA').get(1)?.get('Answer').set('AnswerText', 'new');
  AppModel.set('OnlineState', false);
  expect(await report.saveAnswers('7', false)).toEqual([]);
  const { Survey, ...others } = (await recordStore.get('CallReport', 12)) ?? {};
  const noFindings = { SurveyIsBeingSaved: false, SignatureIsBeingSaved: false, EvidenceIsBeingSaved: false };
  expect(others).toEqual({
    ...DATA,
    Odd: 'stored',
    Survey: undefined,
    Assignments: [{ PK: 7, IgnoreWarnings: false, ...noFindings }],
    ResolutionRequired: false,
    SavingAnswers: true,
    SaveAnswersSourceSJAid: '7',
    IgnoreWarnings: false,
  });
  expect(Survey).toMatchObject({ QandA: [{ Answer: { AnswerText: 'new' } }, {}] });
  expect(Survey).not.toHaveProperty('changedAfterFetch');
  expect([report.get('SavingAnswers'), report.get('Survey').get('IsQandADirty')]).toEqual([true, false]);
});

test('online, the answers go out alone; without a connection they are kept once the user goes on offline', async () => {
  const report = await build();
  const findings = [{ Message: 'a' }];
  answer = () => ({ SaveSucceeded: false, ValidationMessages: findings });
  expect(await report.saveAnswers(7, false)).toBe(findings);
  expect(sent[0].slice(0, 2)).toEqual(['PUT', '/svc/surveys/12']);

  await recordStore.put('CallReport', DATA, 12);
  answer = () => {
    throw new FailedResponse(0, 'error');
  };
  application.CheckServerErrorForOfflineOption = async () => false;
  expect(await report.saveAnswers(7, false)).toBeUndefined();
  application.CheckServerErrorForOfflineOption = async () => {
    AppModel.set('OnlineState', false);
    return true;
  };
  expect(await report.saveAnswers(7, false)).toEqual([]);
  expect(await recordStore.get('CallReport', 12)).toMatchObject({ SavingAnswers: true });
});

test('the state of the work survives a restart', async () => {
  const report = await build();
  const state = { ...report.getModelState(), startStopMode: 'edit', currentStartTime: '2024-05-01T08:00:00.000Z' };
  report.setModelState(state as never);
  expect(JSON.parse(JSON.stringify(report.getModelState()))).toEqual(JSON.parse(JSON.stringify(state)));
});
