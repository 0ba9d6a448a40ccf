import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { remove } from '../../device/files';
import { actAsPhone } from '../../device/testing';
import { FailedResponse } from '../../lib/http';
import { recordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import { application } from '../../services/application';
import { PhotoUploadFailure } from '../../services/photo-transfer';
import { uploadPhoto } from '../../services/photo-upload';
import { popups } from '../../services/screen';
import { callService } from '../../services/web-service';
import { answer, back, goOn, navigate, prepare, reset } from '../callreport/testing';
import { leaveFor } from '../common/testing';
import { open, receiptOf } from './testing';

vi.mock('../../device/files', { spy: true });
vi.mock('../../services/web-service', { spy: true });
vi.mock('../../services/photo-upload', { spy: true });
vi.mock('../../device/plugins', () => ({
  ImageUtils: { downsizeImage: async (photo: string) => `${photo}-small` },
  OpenCVPlugin: {},
}));

const CALL_REPORT = 'callreport/12/7';
const taken = (ReceiptPhotoFilePath: string) => ({ ReceiptPhotoFilePath, HasPhoto: true });

beforeAll(prepare);
beforeEach(() => {
  reset();
  vi.mocked(callService).mockRejectedValue(new FailedResponse(403, ''));
  actAsPhone();
});
afterEach(() => actAsPhone(false));

test('photos of the device go out from the latest purchase on, and only those that failed go again', async () => {
  const page = open({}, [taken('a'), taken('b'), taken('c')]);
  vi.mocked(uploadPhoto)
    .mockResolvedValueOnce({ photoNo: 103 })
    .mockRejectedValueOnce(new PhotoUploadFailure(200, '', '', { ErrorMessage: 'No <disk>' }))
    .mockResolvedValueOnce({ photoNo: 101 });
  expect(page.onNavigate(CALL_REPORT)).toBe(false);
  expect(page.onNavigate('calendar')).toBe(false);
  await answer('The photo for TransactionID T-2 failed to upload properly.', 'OK');
  expect(vi.mocked(uploadPhoto).mock.calls.map(([sent]) => [sent.photo, sent.loadingMessage])).toEqual([
    ['c-small', 'Photos to upload: 3'],
    ['b-small', 'Photos to upload: 2'],
    ['a-small', 'Photos to upload: 1'],
  ]);
  expect([1, 2, 3].map(key => receiptOf(page, key))).toEqual([
    [101, 101, null],
    [null, null, 'b'],
    [103, 103, null],
  ]);
  expect(vi.mocked(remove).mock.calls.flat()).toEqual(['c', 'c-small', 'b-small', 'a', 'a-small']);
  await vi.waitFor(() => expect(page.isSaving).toBe(false));
  expect(back).not.toHaveBeenCalled();

  vi.mocked(uploadPhoto).mockReset().mockResolvedValueOnce({ photoNo: 102 });
  expect(page.onNavigate(`${CALL_REPORT}/cardmanagement/cardentry`)).toBe(false);
  await vi.waitFor(() =>
    expect(navigate).toHaveBeenCalledWith(`#${CALL_REPORT}/cardmanagement/cardentry`, { trigger: true }),
  );
  expect(uploadPhoto).toHaveBeenCalledOnce();
  expect(page.onNavigate(CALL_REPORT)).toBe(true);
});

test('a file chosen in a browser stays with its purchase until it is stored', async () => {
  actAsPhone(false);
  const page = open();
  const form = new FormData();
  form.set('image_1', new File(['x'], 'x.jpg'));
  Object.assign(page.cardTransactions.get(1) ?? {}, { FormData: form });
  vi.mocked(uploadPhoto).mockRejectedValueOnce(new FailedResponse(500, 'No disk'));
  page.onNavigate(CALL_REPORT);
  await answer('500 - No disk', 'OK');
  await vi.waitFor(() => expect(page.isSaving).toBe(false));

  vi.mocked(uploadPhoto).mockResolvedValueOnce({ photoNo: 101 });
  page.onNavigate(CALL_REPORT);
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
  expect(receiptOf(page, 1)).toEqual([101, 101, undefined]);
  expect(page.cardTransactions.get(1)?.FormData).toBeUndefined();
});

test('offline the receipts are stored, and no other edit of the assignment', async () => {
  AppModel.set({ OnlineState: false });
  await recordStore.remove('CallReport', 12);
  const page = open({}, [taken('a')]);
  page.sja.set('EndTime', '2024-07-04T10:00:00');
  page.cardTransactions.get(3)?.set({ ReceiptPhotoNo: null });
  page.onNavigate(CALL_REPORT);
  await vi.waitFor(() => expect(back).toHaveBeenCalledOnce());
  const stored = (await recordStore.get('CallReport', 12)) as { Assignments: object[] };
  expect(stored).toMatchObject({
    Assignments: [
      {
        PK: 7,
        IsBeingSaved: true,
        CardTransactions: [
          { ReceiptPhotoFilePath: 'a' },
          { PK: 2 },
          { ReceiptPhotoNo: null, OriginalReceiptPhotoNo: 30 },
        ],
      },
    ],
  });
  expect(stored.Assignments[0]).not.toHaveProperty('EndTime');
  expect(uploadPhoto).not.toHaveBeenCalled();
});

test('a refusal starts no save: the user decides whether the receipts are given up', async () => {
  open({}, [taken('a')]);
  for (const button of ['Cancel', 'Discard Changes']) {
    expect(leaveFor('unauthorized')).toBe(false);
    await answer('Your changes to the Call Report have not been saved.', button);
    await vi.waitFor(() => expect(popups.open).toBeUndefined());
  }
  await vi.waitFor(() => expect(goOn).toHaveBeenCalledOnce());
  expect(application.VUVeruda.currentCallReport).toBeUndefined();
  expect(uploadPhoto).not.toHaveBeenCalled();
});
