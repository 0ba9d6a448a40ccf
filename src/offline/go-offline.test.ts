import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { download } from '../device/file-transfer';
import { dir, exists, joinAddress, readBytes } from '../device/files';
import { actAsPhone } from '../device/testing';
import { FailedResponse } from '../lib/http';
import { recordStore } from '../lib/record-store';
import { AppModel } from '../models/app';
import { application } from '../services/application';
import { MessageBox } from '../services/message-box';
import { clearOfflineData } from './clear-offline-data';
import { goBackOffline, prepare, prepareOfflineWork, sent, toggle } from './testing';

vi.mock('../services/web-service');
vi.mock('../services/photo-upload');
vi.mock('../device/file-transfer');

const rows = (...Collection: object[]) => ({ Collection });
const failWith = (status: number) => () => {
  throw new FailedResponse(status, 'error');
};

const visit = {
  StoreJobNo: 12,
  IncrementalJobNoList: [5, 6],
  Assignments: [{ PK: 7 }],
  Survey: { QandA: [{ SurveyQuestionNo: 1, Question: { QuestionType: 10 }, Answer: { AnswerPhotoNo: 0 } }] },
};
const jobInfo = (CompanyCompPlanNo: number | null) => ({ SystemActivityID: 'Assembly', CompanyCompPlanNo });
const assembly = {
  StoreJobNo: 13,
  JobInfo: jobInfo(3),
  HasManagerSignature: true,
  Assignments: [
    { PK: 9, JobInfo: jobInfo(3) },
    { PK: -1, JobInfo: jobInfo(4) },
    { PK: 10, JobInfo: jobInfo(null) },
  ],
};
const manual = { PK: 21, Title: '<b>Plan</b>', FileNameExt: 'a.b/plan.pdf', URL: null, IsJobInstructions: true };

/** Questions behind 7|5 alone; a file that both call reports have, one that cannot be had, and a link. */
const documents = [manual, { PK: 22, FileNameExt: 'lost.pdf' }, { PK: 23, URL: 'https://films/1', Title: 'Film' }];
const pictures = [1, 2, 3, 4, 5, 6].map(Key => ({ Key, Value: [255, 216, Key] }));
const ANSWERS: [path: string, answer: object][] = [
  ['callreports/offline/', rows(visit, assembly)],
  ['callreports/12/offline', visit],
  ['callreports/13/offline', assembly],
  ['/documents', rows(...documents)],
  ['/7/5/offline', { QandA: [{ SurveyQuestionNo: 2 }] }],
  ['/7/6/offline', { QandA: [] }],
  ['storemanagersignature/', { AssignmentNos: [9, 10], FirstName: 'Ann' }],
  ['statusreasons/', rows({ PK: 1 })],
  ['sku/', rows({ ProductNo: 1 })],
  ['productthumbnails/', { ProductPhotoThumbnails: pictures }],
  ['justificationreasons/', rows({ Description: 'Label torn' })],
];

beforeAll(async () => {
  actAsPhone();
  await prepareOfflineWork();
  Object.assign(application, { AppModel });
});

beforeEach(async () => {
  vi.clearAllMocks();
  await goBackOffline();
  await recordStore.clear(['IncrementalSurvey']);
  AppModel.set({ OnlineState: true, DownloadFiles: true, SKU: null });
  vi.mocked(download).mockImplementation(async ({ address, target }) => {
    if (address.includes('22')) throw new Error('gone');
    return target;
  });
  vi.spyOn(MessageBox, 'tell').mockResolvedValue({ button: 'OK', isChecked: false });
  for (const [path, answer] of ANSWERS) prepare(path, () => answer);
});

test('everything that the visits need comes along, each thing once', async () => {
  await recordStore.put('IncrementalSurvey', { SJANoAndJobNo: '7|6', QandA: [{}] }, '7|6');
  const { events, end } = await toggle();
  expect(end).toEqual(['synccomplete', true]);
  expect(sent).toEqual([
    'GET callreports/offline/',
    'GET statusreasons/',
    ...['12/offline', '12/documents', '13/offline', '13/documents'].map(path => `GET callreports/${path}`),
    'GET incrementalcallreportsurveys/7/5/offline',
    'GET incrementalcallreportsurveys/7/6/offline',
    'GET storemanagersignature/sja/9/offline',
    'GET storemanagersignature/sja/10/offline',
    ...Array(3).fill('GET sku/'),
    'GET productthumbnails/',
    ...Array(2).fill('GET justificationreasons/'),
  ]);
  expect(await recordStore.getAll('CallReport')).toEqual([visit, assembly]);
  expect(await recordStore.getAll('IncrementalSurvey')).toMatchObject([{ SJANoAndJobNo: '7|5' }]);
  expect(await recordStore.getAll('Signature')).toMatchObject([
    { firstPK: 9, IgnoreWarnings: false },
    { firstPK: 10, FirstName: 'Ann' },
  ]);
  expect(AppModel.attributes).toMatchObject({ SKU: [{}], 'SKU-3': [{}], 'SKU-4': [{}] });
  expect(AppModel.get('AssemblyJustificationReasons')).toHaveLength(2);
  expect(events).toContainEqual(['statuschange', 'Downloading Document (&lt;b&gt;Plan&lt;/b&gt;, ID: 21)...']);
});

test('a document is fetched once for all visits; one that is gone is left out, and a link needs no file', async () => {
  await toggle();
  const fetched = vi.mocked(download).mock.calls.map(([{ address }]) => address);
  expect(fetched.filter(address => address.endsWith('jobinstructiondocbytes/21'))).toHaveLength(1);
  const URIPath = joinAddress(await dir('documents'), '21.pdf');
  const kept = await recordStore.getAll('Document');
  expect(kept.map(({ _id, cached }) => [_id, cached])).toEqual([
    ['12-21', true],
    ['12-23', undefined],
    ['13-21', true],
    ['13-23', undefined],
  ]);
  expect(kept[2]).toMatchObject({ crid: 13, URIPath });
});

test('without files the documents are listed all the same', async () => {
  AppModel.set('DownloadFiles', false);
  await toggle();
  expect(download).not.toHaveBeenCalled();
  expect(await recordStore.getAll('Document')).toHaveLength(6);
});

test('product pictures lie on the device until all is back online', async () => {
  await toggle();
  const folder = joinAddress(await dir('data'), 'ProductThumbnails');
  expect([...(await readBytes(joinAddress(folder, '6.jpg')))]).toEqual([255, 216, 6]);
  await clearOfflineData();
  expect(await exists(folder)).toBe(false);
  expect([AppModel.get('SKU'), AppModel.get('SKU-4'), AppModel.get('AssemblyJustificationReasons')]).toEqual(
    Array(3).fill(''),
  );
});

test.each([
  'callreports/offline/',
  'statusreasons/',
  '12/offline',
  '13/documents',
  '7/5/',
  'sja/9',
  'sku/',
  'reasons/',
])('a failure of %s is told once and ends the switch, and a lost session asks for a login', async path => {
  prepare(path, failWith(500));
  expect((await toggle()).end).toEqual(['syncerror']);
  expect(MessageBox.tell).toHaveBeenCalledOnce();
  prepare(path, failWith(401));
  expect((await toggle()).end).toEqual(['requiresauth']);
  expect(MessageBox.tell).toHaveBeenCalledOnce();
});
