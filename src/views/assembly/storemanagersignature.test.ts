import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { recordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import { SignatureModel } from '../../models/signature';
import { pages } from '../../services/screen';
import { answer, back, control, isOff, prepare, reset, service } from '../callreport/testing';
import { StoreManagerSignatureDialog } from './storemanagersignature';
import { item, openOrder } from './testing';

vi.mock('../../services/web-service', { spy: true });
beforeAll(prepare);
beforeEach(reset);

const SIGNED = { FirstName: 'Greta', LastName: 'Halvorsen', Signature: 'M10 10 L60 40' };

function open(signature: object = {}) {
  const toApprove = { ApprovedForSignature: false };
  const { model: callReport, sja } = openOrder([item(1, toApprove), item(2, toApprove)]);
  callReport.set('Signature', new SignatureModel({ StoreJobNo: 12, firstPK: 7, ...signature }));
  const page = new StoreManagerSignatureDialog({ callReport, sja });
  pages.changePage(page);
  return page;
}

const approve = (page: StoreManagerSignatureDialog, index: number) =>
  page.el.querySelectorAll<HTMLButtonElement>('.approve')[index].click();
const approvals = ({ model }: StoreManagerSignatureDialog) =>
  model.get('AssemblyItems').models.map(each => each.get('ApprovedForSignature'));

test('nobody signs before every item is confirmed, and nothing of it stays behind', () => {
  const page = open();
  const states = [0, 1, 1].map(index => {
    approve(page, index);
    return isOff(control(page, 'btnSave')) || page.el.querySelector('.signature-controls')?.matches(':disabled');
  });
  expect([states, page.model.assemblyChangedAfterFetch]).toEqual([[true, false, true], false]);
  for (const look of ['assemblywork/serialnumber/1?disabled=1', 'storemanagersignature']) {
    const isFree = page.onNavigate(`callreport/12/7/${look}`);
    expect([isFree, approvals(page), page.model.has('Signature')]).toEqual([true, [true, false], true]);
  }
  expect([page.onNavigate('callreport/12/7'), approvals(page), page.model.has('Signature')]).toEqual([
    true,
    [undefined, undefined],
    false,
  ]);
  page.render(); // what comes next could not be had
  expect([approvals(page), page.model.has('Signature')]).toEqual([[true, false], true]);
});

test.each([true, false])('the signature closes the work order, online: %s', async OnlineState => {
  AppModel.set({ OnlineState });
  await recordStore.put('CallReport', { StoreJobNo: 12, Assignments: [{ PK: 7 }] }, 12);
  const page = open(SIGNED);
  approve(page, 0);
  approve(page, 1);
  control(page, 'btnSave')?.click();
  await answer('Submit Signature?', 'OK');
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
  expect([page.model.get('HasManagerSignature'), page.onNavigate('callreport/12/7')]).toEqual([true, true]);

  const sent = { ...SIGNED, AssignmentNos: [7], StoreJobNo: 12, StoreNo: 0, Type: 'Assembly', IgnoreWarnings: true };
  if (OnlineState) {
    expect(service.sent).toMatchObject([{ method: 'PUT', address: '/svc/storemanagersignature/sja/7', body: sent }]);
    return;
  }
  expect(await recordStore.get('Signature', 7)).toMatchObject(sent);
  expect(await recordStore.get('CallReport', 12)).toMatchObject({
    HasManagerSignature: true,
    Assignments: [{ PK: 7, HasSignature: true, HasEvidence: true }],
  });
});
