import { beforeAll, beforeEach, expect, test } from 'vitest';
import { connection } from '../lib/connection';
import { openRecordStore, recordStore } from '../lib/record-store';
import { AppModel } from '../models/app';
import { SJAModel } from '../models/assignment';
import { loadLocalizedStrings } from '../nls/localized-strings';
import { discardUpdates } from './discard-updates';
import { photoQuestion } from './fixtures';

const found = (...pieces: string[]) =>
  pieces.map(Piece => ({ IsError: true, Message: 'Too long', Piece, Items: [`${Piece}.jpg`] }));
const pending = () => ({ QandA: [photoQuestion(1)] });

const refused = {
  PK: 7,
  BeginTime: '2024-07-04T09:00:00',
  IsBeingSaved: true,
  ValidationMessages: found('visit', 'answers', 'signature', 'evidence'),
};
const assembly = {
  PK: 8,
  IsBeingSaved: true,
  JobInfo: { SystemActivityID: 'Assembly' },
  ValidationMessages: found('visit', 'order'),
};
const other = { PK: 9, IsBeingSaved: true, ValidationMessages: found('visit') };
const report = {
  StoreJobNo: 12,
  IsDirty: true,
  SavingAnswers: true,
  AssemblyItemsIsDirty: true,
  AssemblyItemsOriginalSJA: {},
  Assignments: [refused, assembly],
  Survey: pending(),
  IncrementalCallReportSurveysToSave: [{ SJANoAndJobNo: '7|5', ...pending() }],
  AssemblyItems: [{ PK: 1, KeyRecPhotoFilePath: 'a.jpg', AssemblyItemDetails: [{ PK: 2, PhotoFilePath: 'b.jpg' }] }],
};

beforeAll(async () => {
  await loadLocalizedStrings('en');
  openRecordStore({ version: 1, stores: ['CallReport', 'Evidence', 'Signature', 'App'], secrets: [] });
  connection.isOnline = () => false;
  AppModel.set('OnlineState', false);
});

beforeEach(async () => {
  await recordStore.clear(['CallReport', 'Evidence', 'Signature']);
  await recordStore.put('CallReport', report, 12);
  await recordStore.put('CallReport', { StoreJobNo: 13, Assignments: [other] }, 13);
  await recordStore.put('Signature', { firstPK: 7, AssignmentNos: [7, 9] }, 7);
  await recordStore.put('Signature', { firstPK: 8, AssignmentNos: [8] }, 8);
  for (const { PK } of [refused, assembly]) {
    await recordStore.put('Evidence', { EvidencePK: PK, StoreJobAssignmentNo: PK, FileName: 'evidence.jpg' }, PK);
  }
});

test('a discard takes back every upload of the listed work, and keeps the work and what others wait for', async () => {
  expect(await discardUpdates([7, 8, 99].map(PK => new SJAModel({ PK })))).toBe(true);
  const [discarded, untouched] = await recordStore.getAll('CallReport');
  const marks = { IsBeingSaved: false };
  const answered = { QandA: [{ PhotoUploadPending: false }] };
  expect(discarded).toMatchObject({
    ...{ IsDirty: true, SavingAnswers: false, Survey: answered },
    Assignments: [{ BeginTime: refused.BeginTime, ...marks }, marks],
    IncrementalCallReportSurveysToSave: [answered],
    AssemblyItems: [{ KeyRecPhotoFilePath: null, AssemblyItemDetails: [{ PhotoFilePath: null }] }],
  });
  expect(JSON.stringify(discarded)).not.toMatch(/Too long|AssemblyItemsIsDirty|AssemblyItemsOriginalSJA/);
  expect(untouched).toMatchObject({ Assignments: [other] });
  expect(await recordStore.getAll('Signature')).toMatchObject([{ firstPK: 9, AssignmentNos: [9] }]);
  expect(await recordStore.getAll('Evidence')).toMatchObject([{ EvidencePK: 8 }]);
});

test('messages of other work keep the call report waiting', async () => {
  await discardUpdates([new SJAModel({ PK: 7 })]);
  const { ValidationMessages } = assembly;
  expect(await recordStore.get('CallReport', 12)).toMatchObject({ Assignments: [{}, { ValidationMessages }] });
});

test('photos for the extra tasks of a visit are given up with it, though no other answers wait', async () => {
  const task = { SJANoAndJobNo: '9|5', PrimaryStoreJobAssignmentNo: 9, ...pending() };
  const CardTransactions = [{ PK: 72, ReceiptPhotoFilePath: 'receipt.jpg' }];
  const visit = { Assignments: [{ ...other, CardTransactions }], IncrementalCallReportSurveysToSave: [task] };
  await recordStore.put('CallReport', { StoreJobNo: 13, ...visit }, 13);
  await discardUpdates([new SJAModel({ PK: 9 })]);
  expect(await recordStore.get('CallReport', 13)).toMatchObject({
    Assignments: [{ CardTransactions }],
    IncrementalCallReportSurveysToSave: [{ QandA: [{ PhotoUploadPending: false }] }],
  });
});
