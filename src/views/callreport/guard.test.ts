import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { removeFolder } from '../../device/files';
import { actAsPhone } from '../../device/testing';
import { clock } from '../../lib/clock';
import { AppModel } from '../../models/app';
import type { CallReportModel } from '../../models/callreport';
import { SignatureModel } from '../../models/signature';
import { application } from '../../services/application';
import { popups } from '../../services/screen';
import { leaveFor } from '../common/testing';
import { answer, back, control, goOn, navigate, open, prepare, reset } from './testing';
import { takeItems } from './work-order';

vi.mock('../../services/web-service', { spy: true });
vi.mock('../../device/files', { spy: true });
beforeAll(prepare);
beforeEach(reset);

test('the pages below open with unsaved work; any other asks first', async () => {
  const page = await open();
  page.model.set('AuditScore', 3);
  for (const below of ['', '/survey', '/cardmanagement/cardentry', '/0/docs', '/signature/3', '/keyrecpo']) {
    expect(leaveFor(`callreport/12/7${below}`)).toBe(true);
  }
  expect(application.VUVeruda.currentCallReport).toBe(page.model);
  expect(leaveFor('callreport/12/70/survey')).toBe(false);
  await answer('Your changes to the Call Report have not been saved.', 'Cancel');
  await vi.waitUntil(() => !popups.open);
  expect([goOn.mock.calls, application.VUVeruda.currentCallReport]).toEqual([[], page.model]);
  expect(leaveFor('inbox')).toBe(false);
  await answer('Discard Changes?', 'Discard Changes');
  await vi.waitFor(() => expect(goOn).toHaveBeenCalledOnce());
  expect([leaveFor('inbox'), application.VUVeruda.currentCallReport]).toEqual([true, undefined]);
});

test.each<[string, (model: CallReportModel) => void]>([
  ['an answer', model => model.get('Survey').childQAChanged()],
  ['an item that was added', model => takeItems(model, [])],
  ['a number on its own page', model => model.set('HasKeyRecPOChanges', true, { silent: true })],
  [
    'a signature that was not submitted',
    model => {
      model.set('Signature', new SignatureModel({ FirstName: 'Greta' }), { silent: true });
      model.get('Signature').changedAfterFetch = true;
    },
  ],
])('%s is guarded wherever the user is', async (_case, edit) => {
  const { model } = await open({ AssemblyItems: [] });
  expect(application.VUVeruda.openWork?.isUnsaved()).toBe(false);
  edit(model);
  expect(application.VUVeruda.openWork?.isUnsaved()).toBe(true);
});

test.each([
  ['online', 1],
  ['offline, where they still wait to be sent', 0],
])('photos of answers go with the visit: %s', async (mode, deleted) => {
  actAsPhone();
  AppModel.set('OnlineState', mode === 'online');
  await open();
  expect(leaveFor('calendar')).toBe(true);
  expect(vi.mocked(removeFolder).mock.calls).toEqual(Array(deleted).fill(['QandAPhoto']));
  actAsPhone(false);
});

test('without changes the way back is free, and periodic punches end', async () => {
  const page = await open();
  const ended = vi.spyOn(clock, 'clear');
  page.sja.periodicPunchDurationInterval = 5;
  control(page, 'btnCancelCallReport')?.click();
  expect(back).toHaveBeenCalledOnce();
  expect(leaveFor('calendar')).toBe(true);
  expect(ended).toHaveBeenCalledWith(5);
  expect(popups.open).toBeUndefined();
});

test('running work is not left by chance, and the calendar follows where it was asked for', async () => {
  const page = await open();
  page.model.backToCalendar = true;
  page.model.currentStartTime = {} as never;
  expect(leaveFor('home')).toBe(false);
  await answer('Your current work period and any other changes', 'Discard Changes');
  await vi.waitFor(() => expect(navigate).toHaveBeenCalledWith('#calendar', { trigger: true, replace: true }));
});
