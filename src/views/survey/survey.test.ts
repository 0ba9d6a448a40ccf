import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { isApp } from '../../device/platform';
import { FailedResponse } from '../../lib/http';
import { AppModel } from '../../models/app';
import { AppStateModel } from '../../models/appstate';
import { CallReportModel } from '../../models/callreport';
import { UserModel } from '../../models/user';
import { application } from '../../services/application';
import { PhotoUploadFailure } from '../../services/photo-transfer';
import { uploadPhoto } from '../../services/photo-upload';
import { pages, popups } from '../../services/screen';
import { callService } from '../../services/web-service';
import { openVisit } from '../callreport/guard';
import {
  answer,
  authenticate,
  back,
  CheckServerErrorForOfflineOption,
  goOn,
  prepare,
  question,
  reset,
  service,
} from '../callreport/testing';
import { leaveFor } from '../common/testing';
import { takePhoto } from './new-photos';
import { getViewData, SurveyView, type SurveyViewOptions } from './survey';
import { type } from './testing-questions';

vi.mock('../../device/platform', { spy: true });
vi.mock('../../services/photo-upload', { spy: true });
vi.mock('../../services/web-service', { spy: true });
beforeAll(prepare);
beforeEach(reset);
afterEach(() => {
  vi.mocked(isApp).mockReset();
  vi.mocked(uploadPhoto).mockReset();
});

const TASK = {
  SJANoAndJobNo: '7|9',
  StoreJobNo: 12, // the same as the visit's own
  StoreNo: 3,
  IncrementalJobNo: 9,
  PrimaryStoreJobAssignmentNo: 7,
  QandA: [question(5, 'task', true), question(6, '', true)],
};

async function open(report: object = {}, assignment: object = {}, options: Partial<SurveyViewOptions> = {}) {
  const model = new CallReportModel({
    StoreJobNo: 12,
    JobInfo: {},
    Assignments: [{ PK: 7, Type: 'Assignment', Status: 'Scheduled', ...assignment }],
    Survey: { StoreJobNo: 12, QandA: [question(1, 'full'), question(2, '', true)] },
    QandAVisible: true,
    ...report,
  } as object);
  model.set('OriginalSJA', model.getSJAByID('7')?.clone() as never);
  await Promise.resolve(); // the questions find out which of them are shown
  const page = new SurveyView({ model, QandAVisible: model.get('QandAVisible'), ...options });
  application.VUVeruda.openWork = openVisit(page);
  pages.changePage(page);
  return page;
}

const button = ({ el }: SurveyView, id: string) => el.querySelector<HTMLButtonElement>(`#${id}`);
const answerOf = ({ itemViews }: SurveyView, index: number) => itemViews[index].answerModel;
const committed = ({ model }: SurveyView, no: number) => model.get('Survey').get('QandA').get(no)?.get('Answer');

test('a long survey opens with its first questions, and still knows the place of the last', async () => {
  const QandA = Array.from({ length: 100 }, (_, index) => question(index + 1, ''));
  const page = await open({ Survey: { StoreJobNo: 12, QandA } });
  const countDrawn = () => page.el.querySelectorAll('.answer').length;
  expect(countDrawn()).toBeLessThan(QandA.length / 2);
  await vi.waitFor(() => expect(countDrawn()).toBe(QandA.length));

  const [first] = page.itemViews;
  const last = page.itemViews[QandA.length - 1];
  const place = page.positionOf(last);
  await vi.waitFor(() => expect(page.el.querySelector('.whole')).toBeNull());
  const measure = () => last.el.offsetTop - first.el.offsetTop;
  const later = measure();
  for (const { el } of page.itemViews) el.style.contentVisibility = 'visible';
  expect([place, later].map(Math.round)).toEqual([measure(), measure()]);
});

test.each([
  ['an open survey', {}, {}, {}, true],
  ['answers locked by the firm', { QALocked: true }, {}, {}, false],
  ['a lock that is overridden', { QALocked: true, OverrideQALocked: true }, {}, {}, true],
  ['another editor', {}, {}, { EditedByOther: true }, false],
  ['no right to see the questions', { QandAVisible: false }, {}, {}, false],
  ['questions of extra tasks alone', { QandAVisible: false, IncrementalQandAVisible: true }, {}, {}, true],
  ['an assignment that waits', {}, {}, { Disabled: true }, false],
])('whether answers can be given: %s', async (_name, report, assignment, options, isEditable) => {
  const page = await open(report, assignment, options);
  expect(Boolean(button(page, 'btnDone'))).toBe(isEditable);
  expect(page.el.querySelector('.actions .back') !== null).toBe(!isEditable);
});

test('only somebody with the right takes the answers over from another editor', async () => {
  const lock = { EditedByOther: true, EditorInfo: 'Ann is here.' };
  expect(button(await open({}, {}, lock), 'btnUnlockSurvey')).toBeNull();
  UserModel.set('Permissions', { Survey_Allow_QandAEditLock: '1' });
  const page = await open({}, {}, lock);
  expect(page.el.textContent).toContain('Ann is here. Click the lock icon to unlock.');
});

test('after a new login the user is asked again before the answers are taken over', async () => {
  UserModel.set('Permissions', { Survey_Allow_QandAEditLock: '1' });
  const page = await open({}, {}, { EditedByOther: true });
  vi.mocked(callService).mockRejectedValueOnce(new FailedResponse(401, 'expired'));
  authenticate.mockImplementationOnce(retry => retry());
  button(page, 'btnUnlockSurvey')?.click();
  await answer('unlock', 'Yes');
  await vi.waitFor(() => expect(authenticate).toHaveBeenCalledOnce());
  await answer('unlock', 'No');
  expect(vi.mocked(callService).mock.calls).toHaveLength(1);
});

test('Done hands over the edited questions alone, each to its own survey', async () => {
  const page = await open({ IncrementalCallReportSurveysToSave: [TASK] });
  const task = page.model.get('IncrementalCallReportSurveysToSave').at(0);
  const own = page.model.get('Survey').get('QandA');
  answerOf(page, 0).set('AnswerText', 'changed');
  expect(task?.get('QandA').at(0)?.get('Answer').get('AnswerText')).toBe('task');
  button(page, 'btnDone')?.click();
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
  expect(task?.get('QandA').at(0)?.get('Answer').get('AnswerText')).toBe('changed');
  expect(task?.get('IsQandADirty')).toBe(true);
  expect(page.model.get('Survey').get('QandA')).toBe(own);
  expect(page.model.changedAfterFetch).toBe(true); // answers of tasks go with the whole call report only
  expect(page.onNavigate()).toBe(true);
});

test('a way out saves first, also what is still being typed', async () => {
  const page = await open();
  expect(page.onNavigate()).toBe(true);
  type(page.el.querySelector('input') as HTMLInputElement, 'typed');
  expect(page.onNavigate()).toBe(false);
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
  expect(committed(page, 1)?.get('AnswerText')).toBe('typed');
  expect(page.model.changedAfterFetch).toBe(false);
});

test('a refusal does not start a save, and costs no answer', async () => {
  const page = await open();
  answerOf(page, 0).set('AnswerText', 'mine');
  expect(leaveFor('unauthorized')).toBe(false);
  await answer('Your changes to the Call Report have not been saved.', 'Cancel');
  await vi.waitFor(() => expect(popups.open).toBeUndefined());
  expect(answerOf(page, 0).get('AnswerText')).toBe('mine');
  expect(leaveFor('unauthorized')).toBe(false);
  await answer('Your changes to the Call Report have not been saved.', 'Discard Changes');
  await vi.waitFor(() => expect(goOn).toHaveBeenCalledOnce());
  expect(leaveFor('unauthorized')).toBe(true);
  expect(service.sent).toEqual([]);
});

test('before the first day of the work nothing is kept, and the user is told so twice', async () => {
  const page = await open({}, { EarliestCompletionBeginDate: '2100-01-02T00:00:00' });
  await answer('You cannot complete this work prior to 01/02/2100.', 'OK');
  answerOf(page, 0).set('AnswerText', 'early');
  button(page, 'btnDone')?.click();
  await answer('Your answers will not be saved.', 'OK');
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
  expect(committed(page, 1)?.get('AnswerText')).toBe('full');
  expect([page.surveyChangesPending(), page.onNavigate()]).toEqual([false, true]);
});

test('answers are saved alone: warnings once confirmed, and nothing is pending afterwards', async () => {
  const page = await open();
  const warning = { IsWarning: true, IsError: false, Message: 'Really?' };
  const refuse = () => {
    expect(document.activeElement).toBe(document.body); // nobody types on
    expect(leaveFor('callreport/12/7')).toBe(false); // whatever the answer is, the user must see it
    return { SaveSucceeded: false, ValidationMessages: [warning] };
  };
  service.answers = [refuse];
  expect(button(page, 'btnSaveQandA')?.disabled).toBe(true);
  type(page.el.querySelector('input') as HTMLInputElement, 'new');
  button(page, 'btnSaveQandA')?.click();
  await answer('Really?', 'OK');
  await answer('only saves question answers', 'OK');
  expect(service.sent.map(({ body }) => body.IgnoreWarnings)).toEqual([false, true]);
  await vi.waitFor(() => expect(page.isSaving).toBe(false));
  expect(button(page, 'btnSaveQandA')?.disabled).toBe(true);
  expect(page.onNavigate()).toBe(true);
  answerOf(page, 0).set('AnswerText', 'newer');
  expect(page.onNavigate()).toBe(false);
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
});

test('a question that is new since the page was opened can be answered there', async () => {
  vi.mocked(isApp).mockReturnValue(true);
  const page = await open();
  const QandA = [question(1, ''), question(2, ''), question(3, '', true)];
  const error = { IsWarning: false, IsError: true, Message: 'Answer 3.' };
  service.answers = [() => ({ SaveSucceeded: false, ValidationMessages: [error], ResultingSurvey: { QandA } })];
  answerOf(page, 0).set('AnswerText', 'mine');
  page.update();
  button(page, 'btnSaveQandA')?.click();
  await answer('Answer 3.', 'OK');
  await vi.waitFor(() => expect(page.isSaving).toBe(false));
  expect(page.el.querySelectorAll('.question:not([hidden])')).toHaveLength(3);
  answerOf(page, 2).set('AnswerText', 'new');
  await Promise.resolve(); // one edit raises several notices
  expect(Object.keys(AppStateModel.keptAnswers())).toHaveLength(2); // should the application be killed
  button(page, 'btnDone')?.click();
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
  expect([1, 3].map(no => committed(page, no)?.get('AnswerText'))).toEqual(['mine', 'new']);
});

test('after a restart only answers that the call report does not have count as unsaved', async () => {
  vi.mocked(isApp).mockReturnValue(true);
  AppStateModel.attributes = {};
  answerOf(await open(), 0).set('AnswerText', 'kept');
  await Promise.resolve();
  const keptAnswers = JSON.parse(JSON.stringify(Object.values(AppStateModel.keptAnswers()))); // as the device has them
  const restartWith = async (AnswerText: string) => {
    const page = await open({ Survey: { StoreJobNo: 12, QandA: [question(1, AnswerText)] } }, {}, { keptAnswers });
    return [answerOf(page, 0).get('AnswerText'), page.surveyChangesPending()];
  };
  expect([await restartWith('kept'), await restartWith('full')]).toEqual([
    ['kept', false],
    ['kept', true],
  ]);
});

test('the questions open with what somebody else has answered who had them open before, but for own answers', async () => {
  const { model } = await open({}, {}, { EditedByOther: true });
  UserModel.set('Permissions', { Survey_Allow_QandAEditLock: '1' });
  vi.mocked(callService).mockResolvedValue({ EditedByOther: false, SaveSucceeded: true });
  const texts = ['theirs', 'more'];
  service.present = () => ({ Survey: { QandA: [question(1, texts.shift() as string)] } });
  const shown = () => model.get('Survey').get('QandA').get(1)?.get('Answer').get('AnswerText');
  const reopen = () => getViewData({ crid: '12', sjaid: '7' }, model);
  await reopen();
  expect(shown()).toBe('theirs');

  const page = new SurveyView({ model, EditedByOther: true });
  pages.changePage(page);
  button(page, 'btnUnlockSurvey')?.click();
  await answer('unlock', 'Yes');
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
  expect(shown()).toBe('more');

  await reopen(); // nobody has had them since
  model.get('Survey').set({ EditedByOther: true, IsQandADirty: true });
  await reopen();
  expect(shown()).toBe('more');
});

test('required questions are asked for where the user has begun', async () => {
  const begun = await open({ IncrementalCallReportSurveysToSave: [TASK] }, {}, { ValidateRequiredQuestions: true });
  expect(begun.el.querySelector('.validation')?.textContent).toContain('2 Errors');
  const QandA = [question(5, '', true)];
  const report = { IncrementalCallReportSurveysToSave: [{ ...TASK, QandA }] };
  const untouched = await open(report, {}, { ValidateRequiredQuestions: true });
  expect(untouched.el.querySelector('.validation')?.textContent).toContain('1 Error');
  untouched.validation.stopValidating();
  answerOf(untouched, 1).set('AnswerText', 'x');
  button(untouched, 'btnDone')?.click(); // from now on the call report asks for them
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
});

test('a date and time is in order as soon as its second part is gone too', async () => {
  const Answer = { AnswerText: '2024-07-04 09:30' };
  const page = await open({
    Survey: { StoreJobNo: 12, QandA: [{ ...question(1, ''), Question: { QuestionType: 14 }, Answer }] },
  });
  const [clearDate, clearTime] = page.itemViews[0].el.querySelectorAll<HTMLButtonElement>('.part .plain');
  clearDate.click();
  button(page, 'btnDone')?.click();
  await vi.waitFor(() => expect(page.isValidating).toBe(true));
  clearTime.click();
  await vi.waitFor(() => expect(page.isValidating).toBe(false));
});

const photo = (no: number) => ({ ...question(no, ''), Question: { QuestionType: 10 } });

test('a photo that finds no connection waits, and the user may go on offline', async () => {
  vi.mocked(isApp).mockReturnValue(true);
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  vi.mocked(uploadPhoto).mockRejectedValue(
    Object.assign(new PhotoUploadFailure(0, '', ''), { details: '\nError Code: 3' }),
  );
  const page = await open({ Survey: { StoreJobNo: 12, QandA: [photo(1), photo(2)] } });
  for (const { answerModel } of page.itemViews) takePhoto(answerModel, 'file:///a.jpg');
  button(page, 'btnDone')?.click();
  await vi.waitFor(() => expect(CheckServerErrorForOfflineOption).toHaveBeenCalledOnce());
  expect(uploadPhoto).toHaveBeenCalledOnce();
  const isWaiting = () => page.itemViews.map(({ qandaModel }) => qandaModel?.get('PhotoUploadPending') === true);
  expect(isWaiting()).toEqual([false, true]);
  expect(back).not.toHaveBeenCalled();
  AppModel.set('OnlineState', false);
  await vi.waitFor(() => expect(page.isSaving).toBe(false));
  button(page, 'btnDone')?.click();
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
  expect(isWaiting()).toEqual([true, true]);
  expect(popups.open).toBeUndefined();
});
