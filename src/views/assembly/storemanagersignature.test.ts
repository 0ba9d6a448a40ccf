import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { recordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import { SignatureModel } from '../../models/signature';
import { orderToSend } from '../../offline/saved-order';
import { pages } from '../../services/screen';
import { answer, back, control, isOff, prepare, reset, service } from '../callreport/testing';
import { SerialNumberPage } from './serialnumber';
import { getViewData, StoreManagerSignatureDialog } from './storemanagersignature';
import { item, openOrder, unit } from './testing';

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
  const isFree = page.onNavigate('callreport/12/7/assemblywork/serialnumber/1?disabled=1');
  expect([isFree, approvals(page), page.model.has('Signature')]).toEqual([true, [true, false], true]);
  expect([page.onNavigate('callreport/12/7'), approvals(page), page.model.has('Signature')]).toEqual([
    true,
    [undefined, undefined],
    false,
  ]);
});

test('a look at the page is no change of items that others change afterwards', async () => {
  const page = open();
  const { model } = page;
  page.onNavigate('callreport/12/7');
  service.present = () => ({ AssemblyItems: [item(1), item(2, { Quantity: 5 })] });
  model.get('AssemblyItems').get(1)?.set('Quantity', 3);
  expect((await orderToSend(model)).toJSON()).toMatchObject([{ Quantity: 3 }, { Quantity: 5 }]);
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

test.each([
  ['signed as others have left it', {}, true],
  ['left open while others still work on it', { AssyRequireSNs: true }, false],
])('an order that was changed since the call report was opened is %s', async (_case, more, isShown) => {
  const { model } = openOrder([item(1), item(2)]);
  const AssemblyItems = [item(1), item(2, { Quantity: 5, SubTotal: 21.25, ...more }), item(9)];
  service.present = () => ({ AssemblyItems, Assignments: [{ PK: 7, Assy_Amount: 38.25 }] });
  const data = await getViewData({ crid: '12', sjaid: '7' }, model);
  expect([Boolean(data), back.mock.calls.length]).toEqual([isShown, isShown ? 0 : 1]);
  expect(model.toJSON()).toMatchObject({ AssemblyItems, Assy_Total: 38.25, Assignments: [{ Assy_Amount: 38.25 }] });
});

test('a serial number that is corrected after a look at the page is saved', async () => {
  const wrong = item(1, { AssyRequireSNs: true, Quantity: 1, AssemblyItemDetails: [unit('8', 'A')] });
  const { model, sja } = openOrder([wrong]);
  service.present = () => structuredClone({ AssemblyItems: [wrong] });
  await getViewData({ crid: '12', sjaid: '7' }, model);
  const page = new SerialNumberPage({ model, sja, assemblyItemPK: '1', assemblyJustificationReasons: [] });
  page.serialChanged(page.details[0], 'B');
  expect((await orderToSend(model)).toJSON()).toMatchObject([{ AssemblyItemDetails: [{ SerialNumber: 'B' }] }]);
});
