import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { AppModel } from '../../models/app';
import { control, isOff, open, prepare, question, reset } from './testing';

vi.mock('../../services/web-service', { spy: true });
beforeAll(prepare);
beforeEach(reset);

const CONTROLS = ['btnQAndA', 'evidenceli', 'btnSignature', 'btnDocumentCount', 'btnSaveQandA', 'btnSave'];
const TOMORROW = new Date(Date.now() + 86_400_000).toISOString();

test.each<[string, object, object, string[]]>([
  ['as it was loaded', {}, {}, ['btnDocumentCount', 'btnSaveQandA', 'btnSave']],
  ['with a document', { DocumentCount: 1 }, {}, ['btnSaveQandA', 'btnSave']],
  ['without questions', { Survey: { QandA: [] } }, {}, ['btnQAndA', 'btnDocumentCount', 'btnSaveQandA', 'btnSave']],
  [
    'while a required answer is missing',
    { Survey: { QandA: [question(1, '', true)] } },
    {},
    ['btnSignature', 'btnDocumentCount', 'btnSaveQandA', 'btnSave'],
  ],
  ['that belongs to nobody', { DocumentCount: 1 }, { EmployeeNo: 0 }, CONTROLS.filter(id => id !== 'btnSignature')],
  [
    'before its first day',
    { DocumentCount: 1 },
    { EarliestCompletionBeginDate: TOMORROW },
    ['btnSignature', 'btnSaveQandA', 'btnSave'],
  ],
])('a call report %s', async (_case, report, assignment, off) => {
  const page = await open(report, assignment);
  expect(CONTROLS.filter(id => isOff(control(page, id)))).toEqual(off);
});

test('untouched work opens without times, and only an edit brings Save', async () => {
  const page = await open();
  expect(page.sja.get('BeginTime')).toBe('');
  page.sja.set('WorkBeginTimePunch', null);
  page.sja.get('BreakTimes').add({ PK: -1, FromEditmode: true });
  expect(isOff(control(page, 'btnSave'))).toBe(false);
});

test('work that is bound to its day can be ended after midnight, also once its punches are restored', async () => {
  const bound = { OriginalBeginDate: '2024-07-03T00:00:00', JobInfo: { RestrictWorkStart: true } };
  const draft = { JobInfo: { ...bound.JobInfo, SystemActivityID: 'Assembly' }, EndTime: '2024-07-04T11:00:00' };
  for (const data of [{}, draft]) {
    const page = await open({}, { ...bound, ...data });
    expect(isOff(control(page, 'startstopWorkTime'))).toBe(true);
    page.sja.set({ BeginDate: '2024-07-03T22:00:00', BeginTime: '2024-07-03T22:00:00' });
    expect(isOff(control(page, 'startstopWorkTime'))).toBe(false);
  }
  const stored = await open({}, { ...bound, IsDirty: true, IsBeingSaved: true });
  expect(isOff(control(stored, 'startstopWorkTime'))).toBe(false);
});

test.each<[string, object, boolean]>([
  ['sent as it is', { IsDirty: true, IsBeingSaved: true }, true],
  ['refused', { IsDirty: true, IsBeingSaved: true, ValidationMessages: [{ IsError: true }] }, false],
  ['discarded', { IsDirty: true, IsBeingSaved: false }, false],
  ['saved in part online', { JobInfo: { SystemActivityID: 'Assembly' }, EndTime: '2024-07-04T11:00:00' }, true],
  ['with discarded admin times', { IsAdminTimesDirty: true, IsBeingSaved: false }, false],
  [
    'with discarded admin times, and has a later receipt',
    { IsAdminTimesDirty: true, IsBeingSaved: true, IsVisitSettled: true },
    false,
  ],
  ['accepted', { IsDirty: true, IsBeingSaved: true, IsVisitSettled: true }, true],
])('offline, work that was %s can be saved again unless it waits', async (_case, assignment, isSaveOff) => {
  AppModel.set('OnlineState', false);
  const page = await open({}, assignment);
  expect(isOff(control(page, 'btnSave'))).toBe(isSaveOff);
});

test.each<[string, object, object, boolean]>([
  ['waits', { SavingAnswers: true }, {}, true],
  ['was refused', { SavingAnswers: true }, { ValidationMessages: [{ IsError: true }] }, false],
  ['was discarded', { SavingAnswers: false }, {}, false],
])('offline, a draft that %s', async (_case, marks, assignment, isSaveOff) => {
  AppModel.set('OnlineState', false);
  const page = await open({ QandAVisible: true, SaveAnswersSourceSJAid: 8001, ...marks }, assignment);
  expect(isOff(control(page, 'btnSaveQandA'))).toBe(isSaveOff);
});

test('offline, discarded answers of completed work can be saved again, also after a receipt was', async () => {
  AppModel.set('OnlineState', false);
  const page = await open(
    { SaveAnswersSourceSJAid: 7 },
    { Status: 'Completed', IsBeingSaved: true, IsVisitSettled: true },
  );
  expect(isOff(control(page, 'btnSave'))).toBe(false);
});

const task = (AnswerText: string, more: object = {}) => ({
  IncrementalCallReportSurveysToSave: [
    { SJANoAndJobNo: '7|5', PrimaryStoreJobAssignmentNo: 7, Status: null, QandA: [question(1, AnswerText)], ...more },
  ],
});
test.each<[string, object, boolean]>([
  ['an extra task that nobody has seen to', task(''), true],
  ['an extra task that waits', task('done', { Status: 'Completed' }), true],
  ['a discarded task', task('done'), false],
  ['a discarded task that was left out', task('', { StatusReasonNo: '3' }), false],
  ['discarded numbers of the retailer', { AreNumbersGivenUp: true }, false],
])('offline, %s after a receipt was saved', async (_case, report, isSaveOff) => {
  AppModel.set('OnlineState', false);
  const page = await open(report, { Status: 'Completed', IsBeingSaved: true, IsVisitSettled: true });
  expect(isOff(control(page, 'btnSave'))).toBe(isSaveOff);
});

test.each([{ IsHourglass: true }, { IsBlue: true }, { Status: 'Skip Approved' }])(
  'nothing can be saved on %o',
  async assignment => {
    const page = await open({}, assignment);
    page.model.set('AuditScore', 3);
    page.model.get('Survey').childQAChanged();
    expect([control(page, 'btnSave'), control(page, 'btnSaveQandA')].map(isOff)).toEqual([true, true]);
  },
);

const item = (KeyRec: string | null, more: object = {}) => ({
  PK: 1,
  Quantity: 1,
  IsExpense: false,
  RetailerDeptNo: 12,
  KeyRec,
  PurchaseOrderID: 'P1',
  ...more,
});
const assembly = (AssemblyItems: object[], more: object = {}) => ({
  JobInfo: { SystemActivityID: 'Assembly' },
  AssemblyItems,
  ...more,
});

test.each<[string, object, string[]]>([
  ['without items', assembly([]), ['btnStoreManagerSignature', 'btnKeyRecAndPO', 'btnSave']],
  ['complete', assembly([item(null)]), ['btnKeyRecAndPO', 'btnSave']],
  ['signed', assembly([item('A')], { HasManagerSignature: true }), ['btnStoreManagerSignature', 'btnSaveDraft']],
  [
    'given up',
    assembly([item(null)], { IsOrderGivenUp: true }),
    ['btnStoreManagerSignature', 'btnKeyRecAndPO', 'btnSave'],
  ],
  [
    'with two numbers in one department',
    assembly([item('A'), item('B', { PK: 2 })]),
    ['btnAssemblyWork', 'btnStoreManagerSignature', 'btnKeyRecAndPO', 'btnSaveDraft'],
  ],
])('assembly work %s', async (_case, report, off) => {
  const page = await open(report);
  page.model.set('AuditScore', 3);
  const ids = ['btnAssemblyWork', 'btnStoreManagerSignature', 'btnKeyRecAndPO', 'btnSaveDraft', 'btnSave'];
  expect(ids.filter(id => isOff(control(page, id)))).toEqual(off);
});
