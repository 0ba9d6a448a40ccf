import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { FailedResponse } from '../../lib/http';
import { recordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import { SignatureModel } from '../../models/signature';
import { TimeCollection } from '../../models/time-collection';
import { pages, popups } from '../../services/screen';
import { leaveFor } from '../common/testing';
import { SignatureView } from './signature';
import {
  answer,
  back,
  CheckServerErrorForOfflineOption,
  control,
  goOn,
  openReport,
  prepare,
  reset,
  service,
} from './testing';

vi.mock('../../services/web-service', { spy: true });
beforeAll(prepare);
beforeEach(reset);

const work = (PK: number) => ({ PK, Type: 'Assignment' }) as const;
const SIGNED = { FirstName: 'Greta', LastName: 'Halvorsen', Signature: 'M10 10 L60 40' };

async function sign(signature: object = SIGNED) {
  const model = await openReport();
  model.set('Signature', new SignatureModel({ StoreNo: '3', StoreJobNo: '12', ...signature }));
  const collection = new TimeCollection([work(7), work(9)]);
  const page = new SignatureView({ model, collection, StoreNo: '3', crid: '12', sjaid: '7' });
  pages.changePage(page);
  return page;
}

const submit = (page: SignatureView) => control(page, 'btnSave')?.click();
const messages = () => [...(popups.open?.el.querySelectorAll('li') ?? [])].map(({ textContent }) => textContent);

test('one signature is sent for all that is chosen, and the call report knows of it unedited', async () => {
  const page = await sign();
  page.list.el.querySelectorAll('input')[1].click();
  submit(page);
  await answer('Submit Signature?', 'OK');
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
  expect(service.sent).toMatchObject([
    {
      method: 'PUT',
      address: '/svc/storemanagersignature/sja/0',
      body: { ...SIGNED, AssignmentNos: [7], Type: 'Survey', IgnoreWarnings: true, StoreNo: '3', StoreJobNo: '12' },
    },
  ]);
  expect(service.sent[0].body.SubmitDateTimeUTC).toMatch(/^[\dT:-]{19}\+00:00$/);
  const { attributes } = page.model.getSJAByID(7) ?? {};
  expect(attributes).toMatchObject({ HasSignature: true, HasEvidence: true });
  expect([attributes?.IsDirty, page.model.changedAfterFetch, page.onNavigate()]).toEqual([undefined, false, true]);
  expect(page.model.has('Signature')).toBe(false);
});

test('all that is missing is told at once; without a manager only the choice of work counts', async () => {
  const page = await sign({ Signature: 'M0 10 L900 10', SendToEmailAddress: 'greta' });
  const [first, second] = page.list.el.querySelectorAll('input');
  for (const box of [first, second]) box.click();
  submit(page);
  await vi.waitFor(() =>
    expect(messages()).toEqual([
      'The signature does not fit within the box. Please Correct and Re-submit.',
      'Please select at least one assignment to sign for.',
      'Please enter a First Name.',
      'Please enter a Last Name.',
      'The Email Address is not valid.',
    ]),
  );
  await answer('Validation Errors', 'OK');
  await vi.waitFor(() => expect(page.isSaving).toBe(false));

  page.signature.set('ManagerNotAvailable', true);
  first.click();
  submit(page);
  await answer('Submit Signature?', 'OK');
  await vi.waitFor(() => expect(back).toHaveBeenCalled());
  const nobody = { FirstName: null, LastName: null, Comments: null, Signature: null, SendToEmailAddress: null };
  expect(service.sent[0].body).toMatchObject({ ...nobody, ManagerNotAvailable: true });
});

test('when the connection is lost, the signature waits on the device, and the stored work counts as signed', async () => {
  for (const PK of [7, 9]) {
    await recordStore.put('CallReport', { StoreJobNo: PK + 5, Assignments: [{ PK }, { PK: PK + 100 }] }, PK + 5);
  }
  service.answers = [
    () => {
      throw new FailedResponse(0, '');
    },
  ];
  CheckServerErrorForOfflineOption.mockImplementationOnce(async () => {
    AppModel.set('OnlineState', false);
    return true;
  });
  submit(await sign());
  await answer('Submit Signature?', 'OK');
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
  expect(await recordStore.get('Signature', 7)).toMatchObject({ ...SIGNED, firstPK: 7, AssignmentNos: [7, 9] });
  const signed = { HasSignature: true, HasEvidence: true };
  expect(await recordStore.getAll('CallReport')).toMatchObject([
    { Assignments: [{ PK: 7, ...signed }, { PK: 107 }] },
    { Assignments: [{ PK: 9, ...signed }, { PK: 109 }] },
  ]);
});

test('a signature that is not sent yet is left only on purpose, also after a restart', async () => {
  const untouched = await sign({});
  expect([untouched.onNavigate(), untouched.model.has('Signature')]).toEqual([true, false]);
  const restored = await sign();
  expect(restored.onNavigate()).toBe(false);
  await answer('Discard Changes?', 'Discard Changes');
  await vi.waitFor(() => expect(goOn).toHaveBeenCalledOnce());
  expect(restored.onNavigate()).toBe(true);
});

test('nobody leaves during a slow submit, and its answer changes no page opened since', async () => {
  const page = await sign();
  let arrive = (_reply: object) => {};
  const reply = new Promise(resolve => {
    arrive = resolve;
  });
  service.answers = [() => reply];
  submit(page);
  await answer('Submit Signature?', 'OK');
  await vi.waitFor(() => expect(service.sent).toHaveLength(1));
  expect([leaveFor('callreport/12/7'), leaveFor('calendar')]).toEqual([false, false]);
  pages.changePage(await sign({}));
  arrive({});
  await vi.waitFor(() => expect(page.isSaving).toBe(false));
  expect(back).not.toHaveBeenCalled();
});
