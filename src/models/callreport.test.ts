import { beforeAll, beforeEach, expect, test } from 'vitest';
import { connection } from '../lib/connection';
import { openRecordStore } from '../lib/record-store';
import { loadLocalizedStrings } from '../nls/localized-strings';
import { AppModel } from './app';
import type { SJAModel } from './assignment';
import { CallReportCollection, CallReportModel } from './callreport';
import { checkSurveys } from './callreport-checks';
import { SignatureModel } from './signature';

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

const MISSING = 'This question requires an answer';
const one = (link: string) =>
  `There is 1 unanswered required question on the Survey. <a href='${link}'>Click here</a> to answer them.`;
const task = (PK: number, ...QandA: object[]) => ({
  SJANoAndJobNo: `${PK}|${QandA.length}`,
  PrimaryStoreJobAssignmentNo: PK,
  QandA,
});

test.each<[string, boolean, object, boolean[]]>([
  ['the user can answer', true, {}, [true]],
  ['somebody else is answering', true, { EditedByOther: true }, [true]],
  ['somebody else had open when the device went offline', false, { EditedByOther: true }, [false]],
  ['were locked by the firm', true, { QALocked: true }, [true]],
  ['the user cannot see', true, { QandAVisible: false }, []],
  ['stand beside those of an extra task', true, { QandAVisible: false, IncrementalQandAVisible: true }, [true]],
])('open questions stop a save unless they are out of reach: those that %s', async (_, ...given) => {
  const [OnlineState, { EditedByOther, ...data }, errors] = given as [boolean, { EditedByOther?: true }, boolean[]];
  AppModel.set({ OnlineState });
  const report = await build({ ...data, Survey: { ...DATA.Survey, QandA: [required(1)], EditedByOther } });
  expect(checkSurveys(report, true, '#x', 7).map(({ IsError }) => IsError)).toEqual(errors);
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

test('without edits it is as it was loaded, but for what holds at once, also after a restart', async () => {
  const report = await build({
    OriginalSJA: { PK: 7, BeginTime: 'planned' },
    Assignments: [{ PK: 7, BeginTime: '' }, { PK: 8 }],
  });
  report.keepAsSaved();
  report.get('Survey').get('QandA').get(1)?.get('Answer').set('AnswerText', 'new');
  report.getSJAByID(7)?.set({ BeginTime: 'typed', HasSignature: true });
  report.set({ AuditScore: 3, Signature: new SignatureModel() });
  const [data, state] = JSON.parse(JSON.stringify([report, report.getModelState()]));
  const restarted = new CallReportModel(data);
  restarted.setModelState(state);
  for (const each of [report, restarted]) {
    const plain = each.withoutEdits();
    expect(plain).toMatchObject({ Assignments: [{ BeginTime: 'planned', HasSignature: true }, { PK: 8 }] });
    expect(JSON.stringify(plain)).not.toMatch(/"new"|IsDirty|AuditScore|"Signature"/);
  }
});

test('the state of the work survives a restart', async () => {
  const report = await build();
  const state = { ...report.getModelState(), startStopMode: 'edit', currentStartTime: '2024-05-01T08:00:00.000Z' };
  report.setModelState(state as never);
  expect(JSON.parse(JSON.stringify(report.getModelState()))).toEqual(JSON.parse(JSON.stringify(state)));
});
