import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { chooseFile } from '../../device/chosen-files';
import { actAsPhone } from '../../device/testing';
import { FailedResponse } from '../../lib/http';
import { recordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import type { SJAModel } from '../../models/assignment';
import { CallReportModel } from '../../models/callreport';
import { EvidenceCollection } from '../../models/evidence';
import { application } from '../../services/application';
import { EventDispatcher } from '../../services/event-dispatcher';
import { PhotoUploadFailure } from '../../services/photo-transfer';
import { uploadPhoto } from '../../services/photo-upload';
import { pages, popups } from '../../services/screen';
import { callService } from '../../services/web-service';
import { EvidenceListPage, getViewData } from './evidence-list';
import { keepOriginal } from './open-assignment';
import { answer, CheckServerErrorForOfflineOption, control, openReport, prepare, reset, service } from './testing';

vi.mock('../../device/chosen-files', { spy: true });
vi.mock('../../services/photo-upload', { spy: true });
vi.mock('../../services/web-service', { spy: true });
beforeAll(prepare);
beforeEach(async () => {
  reset();
  actAsPhone(false);
  await recordStore.clear(['Evidence']);
});

const SIGNATURE = {
  EvidencePK: 5,
  FileName: 'Signature.pdf',
  PageNumber: 1,
  HasSignature: true,
  StoreSigned: true,
  DateSigned: '2024-07-04T09:00:00',
  EnteredBy: null,
};

async function open(evidence?: object[]) {
  const model = await openReport({}, { HasSignature: true });
  const collection = evidence ? new EvidenceCollection(evidence) : await getViewData({ crid: '12', sjaid: '7' });
  const page = new EvidenceListPage({
    model,
    collection: collection as EvidenceCollection,
    StoreJobNo: '12',
    SJAID: '7',
  });
  pages.changePage(page);
  return page;
}

const rows = ({ el }: EvidenceListPage) =>
  [...el.querySelectorAll('li')].map(row => row.textContent?.replace(/\s+/g, ' ').trim());
const assignment = () => application.VUVeruda.currentCallReport?.getSJAByID(7)?.attributes;
const listed = (...Collection: object[]) => service.answers.push(() => ({ Collection }));

/** Opens the popup and picks a file; on a phone, the photo arrives as after a restart. */
async function choose(page: EvidenceListPage, photo?: string) {
  if (photo) EventDispatcher.trigger('photo_captured', photo, 'btnCamera', { fromRestore: true });
  else {
    vi.mocked(chooseFile).mockResolvedValueOnce(new File(['x'], 'shelf.png'));
    control(page, 'btnAddNewEvidence')?.click();
    await answer('Add Evidence', 'Browse');
  }
  await vi.waitFor(() => expect(popups.open?.el.querySelector('textarea')?.value).toContain('shelf'));
}

test('the list tells what is known of each piece, and without the signature the work can be signed again', async () => {
  const page = await open([SIGNATURE]);
  expect(rows(page)).toEqual(['Signature.pdf (Page #1)Stamped: NoSigned: YesDate Signed: 07/04/2024']);
  listed();
  page.el.querySelector<HTMLElement>('[aria-label=Delete]')?.click();
  await answer('Are you sure you want to delete this Evidence?', 'OK');
  await vi.waitFor(() => expect(rows(page)).toEqual([]));
  expect(vi.mocked(callService).mock.lastCall).toMatchObject([
    'POST',
    'evidence/',
    { body: { mobileevidence: { ...SIGNATURE, DeleteMe: true }, sStoreJobNo: '12' } },
  ]);
  expect(page.el.textContent).not.toContain('No Evidence has been collected');
  expect([page.onNavigate(), assignment()?.HasSignature, assignment()?.IsDirty]).toEqual([true, false, undefined]);
});

test.each([
  ['refused', new PhotoUploadFailure(200, '', '', { ErrorMessage: 'Too <large>' }), 'Upload failed.: Too <large>'],
  ['not answered', new FailedResponse(0, 'timeout'), 'Upload failed.: Timeout'],
])('a file that is %s stays chosen for another attempt', async (_case, failure, text) => {
  vi.mocked(uploadPhoto).mockRejectedValueOnce(failure).mockResolvedValueOnce({ photoNo: 0 });
  const page = await open([]);
  expect(page.el.textContent).toContain('No Evidence has been collected');
  await choose(page);
  await answer('Add Evidence', 'OK');
  await answer(text, 'OK');
  if (failure.status !== 200) listed();
  listed({ EvidencePK: 6, FileName: 'shelf.png', PageNumber: 1 });
  await answer('Add Evidence', 'OK');
  await vi.waitFor(() => expect(rows(page)).toEqual([expect.stringContaining('shelf.png (Page #1)')]));
  expect(page.model.get('EvidenceItems')).toBe(page.collection);
});

test('a file whose answer was lost is not sent again when it has arrived', async () => {
  const older = { EvidencePK: 4, FileName: 'shelf.png', PageNumber: 1 };
  vi.mocked(uploadPhoto).mockReset().mockRejectedValueOnce(new FailedResponse(0, 'timeout'));
  const page = await open([older]);
  await choose(page);
  await answer('Add Evidence', 'OK');
  await answer('Upload failed', 'OK');
  service.answers.push(() => Promise.reject(new FailedResponse(0, 'timeout')));
  await answer('Add Evidence', 'OK');
  await answer('Upload failed', 'OK');
  listed(older, { ...older, EvidencePK: 6 });
  listed(older, { ...older, EvidencePK: 6 });
  await answer('Add Evidence', 'OK');
  await vi.waitFor(() => expect(rows(page)).toHaveLength(2));
  expect(uploadPhoto).toHaveBeenCalledOnce();
});

test('a photo that a restart has brought back waits on the device when the connection is lost', async () => {
  actAsPhone();
  vi.mocked(uploadPhoto).mockRejectedValueOnce(new PhotoUploadFailure(0, ''));
  CheckServerErrorForOfflineOption.mockImplementationOnce(async () => {
    AppModel.set('OnlineState', false);
    return true;
  });
  const page = await open([SIGNATURE]);
  await choose(page, 'file:///DATA/Evidence/shelf.jpg');
  await answer('Add Evidence', 'OK');
  await vi.waitFor(() => expect(rows(page)).toEqual(['Pending Uploadshelf.jpgStamped: NoSigned: No']));
  expect(await recordStore.getAll('Evidence')).toMatchObject([
    {
      FileName: 'file:///DATA/Evidence/shelf.jpg',
      StoreJobNo: '12',
      StoreJobAssignmentNo: '7',
      postbackurl: '/svc/evidence/12/7',
      IsDirty: true,
    },
  ]);
  expect([page.onNavigate(), assignment()?.HasSignature]).toEqual([true, true]);

  const other = await open();
  other.el.querySelector<HTMLElement>('[aria-label=Delete]')?.click();
  await answer('Are you sure', 'OK');
  await vi.waitFor(async () => expect(await recordStore.getAll('Evidence')).toEqual([]));
});

test('a photo that waits on the device counts as evidence of its visit, until it is deleted', async () => {
  actAsPhone();
  AppModel.set('OnlineState', false);
  const model = await openReport();
  keepOriginal(model, model.getSJAByID(7) as SJAModel);
  await recordStore.put('CallReport', model, 12);
  const data = { model, StoreJobNo: '12', SJAID: '7' };
  const page = new EvidenceListPage({ ...data, collection: new EvidenceCollection([], { online: false }) });
  pages.changePage(page);
  const isGiven = async () => {
    const stored = new CallReportModel((await recordStore.get('CallReport', 12)) as object);
    return [model.getSJAByID(7), model.get('OriginalSJA'), stored.getSJAByID(7)].map(each => each?.get('HasEvidence'));
  };
  await choose(page, 'file:///DATA/Evidence/shelf.jpg');
  await answer('Add Evidence', 'OK');
  await vi.waitFor(async () => expect(await isGiven()).toEqual([true, true, true]));
  page.el.querySelector<HTMLElement>('[aria-label=Delete]')?.click();
  await answer('Are you sure', 'OK');
  await vi.waitFor(async () => expect(await isGiven()).toEqual([false, false, false]));
});
