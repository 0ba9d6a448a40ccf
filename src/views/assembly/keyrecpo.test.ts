import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { hasInternetConnection } from '../../device/network';
import { MLKit } from '../../device/plugins';
import { actAsPhone } from '../../device/testing';
import { FailedResponse } from '../../lib/http';
import { AppModel } from '../../models/app';
import { SignatureModel } from '../../models/signature';
import { EventDispatcher } from '../../services/event-dispatcher';
import { uploadPhoto } from '../../services/photo-upload';
import { pages, popups } from '../../services/screen';
import {
  answer,
  back,
  CheckServerErrorForOfflineOption,
  control,
  goOn,
  isOff,
  prepare,
  reset,
  service,
} from '../callreport/testing';
import { getViewData, KeyRecPOView } from './keyrecpo';
import { item, openOrder } from './testing';

vi.mock('../../services/web-service', { spy: true });
vi.mock('../../services/photo-upload', { spy: true });
vi.mock('../../device/network', { spy: true });
vi.mock('../../device/plugins', () => ({
  ImageUtils: { downsizeImage: async (photo: string) => photo },
  MLKit: { readText: vi.fn() },
}));

beforeAll(prepare);
beforeEach(() => {
  reset();
  vi.mocked(uploadPhoto).mockReset();
  actAsPhone();
});
afterEach(() => {
  actAsPhone(false);
  vi.mocked(hasInternetConnection).mockReset();
});

const expense = { IsExpense: true, RetailerDeptNo: 9 };
const kitchen = { RetailerDeptNo: 22, RetailerDeptDescription: 'Art' };

function open(report: object = {}) {
  const { model, sja } = openOrder([item(1, expense), item(2), item(3, kitchen), item(4)], report);
  const page = new KeyRecPOView({ model, sja, signature: new SignatureModel({ FirstName: 'Greta' }) });
  pages.changePage(page);
  return page;
}

const numbers = ({ assemblyItems }: KeyRecPOView) =>
  assemblyItems.models.map(each => [each.get('KeyRec') ?? '', each.get('PurchaseOrderID') ?? '']);

async function capture(key: string, ...lines: string[]) {
  const elements = lines.join(' ').split(' ');
  const rect = { left: 0, top: 0, right: 9, bottom: 9 };
  vi.mocked(MLKit.readText).mockResolvedValueOnce({
    elements: elements.map(text => ({ text, rect })),
    lines: lines.map(text => ({ text })),
  });
  EventDispatcher.trigger('photo_captured', `file:///${key}`, `camera_${key}`, { targetType: 'KeyRecPO' });
  await vi.waitFor(() => expect(MLKit.readText).toHaveBeenCalledWith(`file:///${key}`));
}

function type(page: KeyRecPOView, index: number, text: string) {
  const field = page.el.querySelectorAll<HTMLInputElement>('.keyrecpo input')[index];
  field.value = text;
  field.dispatchEvent(new Event('input'));
}

test('nobody leaves while a label is read: its numbers come first', async () => {
  const page = open();
  let read = (_text: Awaited<ReturnType<typeof MLKit.readText>>) => {};
  vi.mocked(MLKit.readText).mockReturnValueOnce(
    new Promise(resolve => {
      read = resolve;
    }),
  );
  EventDispatcher.trigger('photo_captured', 'file:///21', 'camera_21', { targetType: 'KeyRecPO' });
  await vi.waitFor(() => expect(MLKit.readText).toHaveBeenCalled());
  expect(page.onNavigate('callreport/12/7')).toBe(false);
  read({ elements: [], lines: [{ text: 'PO: 4711' }, { text: 'KEYRE0 88' }] });
  await vi.waitFor(() => expect(numbers(page)[1]).toEqual(['88', '4711']));
  expect(page.onNavigate('callreport/12/7')).toBe(false);
  await answer('Discard Changes?', 'Cancel');
});

test('a label fills its whole group; a number that is not found empties the field and is asked for', async () => {
  const page = open();
  expect(page.groups.map(({ label }) => label)).toEqual(['Art', 'Garden', 'Expense Assembly']);
  expect(isOff(control(page, 'btnDone'))).toBe(true);
  await capture('21', 'PO: 4711', 'KEYRE0 88');
  const garden = ['88', '4711'];
  await vi.waitFor(() => expect(numbers(page)).toEqual([['', ''], garden, ['', ''], garden]));
  expect([popups.open, isOff(control(page, 'btnDone'))]).toEqual([undefined, false]);

  type(page, 0, 'typed');
  await capture('22', 'P0 5');
  await answer('PO & Key Rec Label Photo', 'Close');
  expect(numbers(page)[2]).toEqual(['', '5']);
});

test('each group sends one photo, and the numbers are left to the call report', async () => {
  const page = open();
  await capture('21', 'PO 1', 'KEYREC 2');
  await capture('expense', 'PO 3', 'KEYREC 4');
  await vi.waitFor(() => expect(numbers(page)[0]).toEqual(['4', '3']));
  type(page, 0, '5');
  type(page, 1, '6');
  vi.mocked(uploadPhoto).mockImplementation(async ({ photoAnswerIdentifier: key }) => ({
    photoNo: key === '21' ? 8 : 9,
  }));
  control(page, 'btnDone')?.click();
  control(page, 'btnDone')?.click();
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
  expect(vi.mocked(uploadPhoto).mock.calls.map(([{ photo }]) => photo)).toEqual(['file:///21', 'file:///expense']);
  const photos = page.assemblyItems.models.map(each => [each.get('KeyRecPhotoNo'), each.get('KeyRecPhotoFilePath')]);
  expect(photos).toEqual([
    [9, null],
    [8, null],
    [undefined, undefined],
    [8, null],
  ]);
  expect([page.model.changedAfterFetch, service.sent]).toEqual([true, []]);
  expect([page.onNavigate('callreport/12/7'), page.model.has('OriginalAssemblyItems')]).toEqual([true, false]);
});

test('offline work that begins with a lost photo knows none of the numbers that are not saved yet', async () => {
  const page = open();
  await capture('21', 'PO 1', 'KEYREC 2');
  await vi.waitFor(() => expect(numbers(page)[1]).toEqual(['2', '1']));
  for (const field of [0, 1, 4, 5]) type(page, field, `5${field}`);
  vi.mocked(uploadPhoto).mockRejectedValue(new FailedResponse(0, 'error'));
  vi.mocked(hasInternetConnection).mockReturnValue(false);
  await vi.waitFor(() => expect(isOff(control(page, 'btnDone'))).toBe(false));
  control(page, 'btnDone')?.click();
  await vi.waitFor(() => expect(CheckServerErrorForOfflineOption).toHaveBeenCalledOnce());
  const [{ model }] = CheckServerErrorForOfflineOption.mock.calls[0] as unknown as [Pick<KeyRecPOView, 'model'>];
  expect(JSON.stringify(model.withoutEdits())).not.toContain('"KeyRec"');
});

test('numbers that are missing are told, and given up only on purpose, also after a restart', async () => {
  const first = open();
  type(first, 0, 'K');
  await vi.waitFor(() => expect(isOff(control(first, 'btnDone'))).toBe(false));
  control(first, 'btnDone')?.click();
  await answer("PO for 'Art' cannot be blank.", 'OK');
  await vi.waitFor(() => expect(first.isSaving).toBe(false));

  const page = open(first.model.toJSON());
  expect([numbers(page)[2], page.onNavigate('callreport/12/7')]).toEqual([['K', ''], false]);
  await answer('Discard Changes?', 'Discard Changes');
  await vi.waitFor(() => expect(goOn).toHaveBeenCalledOnce());
  expect([numbers(page)[2], page.onNavigate('callreport/12/7')]).toEqual([['', ''], true]);
});

test("the signature is this assignment's, or none when it is not on the device", async () => {
  const { model } = openOrder([]);
  model.set('Signature', new SignatureModel({ firstPK: 9, FirstName: 'Other' }));
  AppModel.set('OnlineState', false);
  const data = await getViewData({ crid: '12', sjaid: '7' }, model);
  expect(data?.signature.get('FirstName')).toBe('');
  model.set('Signature', new SignatureModel({ firstPK: 7, FirstName: 'Greta' }));
  expect((await getViewData({ crid: '12', sjaid: '7' }, model))?.signature.get('FirstName')).toBe('Greta');
});
