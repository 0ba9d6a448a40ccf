import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { actAsPhone } from '../../device/testing';
import { FailedResponse } from '../../lib/http';
import { recordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import type { AssemblyItemDetail } from '../../models/assembly-item-details';
import { SignatureModel } from '../../models/signature';
import { EventDispatcher } from '../../services/event-dispatcher';
import { PhotoUploadFailure } from '../../services/photo-transfer';
import { uploadPhoto } from '../../services/photo-upload';
import { pages, popups } from '../../services/screen';
import { callService } from '../../services/web-service';
import { answer, back, CheckServerErrorForOfflineOption, goOn, prepare, reset, service } from '../callreport/testing';
import { leaveFor } from '../common/testing';
import { SerialNumberPage } from './serialnumber';
import { blank, item, openOrder, unit } from './testing';

vi.mock('../../services/web-service', { spy: true });
vi.mock('../../services/photo-upload', { spy: true });
vi.mock('../../device/plugins', () => ({
  ImageUtils: { downsizeImage: async (photo: string) => `${photo}-small` },
  MLKit: { readText: async () => ({ elements: [], lines: [] }) },
}));

beforeAll(prepare);
beforeEach(() => {
  reset();
  vi.mocked(uploadPhoto).mockReset();
  actAsPhone();
});
afterEach(() => actAsPhone(false));

const REASON = { JustificationReasonNo: 4, JustificationType: 'Blank Assembly Serial Number', Active: true };

function open(units: AssemblyItemDetail[], { report = {}, quantity = units.length } = {}) {
  const { model, sja } = openOrder([item(1, { Quantity: quantity, AssemblyItemDetails: units })], report);
  const assemblyJustificationReasons = [{ ...REASON, Description: 'Plate is missing' }];
  const page = new SerialNumberPage({ model, sja, assemblyItemPK: '1', assemblyJustificationReasons });
  pages.changePage(page);
  return page;
}

const stored = ({ model }: SerialNumberPage) => model.get('AssemblyItems').models[0].get('AssemblyItemDetails');
const numbers = (page: SerialNumberPage) => stored(page).map(({ SerialNumber }) => SerialNumber);
const fields = (page: SerialNumberPage) => [...page.el.querySelectorAll<HTMLInputElement>('.serialnumber .rows input')];
const press = (page: SerialNumberPage, name: string) =>
  page.el.querySelector<HTMLButtonElement>(`main [aria-label^="${name}"]`)?.click();
const pending = (key: string) => unit(key, key, { PhotoNo: null, PhotoFilePath: `file:///${key}` });

test('each unit has a row, which alone is no change; only what was worked on is deleted after a question', async () => {
  const page = open([unit('8', 'A')], { quantity: 3 });
  expect([numbers(page), page.onNavigate('callreport/12/7')]).toEqual([['A', '', ''], true]);
  press(page, 'Delete S/N 3');
  await vi.waitFor(() => expect(numbers(page)).toEqual(['A', '']));
  press(page, 'Delete S/N 1');
  await answer('delete S/N 1?', 'OK');
  await vi.waitFor(() => expect(numbers(page)).toEqual(['']));
  press(page, 'Delete S/N 1');
  await vi.waitFor(() => expect(page.assemblyItem).toMatchObject({ Quantity: 1, AssemblyItemDetails: [{ PK: '-1' }] }));
  page.btnAdd_clicked();
  expect([fields(page).length, page.model.assemblyChangedAfterFetch]).toEqual([2, true]);
});

test('what is being typed is kept when the system may end the application, also in the popup of a photo', async () => {
  const page = open([unit('8', 'A'), unit('9', 'B', { PhotoNo: null, PhotoFilePath: 'file:///9' })]);
  const [field] = fields(page);
  field.focus();
  field.value = 'A1';
  document.dispatchEvent(new Event('visibilitychange'));
  expect(numbers(page)).toEqual(['A1', 'B']);

  press(page, 'Camera, S/N 2');
  await vi.waitFor(() => expect(popups.open).toBeDefined());
  const popupField = popups.open?.el.querySelector('textarea') as HTMLTextAreaElement;
  popupField.value = 'B1';
  popupField.dispatchEvent(new Event('input'));
  document.dispatchEvent(new Event('visibilitychange'));
  expect(numbers(page)).toEqual(['A1', 'B1']);
  expect([page.onNavigate('callreport/12/7'), popups.open, service.sent]).toEqual([false, undefined, []]);
});

test.each([
  [false, ''],
  [true, 'A'],
])(
  'a new photo replaces the number too, unless the former one could not be sent: %s',
  async (isSNPhotoUploadFailed, no) => {
    const page = open([unit('8', 'A', { PhotoFilePath: 'file:///old', PhotoNo: null, isSNPhotoUploadFailed })]);
    EventDispatcher.trigger('photo_captured', 'file:///label', 'camera_8', { targetType: 'KeyRecPO' });
    EventDispatcher.trigger('photo_captured', 'file:///new', 'camera_8', { targetType: 'SerialNumber' });
    expect(stored(page)).toMatchObject([
      { SerialNumber: no, PhotoFilePath: 'file:///new', isSNPhotoUploadFailed: false },
    ]);
    expect(page.openPhoto === undefined).toBe(isSNPhotoUploadFailed);
  },
);

test('a photo in place of a failed one is still to be saved when the closed work order comes back after a restart', () => {
  const failed = unit('8', 'A', { PhotoFilePath: 'file:///old', PhotoNo: null, isSNPhotoUploadFailed: true });
  const { model, sja } = open([failed], { report: { HasManagerSignature: true } });
  EventDispatcher.trigger('photo_captured', 'file:///new', 'camera_8', { targetType: 'SerialNumber' });
  const page = new SerialNumberPage({ model, sja, assemblyItemPK: '1', assemblyJustificationReasons: [] });
  expect([page.disabled, page.isUnsaved()]).toEqual([true, true]);
});

test('photos go out from the last unit on, and one that fails waits for the next Done', async () => {
  const page = open([pending('1'), pending('2'), pending('3')]);
  vi.mocked(uploadPhoto)
    .mockResolvedValueOnce({ photoNo: 103 })
    .mockRejectedValueOnce(new PhotoUploadFailure(200, '', '', { ErrorMessage: 'No <disk>' }))
    .mockResolvedValueOnce({ photoNo: 101 });
  page.btnDone_clicked();
  await answer(
    'The photo for S/N 2 failed to upload properly. Please try saving again, or attach a new photo.: No <disk>',
    'OK',
  );
  expect(
    vi.mocked(uploadPhoto).mock.calls.map(([sent]) => [sent.photo, sent.postbackurl, sent.loadingMessage]),
  ).toEqual([
    ['file:///3-small', '/svc/assemblyphoto/12', 'Photos to upload: 3'],
    ['file:///2-small', '/svc/assemblyphoto/12', 'Photos to upload: 2'],
    ['file:///1-small', '/svc/assemblyphoto/12', 'Photos to upload: 1'],
  ]);
  const left = [{ PhotoNo: 101 }, { PhotoNo: null, PhotoFilePath: 'file:///2' }, { PhotoNo: 103, PhotoFilePath: null }];
  expect(stored(page)).toMatchObject(left);
  await vi.waitFor(() => expect(page.isSaving).toBe(false));
  expect([service.sent, back.mock.calls]).toEqual([[], []]);

  vi.mocked(uploadPhoto).mockResolvedValueOnce({ photoNo: 102 });
  page.btnDone_clicked();
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
  expect(service.sent).toMatchObject([{ method: 'PUT', address: '/svc/callreports/12' }]);
  expect(page.onNavigate('callreport/12/7')).toBe(true);
});

test('without a connection the user may go on offline, and everything waits', async () => {
  const page = open([pending('1'), pending('2')]);
  vi.mocked(uploadPhoto).mockRejectedValue(new PhotoUploadFailure(0, '', ''));
  page.btnDone_clicked();
  await vi.waitFor(() => expect(CheckServerErrorForOfflineOption).toHaveBeenCalledOnce());
  await vi.waitFor(() => expect(page.isSaving).toBe(false));
  expect(uploadPhoto).toHaveBeenCalledOnce();
  expect(stored(page)).toMatchObject([{ PhotoFilePath: 'file:///1' }, { PhotoFilePath: 'file:///2' }]);
});

test('numbers that cannot be saved are tried again once they change, or given up for those that were loaded', async () => {
  const page = open([unit('8', 'A')]);
  const refuse = () => ({ ValidationMessages: [{ IsError: true, Message: 'Unknown' }] });
  for (const SerialNumber of ['B', 'C']) {
    page.serialChanged(page.details[0], SerialNumber);
    service.answers = [refuse];
    expect(page.onNavigate('callreport/12/7')).toBe(false);
    await answer('Unknown', 'OK');
    await vi.waitFor(() => expect(page.isSaving).toBe(false));
  }
  expect(page.onNavigate('callreport/12/7')).toBe(false);
  await answer('Discard Changes?', 'Discard Changes');
  await vi.waitFor(() => expect(goOn).toHaveBeenCalledOnce());
  expect([numbers(page), page.onNavigate('callreport/12/7'), service.sent.length]).toEqual([['A'], true, 2]);
});

test('a refusal starts no save: the user decides whether the numbers are given up', async () => {
  const page = open([pending('1')]);
  page.updateModel();
  for (const button of ['Cancel', 'Discard Changes']) {
    expect(leaveFor('unauthorized')).toBe(false);
    await answer('Your changes to the Call Report have not been saved.', button);
    await vi.waitFor(() => expect(popups.open).toBeUndefined());
  }
  await vi.waitFor(() => expect(goOn).toHaveBeenCalledOnce());
  expect([leaveFor('unauthorized'), vi.mocked(uploadPhoto).mock.calls]).toEqual([true, []]);
});

async function chooseReason(page: SerialNumberPage) {
  page.el.querySelector<HTMLButtonElement>('.reason')?.click();
  const select = await vi.waitFor(() => popups.open?.el.querySelector('select') ?? Promise.reject());
  select.value = '4';
  select.dispatchEvent(new Event('change'));
  await answer('', 'OK');
}

test('on a closed work order photos are shown and reasons are sent alone', async () => {
  const ValidationResults = [
    { IsJustificationRequirement: true, JustificationType: REASON.JustificationType },
  ] as never;
  const units = [unit('8', '', { ValidationResults }), blank('9')];
  const page = open(units, { report: { HasManagerSignature: true } });
  press(page, 'Camera, S/N 2');
  await answer('Photo Data Missing', 'Close');

  vi.mocked(callService).mockImplementation(async method => {
    if (method === 'PUT') throw new FailedResponse(500, 'No disk');
    return { Collection: [{ ...REASON, Description: 'Plate is missing' }] };
  });
  await chooseReason(page);
  await answer('Serial Number (saveJustification)', 'OK');
  expect(page.el.querySelector('.reason')?.textContent).toBe('Blank - Select Reason');

  vi.mocked(callService).mockResolvedValue({ Collection: [{ ...REASON, Description: 'Plate is missing' }] });
  await chooseReason(page);
  await vi.waitFor(() => expect(page.el.querySelector('.reason')?.textContent).toBe('Blank - Plate is missing'));
  const [method, address, options] = vi.mocked(callService).mock.lastCall ?? [];
  expect([method, address, options?.body]).toMatchObject([
    'PUT',
    'assemblyjustification/8',
    { JustificationReasonNo: 4 },
  ]);
  expect(page.model.assemblyChangedAfterFetch).toBe(false);
});

test('offline, a reason on a signed work order is kept on the device at once, and the signature stands', async () => {
  AppModel.set('OnlineState', false);
  AppModel.set('AssemblyJustificationReasons', [{ ...REASON, Description: 'Plate is missing' }]);
  await new SignatureModel({ firstPK: 7, AssignmentNos: [7] }).save({ IgnoreWarnings: true });
  const given = { JustificationType: REASON.JustificationType, JustificationReasonNo: 3 };
  const page = open([unit('8', '', { Justifications: [given] })], { report: { HasManagerSignature: true } });
  await chooseReason(page);
  const kept = {
    AssemblyItemsIsDirty: true,
    HasManagerSignature: true,
    AssemblyItems: [{ AssemblyItemDetails: [{ Justifications: [{ JustificationReasonNo: 4 }] }] }],
  };
  await vi.waitFor(async () => expect(await recordStore.get('CallReport', 12)).toMatchObject(kept));
  await vi.waitFor(() => expect(page.model.assemblyChangedAfterFetch).toBe(false));
  expect(await recordStore.get('Signature', 7)).not.toBeNull();
});
