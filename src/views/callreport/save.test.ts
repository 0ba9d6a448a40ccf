import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { FailedResponse } from '../../lib/http';
import { recordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import { UserModel } from '../../models/user';
import { popups } from '../../services/screen';
import { callService } from '../../services/web-service';
import { saveWorkOrder } from '../assembly/save-work-order';
import { leaveFor } from '../common/testing';
import type { CallReportView } from './callreport';
import {
  answer,
  authenticate,
  back,
  CheckServerErrorForOfflineOption,
  control,
  isOff,
  open,
  prepare,
  question,
  recordWork,
  reset,
  service,
} from './testing';

vi.mock('../../services/web-service', { spy: true });
beforeAll(prepare);
beforeEach(reset);

const save = (page: CallReportView) => control(page, 'btnSave')?.click();
const isOver = () => vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
const refuse =
  (...ValidationMessages: object[]) =>
  () => ({ SaveSucceeded: false, ValidationMessages });
const warning = { IsWarning: true, IsError: false, Message: 'Quite long' };
const requirement = {
  IsWarning: false,
  IsError: false,
  IsJustificationRequirement: true,
  JustificationType: 'Emp Off Schedule',
};

test('sends the work without its unchanged questions, reminds of the signature and closes', async () => {
  UserModel.set('TurnOffSignatureNag', false);
  const page = await open();
  recordWork(page);
  save(page);
  save(page);
  await answer('Evidence Allowed', 'OK');
  await isOver();
  expect(service.sent).toHaveLength(1);
  const [{ method, address, body }] = service.sent;
  expect([method, address]).toEqual(['PUT', '/svc/callreports/12']);
  expect(body).toMatchObject({ IgnoreWarnings: false, Assignments: [{ PK: 7, IsBeingSaved: true, IsDirty: true }] });
  expect(body.Survey).not.toHaveProperty('QandA');
  expect(leaveFor('calendar')).toBe(true);
});

test('warnings and justifications lead to a second attempt that ignores them', async () => {
  const reason = { JustificationReasonNo: 3, Description: 'Asked to' };
  vi.mocked(callService).mockResolvedValue({ Collection: [reason] });
  const page = await open();
  recordWork(page);
  service.answers = [refuse(warning, requirement)];
  save(page);
  await answer('Quite long', 'OK');
  await vi.waitFor(() => expect(popups.open?.el.querySelector('option[value="3"]')).toBeTruthy());
  const list = popups.open?.el.querySelector('select') as HTMLSelectElement;
  list.value = '3';
  list.dispatchEvent(new Event('change'));
  await answer('Asked to', 'OK');
  await isOver();
  expect(service.sent[1].body).toMatchObject({
    IgnoreWarnings: true,
    Assignments: [{ Justifications: [{ JustificationType: 'Emp Off Schedule', JustificationReasonNo: 3 }] }],
  });
});

const stale = { ResultingSurvey: { StoreJobNo: 12, QandA: [question(1, 'old'), question(2, '')] } };

test.each<[string, () => unknown, (() => Promise<unknown>) | undefined]>([
  ['errors', () => ({ ...refuse({ IsError: true, Message: 'Too late' })(), ...stale }), () => answer('Too late', 'OK')],
  ['a refusal without a word', refuse(), () => answer('Server Error', 'OK')],
  ['a lost session', () => fail(401), undefined],
  ['a refused right', () => fail(403), undefined],
  ['a lost connection', () => fail(0), undefined],
])('after %s nothing typed is lost, and Save works again', async (_case, reply, close) => {
  const page = await open();
  recordWork(page);
  const entry = page.model.get('Survey').get('QandA').at(0);
  entry?.get('Answer').set('AnswerText', 'typed');
  service.answers = [reply];
  save(page);
  await close?.();
  const isAsked = _case === 'a lost session'; // until the login the save is still under way
  await vi.waitFor(() => expect([service.sent.length, page.isSaving]).toEqual([1, isAsked]));
  expect(page.model.get('Survey').get('QandA').at(0)?.get('Answer').get('AnswerText')).toBe('typed');
  expect(isOff(control(page, 'btnSave'))).toBe(false);
  expect(back).not.toHaveBeenCalled();

  if (authenticate.mock.calls.length) authenticate.mock.calls[0][0]();
  else save(page);
  await isOver();
});

const formerBreaks = {
  BreakTimes: [{ PK: 1, BeginTime: '2024-07-03T09:15:00', EndTime: '2024-07-03T09:45:00' }],
  BreakDuration: 30,
};

test.each<[string, object, string]>([
  ['hours that were saved before the job was complete', { EndTime: '2024-07-04T11:00:00' }, 'T11:00'],
  ['hours that only the seconds of Start tell from the plan', { BeginTime: '2024-07-04T09:00:41' }, 'T10:00'],
  ['hours that only the seconds of Stop tell from the plan', { EndTime: '2024-07-04T10:00:12' }, 'T10:00'],
  ['a schedule, which may be a new one', formerBreaks, ''],
])('assembly work goes on with %s', async (_, hours, end) => {
  const JobInfo = { SystemActivityID: 'Assembly' };
  const page = await open({ JobInfo }, { JobInfo, ...hours });
  expect([page.sja.get('EndTime')?.slice(10, 16), control(page, 'setEditTime') !== undefined]).toEqual([end, !!end]);
  expect(page.sja.breakDuration()).toBe(0);
  page.edited(); // the retailer's numbers, for one
  control(page, 'btnSaveDraft')?.click();
  await (end ? isOver() : answer('Please enter a valid Work Date', 'OK'));
  expect(service.sent).toHaveLength(end ? 1 : 0);
  if (end) expect(service.sent[0].body).toMatchObject({ Assignments: [{ ...hours, IsDirty: true }] });
});

test.each([true, false])(
  'the end of work is sent as it was punched, and kept on the device to the minute; online: %s',
  async on => {
    AppModel.set('OnlineState', on);
    await recordStore.remove('CallReport', 12);
    const page = await open();
    const day = { BeginDate: '2024-07-04T09:00:07-05:00', BeginTime: '2024-07-04T09:00:07-05:00' };
    page.sja.set({ ...day, EndTime: '2024-07-04T10:00:12-05:00' });
    save(page);
    await isOver();
    const saved = on ? service.sent[0].body : await recordStore.get('CallReport', 12);
    expect(saved).toMatchObject({ Assignments: [{ EndTime: `2024-07-04T10:00:${on ? '12' : '00'}-05:00` }] });
  },
);

test('on the device, a punctual draft keeps the seconds without which it would pass for the plan', async () => {
  AppModel.set('OnlineState', false);
  await recordStore.remove('CallReport', 12);
  const JobInfo = { SystemActivityID: 'Assembly' };
  const page = await open({ JobInfo }, { JobInfo });
  const day = { BeginDate: '2024-07-04T09:00:00-05:00', BeginTime: '2024-07-04T09:00:00-05:00' };
  const hours = { ...day, EndTime: '2024-07-04T10:00:12-05:00' };
  page.sja.set(hours);
  page.update();
  control(page, 'btnSaveDraft')?.click();
  await isOver();
  expect(await recordStore.get('CallReport', 12)).toMatchObject({ Assignments: [hours] });
});

test('a work order that follows hours sent without a reply brings those, and none typed since', async () => {
  const JobInfo = { SystemActivityID: 'Assembly' };
  const page = await open({ JobInfo, AssemblyItems: [{ PK: 5, Quantity: 1 }] }, { JobInfo });
  recordWork(page);
  page.update();
  service.answers = [() => fail(0)];
  control(page, 'btnSaveDraft')?.click();
  await vi.waitFor(() => expect([service.sent.length, page.isSaving]).toEqual([1, false]));
  page.sja.set('EndTime', '2024-07-04T23:00:00');
  await saveWorkOrder(page, { objectName: 'Order' });
  const [visit, order] = service.sent.map(({ body }) => body as { Assignments: Record<string, unknown>[] });
  const [{ BeginDate, BeginTime, EndTime }] = visit.Assignments;
  expect(order).toMatchObject({ Assignments: [{ BeginDate, BeginTime, EndTime, IsDirty: true }] });
  expect(visit).toMatchObject({ AssemblyItems: [{ PK: 5 }] });

  page.sja.set('EndTime', EndTime as string);
  service.answers = [refuse({ IsError: true, Message: 'Conflicts with travel' })];
  control(page, 'btnSaveDraft')?.click();
  await answer('Conflicts with travel', 'OK');
  await vi.waitFor(() => expect(page.isSaving).toBe(false));
  await saveWorkOrder(page, { objectName: 'Order' });
  expect(service.sent[3].body).toMatchObject({ Assignments: [{ BeginTime: '2024-07-04T09:00:00' }] });
});

test.each([
  ['times that the web service refuses can be typed', false],
  ['a required question that the web service asks by now lets no times be typed', true],
])('%s', async (_, isRequired) => {
  const page = await open();
  recordWork(page);
  page.update();
  expect(control(page, 'setEditTime')).toBeUndefined();
  const ResultingSurvey = { StoreJobNo: 12, QandA: [question(1, '', isRequired)] };
  service.answers = [() => ({ ...refuse({ IsError: true, Message: 'Refused' })(), ResultingSurvey })];
  save(page);
  await answer('Refused', 'OK');
  await vi.waitFor(() => expect(page.isSaving).toBe(false));
  expect(control(page, 'setEditTime') !== undefined).toBe(!isRequired);
});

test('an answer that is taken back after a save without a reply goes out as such', async () => {
  const page = await open({ Survey: { StoreJobNo: 12, QandA: [question(1, '')] } });
  recordWork(page);
  const own = page.model.get('Survey').get('QandA').at(0)?.get('Answer');
  own?.set('AnswerText', 'wrong');
  service.answers = [() => fail(0)];
  save(page);
  await vi.waitFor(() => expect([service.sent.length, page.isSaving]).toEqual([1, false]));
  own?.set('AnswerText', '');
  save(page);
  await isOver();
  expect(service.sent[1].body.Survey).toMatchObject({ QandA: [{ Answer: { AnswerText: '' } }] });
});

test.each(['btnSave', 'btnSaveQandA'])('%s shows what the web service asks for by now', async button => {
  const page = await open();
  recordWork(page);
  page.model.get('Survey').get('QandA').at(0)?.get('Answer').set('AnswerText', 'typed');
  page.update();
  service.answers = [() => ({ ...refuse({ IsError: true, Message: 'No answer' })(), ...stale })];
  control(page, button)?.click();
  await answer('No answer', 'OK');
  const questions = page.model.get('Survey').get('QandA').models;
  expect(questions.map(entry => entry.get('Answer').get('AnswerText'))).toEqual(['typed', '']);
});

test('answers of colleagues that come with a refusal are no unsaved ones', async () => {
  const page = await open();
  page.model.keepAsSaved();
  recordWork(page);
  service.answers = [() => ({ ...refuse({ IsError: true, Message: 'Too late' })(), ...stale })];
  save(page);
  await answer('Too late', 'OK');
  expect(page.model.get('Survey').get('QandA').at(0)?.get('Answer').get('AnswerText')).toBe('old');
  expect(page.model.get('Survey').get('IsQandADirty')).toBe(false);
});

function fail(status: number): never {
  throw new FailedResponse(status, 'error');
}

test('local errors send nothing', async () => {
  const page = await open({ Survey: { QandA: [question(1, '', true)] } });
  recordWork(page);
  save(page);
  await answer('There is 1 unanswered required question', 'OK');
  await vi.waitFor(() => expect(page.isSaving).toBe(false));
  expect(service.sent).toEqual([]);
});

const task = (no: number, text: string) => ({
  SJANoAndJobNo: `7|${no}`,
  PrimaryStoreJobAssignmentNo: 7,
  Frequency: 'Once',
  QandA: [question(no, text)],
});

test('admin times alone go out with the schedule, and say nothing of extra tasks that are still to come', async () => {
  const Survey = { StoreJobNo: 12, QandA: [question(1, 'of another visit')], IsQandADirty: true };
  const page = await open({ Survey, IncrementalCallReportSurveysToSave: [task(1, '')] });
  const time = { BeginDate: '2024-07-03T00:00:00', BeginTime: '2024-07-03T09:00:00', EndTime: '2024-07-03T10:00:00' };
  page.sja.get('AdminTimes').add({ PK: -1, Type: 'Time', ...time });
  service.answers = [refuse({ IsError: true, Message: 'No' })];
  save(page);
  await answer('No', 'OK');
  expect(service.sent[0].body).toMatchObject({ Assignments: [{ BeginTime: '2024-07-04T09:00:00' }] });
  expect(JSON.stringify(service.sent[0].body)).not.toContain('Skip Approved');
  await vi.waitFor(() => expect(page.sja.get('BeginTime')).toBe(''));
});

test('extra tasks left out get one reason', async () => {
  vi.mocked(callService).mockResolvedValue({
    Collection: [{ PK: 4, Description: 'No time', RequiresExplanation: true }],
  });
  const done = { ...task(2, 'done'), StatusReasonNo: '4', StatusReason: 'given before it was answered' };
  const page = await open({ IncrementalCallReportSurveysToSave: [task(1, ''), done, task(3, '')] });
  recordWork(page);
  save(page);
  await answer('There are 2 incomplete incremental tasks', 'Select Reason');
  await vi.waitFor(() => expect(popups.open?.id).toBe('pupSelectReason'));
  const form = popups.open?.el as HTMLElement;
  const list = form.querySelector('select') as HTMLSelectElement;
  list.value = '4';
  list.dispatchEvent(new Event('change'));
  const text = form.querySelector('textarea') as HTMLTextAreaElement;
  const ok = form.querySelector('button.main') as HTMLButtonElement;
  for (const [typed, isDisabled] of [
    ['abc', true],
    ['abcd', false],
  ] as const) {
    text.value = typed;
    text.dispatchEvent(new Event('input'));
    expect(ok.disabled).toBe(isDisabled);
  }
  ok.click();
  await isOver();
  const skipped = { Status: 'Skip Approved', StatusReasonNo: '4', StatusReason: 'abcd', MeetsRequirement: false };
  expect(service.sent[0].body.IncrementalCallReportSurveysToSave).toMatchObject([
    skipped,
    { Status: 'Completed', MeetsRequirement: true },
    skipped,
  ]);
  expect(JSON.stringify(service.sent[0].body)).not.toContain('given before');
});

test('an answer that is corrected offline leaves the hours of completed work as others may correct them', async () => {
  AppModel.set('OnlineState', false);
  await recordStore.remove('CallReport', 12);
  const page = await open({}, { Status: 'Completed' });
  page.model.get('Survey').get('QandA').at(0)?.get('Answer').set('AnswerText', 'own');
  page.edited();
  save(page);
  await isOver();
  const [stored] = ((await recordStore.get('CallReport', 12)) as { Assignments: object[] }).Assignments;
  expect(stored).toMatchObject({ IsBeingSaved: true });
  expect(stored).not.toHaveProperty('IsDirty');
});

test('offline the whole call report is kept, with the keys that its punches got meanwhile', async () => {
  AppModel.set('OnlineState', false);
  const punch = (Type: string, time: string, PK?: number) => ({
    Type,
    Location: { PK, ClientDateTime: `2024-07-04T${time}` },
  });
  const punches = [punch('Start', '09:00:00.5'), punch('Stop', '10:00:00')];
  await recordStore.put(
    'CallReport',
    {
      StoreJobNo: 12,
      SavingAnswers: true,
      SaveAnswersSourceSJAid: 7,
      Assignments: [{ PK: 7, Punches: [punch('Start', '09:00:00', 91), punch('Start', '11:00:00', 92)] }],
    },
    12,
  );
  const page = await open({}, { Punches: punches });
  recordWork(page);
  save(page);
  await isOver();
  const stored = await recordStore.get('CallReport', 12);
  expect(stored).toMatchObject({
    IsDirty: true,
    Survey: { IsQandADirty: true },
    Assignments: [{ IsBeingSaved: true, IgnoreWarnings: false, Punches: [{ Location: { PK: 91 } }, {}] }],
  });
  expect(stored).not.toHaveProperty('SavingAnswers');
  expect((stored as { Assignments: { Punches: object[] }[] }).Assignments[0].Punches[1]).not.toHaveProperty(
    'Location.PK',
  );
  expect(service.sent).toEqual([]);
});

test.each([true, false])(
  'acknowledged findings are cleared with the reasons given, and the schedule stays; online: %s',
  async on => {
    AppModel.set('OnlineState', on);
    await recordStore.remove('CallReport', 12);
    const page = await open({}, { ValidationMessages: [warning] }, { showValidationMessages: true });
    page.sja.set('Justifications', [{ JustificationReasonNo: 3 }]);
    await answer('Quite long', 'OK');
    await isOver();
    expect(service.sent.map(({ method, address }) => [method, address])).toEqual(
      on ? [['PUT', '/svc/callreports/12']] : [],
    );
    const saved = (on ? service.sent[0].body : await recordStore.get('CallReport', 12)) as { Assignments: object[] };
    const Justifications = [{ JustificationReasonNo: 3 }];
    expect(saved.Assignments).toMatchObject([
      { IgnoreWarnings: true, BeginTime: '2024-07-04T09:00:00', Justifications },
    ]);
    expect(JSON.stringify(saved.Assignments)).not.toContain('Quite long');
  },
);

test('work that runs goes on below findings that keep the page open', async () => {
  AppModel.set('OnlineState', false);
  const punch = { TimeNo: 7, Type: 'Start', Cause: 'Start Work Punch' };
  const Punches = [{ ...punch, Location: { ClientDateTime: new Date(Date.now() - 60_000).toISOString() } }];
  const error = { IsWarning: true, IsError: true, Message: 'The Punch failed' };
  const page = await open({}, { Punches, ValidationMessages: [error] }, { showValidationMessages: true });
  await answer('The Punch failed', 'OK');
  await answer('Recover Work Time', 'Yes');
  await vi.waitFor(() => expect(page.startstopView.currentlyWorking()).toBe(true));
});

test('a lost connection can lead to offline work, which ends the visit too', async () => {
  CheckServerErrorForOfflineOption.mockImplementationOnce(async () => {
    AppModel.set('OnlineState', false);
    return true;
  });
  const page = await open();
  recordWork(page);
  service.answers = [refuse(warning), () => fail(0)];
  save(page);
  await answer('Quite long', 'OK');
  await isOver();
  expect(await recordStore.get('CallReport', 12)).toMatchObject({
    Assignments: [{ IsBeingSaved: true, IsDirty: true, IgnoreWarnings: true }],
  });
});
