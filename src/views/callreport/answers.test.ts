import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { recordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import { leaveFor } from '../common/testing';
import { answer, control, isOff, navigate, open, prepare, reset, service } from './testing';

vi.mock('../../services/web-service', { spy: true });
beforeAll(prepare);
beforeEach(reset);

test('unsaved answers can be saved on the way to the signature, at the second attempt too', async () => {
  const refusal = { SaveSucceeded: false, ValidationMessages: [{ IsError: true, Message: 'Too short' }] };
  service.answers = [() => refusal];
  const page = await open();
  page.model.get('Survey').childQAChanged();
  navigate.mockImplementationOnce(() => expect(page.isSaving).toBe(false)); // else the router would refuse
  control(page, 'btnSignature')?.click();
  await answer('You Have Unsaved Answers', 'OK');
  await answer('Too short', 'OK');
  await vi.waitFor(() => expect(page.isSaving).toBe(false));
  control(page, 'btnSaveQandA')?.click();
  await answer('Save QA Draft only saves question answers.', 'OK');
  await vi.waitFor(() => expect(navigate).toHaveBeenCalledWith('#callreport/12/7/signature/3', { trigger: true }));
  const save = { address: '/svc/surveys/12', body: { IgnoreWarnings: false } };
  expect(service.sent).toMatchObject([save, save]);
});

test('offline the answers alone are kept, and nothing is left to save', async () => {
  AppModel.set('OnlineState', false);
  await recordStore.put('CallReport', { StoreJobNo: 12, AuditScore: 1, Assignments: [{ PK: 7 }] }, 12);
  const page = await open();
  page.model.get('Survey').childQAChanged();
  page.update();
  control(page, 'btnSaveQandA')?.click();
  await answer('Unsaved Data Warning', 'OK');
  await vi.waitFor(() => expect(page.isSaving).toBe(false));
  expect(leaveFor('calendar')).toBe(true);
  page.model.set('AuditScore', 3);
  expect(isOff(control(page, 'btnSaveQandA'))).toBe(true);
  expect(isOff(control(page, 'btnSave'))).toBe(false);
  expect(await recordStore.get('CallReport', 12)).toMatchObject({
    AuditScore: 1,
    SavingAnswers: true,
    SaveAnswersSourceSJAid: 7,
  });
});
