import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { FailedResponse } from '../../lib/http';
import { recordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import type { AssemblyItem } from '../../models/assembly-item';
import { SignatureModel } from '../../models/signature';
import { isOrderHeldBack } from '../../offline/waiting';
import { pages, popups } from '../../services/screen';
import { callService } from '../../services/web-service';
import { assemblyStep } from '../callreport/assembly';
import {
  answer,
  authenticate,
  back,
  CheckServerErrorForOfflineOption,
  goOn,
  navigate,
  prepare,
  reset,
  service,
} from '../callreport/testing';
import { isWorkOrderReadOnly, takeItems } from '../callreport/work-order';
import { leaveFor } from '../common/testing';
import { AddAssemblyWorkPage } from './addassemblywork';
import { AssemblyWorkPage } from './assemblywork';
import { blank, item, openOrder, unit } from './testing';

vi.mock('../../services/web-service', { spy: true });
beforeAll(prepare);
beforeEach(reset);

function open(items: AssemblyItem[], report?: object, assignment?: object) {
  const page = new AssemblyWorkPage(openOrder(items, report, assignment));
  pages.changePage(page);
  return page;
}

const REFUSED = { IsError: true, IsWarning: false, Message: 'Too many', Piece: 'order' };
const GRILL = item(1, { AssyRequireSNs: true, AssemblyItemDetails: [unit('1', 'A'), blank('2')] });

function enter(page: AssemblyWorkPage, quantity: string) {
  const field = page.el.querySelector('input') as HTMLInputElement;
  field.focus();
  field.value = quantity; // Done and the way back need not take the focus from it
}
const done = (page: AssemblyWorkPage) => page.el.querySelector<HTMLElement>('.actions .main')?.click();
const isLeft = () => vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
const quantities = ({ model }: AssemblyWorkPage) => model.get('AssemblyItems').models.map(each => each.get('Quantity'));

test('without a change Done goes back and sends nothing', () => {
  const page = open([GRILL]);
  page.el.querySelector('input')?.focus();
  done(page);
  expect(back).toHaveBeenCalledOnce();
  expect([service.sent, page.model.assemblyChangedAfterFetch]).toEqual([[], false]);
});

test('Done sends all items with the assignment as it was loaded, and takes over the keys of new ones', async () => {
  const page = open([GRILL, item(-1)]);
  page.sja.get('CardActivation').set('RampCardStatus', 'Active'); // counts at once, without a save
  enter(page, '5');
  service.answers = [() => ({ ResultingAssemblyItems: [{ ...GRILL, Quantity: 5, SubTotal: 21.25 }, item(90)] })];
  done(page);
  done(page);
  await isLeft();
  expect(service.sent).toHaveLength(1);
  expect(service.sent[0]).toMatchObject({ method: 'PUT', address: '/svc/callreports/12' });
  expect(service.sent[0].body).toMatchObject({
    IgnoreWarnings: true,
    InvoiceDate: '2024-07-04T00:00:00',
    Assy_Total: 29.75,
    Assignments: [
      { PK: 7, Assy_Amount: 29.75, IsDirty: true, IsBeingSaved: true, CardActivation: { RampCardStatus: 'Active' } },
    ],
    AssemblyItems: [{ PK: 1, Quantity: 5, SubTotal: 21.25, AssemblyItemDetails: [{ PK: '1' }] }, { PK: -1 }],
  });
  expect(service.sent[0].body).not.toHaveProperty('Assignments.0.BeginTime');
  expect(page.model.get('AssemblyItems').models.map(({ id }) => id)).toEqual([1, 90]);
  expect(page.sja.attributes).toMatchObject({ Assy_Amount: 29.75, BeginTime: '2024-07-04T09:00:00' });
  // Whatever is kept or sent next of this visit comes with the new amount, though its hours are not saved yet.
  expect(page.model.withoutEdits()).toMatchObject({ Assignments: [{ Assy_Amount: 29.75 }] });
  expect(page.onNavigate('callreport/12/7')).toBe(true);
});

test('a number that is being typed is kept when the system may end the application', () => {
  const page = open([GRILL]);
  enter(page, '5');
  document.dispatchEvent(new Event('visibilitychange'));
  expect([quantities(page), page.model.assemblyChangedAfterFetch]).toEqual([[5], true]);
});

function fail(status: number): never {
  throw new FailedResponse(status, 'error');
}
const error = { IsError: true, Message: 'Too many' };

test.each<[string, () => unknown, string | undefined]>([
  ['errors', () => ({ ValidationMessages: [error], ResultingAssemblyItems: [] }), 'Too many'],
  ['a refusal without a word', () => ({ SaveSucceeded: false, ValidationMessages: [] }), 'Server Error'],
  ['a refused right', () => fail(403), undefined],
  ['a lost connection', () => fail(0), undefined],
])('after %s every quantity stays, and Done works again', async (_case, reply, message) => {
  const page = open([GRILL]);
  enter(page, '7');
  service.answers = [reply];
  expect(page.onNavigate('callreport/12/7/assemblywork/add')).toBe(false);
  if (message) await answer(message, 'OK');
  await vi.waitFor(() => expect([service.sent.length, page.isSaving]).toEqual([1, false]));
  expect([quantities(page), back.mock.calls, navigate.mock.calls]).toEqual([[7], [], []]);
  done(page);
  await isLeft();
  expect(navigate).not.toHaveBeenCalled();
});

test('items that cannot be saved are mended, or given up for those that were loaded', async () => {
  const page = open([GRILL]);
  enter(page, '7');
  service.answers = [() => fail(500)];
  const leave = () => page.onNavigate('callreport/12/7');
  expect(leave()).toBe(false);
  await vi.waitFor(() => expect([service.sent.length, page.isSaving]).toEqual([1, false]));
  expect(page.onNavigate('callreport/12/7/assemblywork/serialnumber/1')).toBe(true);
  expect(leave()).toBe(false);
  await answer('Discard Changes?', 'Cancel');
  await vi.waitFor(() => expect(popups.open).toBeUndefined());
  expect([quantities(page), leave()]).toEqual([[7], false]);
  await answer('Discard Changes?', 'Discard Changes');
  await vi.waitFor(() => expect(goOn).toHaveBeenCalledOnce());
  expect([quantities(page), leave(), service.sent.length]).toEqual([[2], true, 1]);
});

test('after a new login the same save goes on', async () => {
  const page = open([GRILL]);
  enter(page, '7');
  service.answers = [() => fail(401)];
  done(page);
  await vi.waitFor(() => expect(authenticate).toHaveBeenCalledOnce());
  authenticate.mock.calls[0][0]();
  await isLeft();
  expect(service.sent.map(({ body }) => body.Assy_Total)).toEqual([29.75, 29.75]);
});

test('reasons that the web service asks for travel with the next attempt', async () => {
  vi.mocked(callService).mockResolvedValue({ Collection: [{ JustificationReasonNo: 3, Description: 'Asked to' }] });
  const page = open([GRILL]);
  enter(page, '7');
  const requirement = { IsJustificationRequirement: true, JustificationType: 'Emp Off Schedule' };
  service.answers = [() => ({ ValidationMessages: [requirement] })];
  done(page);
  await vi.waitFor(() => expect(popups.open?.el.querySelector('option[value="3"]')).toBeTruthy());
  const list = popups.open?.el.querySelector('select') as HTMLSelectElement;
  list.value = '3';
  list.dispatchEvent(new Event('change'));
  await answer('Asked to', 'OK');
  await isLeft();
  expect(service.sent[1].body).toMatchObject({ Assignments: [{ Justifications: [{ JustificationReasonNo: 3 }] }] });
});

test('offline everything is kept on the device, marked for the way online', async () => {
  AppModel.set('OnlineState', false);
  const page = open([GRILL, item(-1)]);
  const Punches = [{ PK: 9, Type: 'Start', Location: { PK: 10 } }]; // noted since the page was opened
  await recordStore.put('CallReport', { StoreJobNo: 12, Assignments: [{ PK: 7, Punches }] }, 12);
  enter(page, '5');
  done(page);
  await isLeft();
  expect(await recordStore.get('CallReport', 12)).toMatchObject({
    Assignments: [{ Punches }],
    AssemblyItemsIsDirty: true,
    AssemblyItemsOriginalSJA: { PK: 7, Assy_Amount: 29.75, IsBeingSaved: true },
    AssemblyItems: [{ Quantity: 5, AssemblyItemDetails: [{ PK: '1' }, { PK: '2' }] }, { PK: -1 }],
  });
  expect(page.model.attributes).toMatchObject({ Assy_Total: 29.75 });
  expect(page.model.assemblyChangedAfterFetch).toBe(false);
});

test('a signed order that was refused can be changed, and is then signed anew', async () => {
  AppModel.set('OnlineState', false);
  await new SignatureModel({ firstPK: 7, AssignmentNos: [7] }).save({ IgnoreWarnings: true });
  const numbered = { ...GRILL, KeyRec: 'K', PurchaseOrderID: 'P' };
  const Signature = new SignatureModel({ firstPK: 7, FirstName: 'Greta' }); // looked at beside the retailer's numbers
  const report = { HasManagerSignature: true, Signature };
  const page = open([numbered], report, { HasSignature: true, ValidationMessages: [REFUSED] });
  await recordStore.put('CallReport', page.model.toJSON(), 12);
  enter(page, '5');
  done(page);
  await isLeft();
  const isSigned = { HasManagerSignature: false, Assignments: [{ HasSignature: false }] };
  expect(await recordStore.get('CallReport', 12)).toMatchObject({ ...isSigned, AssemblyItems: [{ Quantity: 5 }] });
  expect(page.model.toJSON()).toMatchObject(isSigned);
  expect(page.model.has('Signature')).toBe(false);
  expect(await recordStore.get('Signature', 7)).toBeNull();
  expect([page.sja.get('ValidationMessages'), isWorkOrderReadOnly(page.model, page.sja)]).toEqual([undefined, false]);
  page.model.set({ HasManagerSignature: true });
  expect(isWorkOrderReadOnly(page.model, page.sja)).toBe(true);
});

test.each([
  ['refused', {}, { ValidationMessages: [REFUSED] }],
  ['given up', { IsOrderGivenUp: true, HasManagerSignature: true }, {}],
])('Done saves an order that was %s again as it stands', async (_case, report, assignment) => {
  AppModel.set('OnlineState', false);
  const page = open([GRILL], report, assignment);
  await recordStore.put('CallReport', page.model.toJSON(), 12);
  done(page);
  await isLeft();
  const stored = await recordStore.get('CallReport', 12);
  expect([stored?.AssemblyItemsIsDirty, stored?.IsOrderGivenUp]).toEqual([true, undefined]);
  expect(isOrderHeldBack(page.model, page.sja)).toBe(false);
});

test('when the user goes on offline, the page is left once that is kept on the device', async () => {
  const page = open([GRILL]);
  enter(page, '5');
  service.answers = [() => fail(0)];
  CheckServerErrorForOfflineOption.mockImplementationOnce(async () => {
    AppModel.set('OnlineState', false);
    return true;
  });
  done(page);
  await isLeft();
  expect(page.onNavigate('callreport/12/7')).toBe(true);
  expect(await recordStore.get('CallReport', 12)).toMatchObject({ AssemblyItems: [{ Quantity: 5 }] });
});

const SERIALS = 'callreport/12/7/assemblywork/serialnumber/';
test.each([
  [`${SERIALS}-1`, true, undefined],
  [`${SERIALS}1`, false, `#${SERIALS}1`],
  ['callreport/12/7/assemblywork/add', false, '#callreport/12/7/assemblywork/add'],
  ['calendar', false, undefined],
])('with changes on the way to "%s"', async (fragment, mayLeave, target) => {
  const page = open([GRILL, item(-1)]);
  enter(page, '5');
  expect(page.onNavigate(fragment)).toBe(mayLeave);
  if (mayLeave) return expect(service.sent).toEqual([]);
  expect(page.onNavigate(fragment)).toBe(false);
  if (!target) return isLeft();
  await vi.waitFor(() => expect(navigate).toHaveBeenCalledWith(target, { trigger: true }));
  expect(back).not.toHaveBeenCalled();
});

test('a refused page asks before it drops the changes', async () => {
  const page = open([GRILL]);
  enter(page, '5');
  expect(leaveFor('unauthorized')).toBe(false);
  await answer('have not been saved', 'Discard Changes');
  await vi.waitFor(() => expect(goOn).toHaveBeenCalled());
  expect([leaveFor('unauthorized'), service.sent]).toEqual([true, []]);
});

const FAILED = unit('1', 'A', { PhotoFilePath: 'file:///a.jpg', isSNPhotoUploadFailed: true });
test.each<[string, Partial<AssemblyItem>, object, string[], number]>([
  ['open', {}, {}, ['Add', 'Done'], 1],
  ['signed', {}, { HasManagerSignature: true }, ['Back'], 0],
  ['with one of the numbers', { KeyRec: 'K' }, {}, ['Add', 'Done'], 1],
  ['with both numbers', { KeyRec: 'K', PurchaseOrderID: 'P' }, {}, ['Back'], 0],
  ['signed, with a lost photo', { AssemblyItemDetails: [FAILED] }, { HasManagerSignature: true }, ['Done'], 0],
])('a work order that is %s', (_case, more, report, buttons, fields) => {
  const { el } = open([item(1, more)], report);
  expect([...el.querySelectorAll('.actions button')].map(each => each.textContent)).toEqual(buttons);
  expect(el.querySelectorAll('input, .delete')).toHaveLength(2 * fields);
});

test('items that were added but not saved are neither signed for nor lost', () => {
  const order = openOrder([item(1)]);
  pages.changePage(new AddAssemblyWorkPage(order));
  expect(assemblyStep(order)).toBe('signature');
  takeItems(order.model, [item(1), item(-1)]);
  expect(leaveFor('callreport/12/7')).toBe(true);
  expect(assemblyStep(order)).toBe('items');
  expect(leaveFor('inbox')).toBe(false);
});
