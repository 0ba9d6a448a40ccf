import { expect, test } from 'vitest';
import { type CardTransaction, CardTransactionModel, CardTransactionsCollection } from './card-transactions';

test.each<[Partial<CardTransaction>, boolean]>([
  [{ ReceiptPhotoNo: 5 }, true],
  [{ ReceiptPhotoNo: 0 }, false],
  [{ ReceiptPhotoFilePath: 'file://a' }, true],
  [{ ReceiptPhotoFilePath: 'file://a', isReceiptPhotoUploadFailed: true }, false],
])('a receipt: %o', (data, hasReceipt) => {
  expect(new CardTransactionModel(data).hasReceiptPhoto()).toBe(hasReceipt);
});

test('a receipt chosen in the browser does not travel with its purchase, and no rebuilt record claims to have it', () => {
  const transaction = new CardTransactionModel({ PK: 1 });
  transaction.FormData = new FormData();
  transaction.FormDataImgSrc = 'data:image/jpeg,a';
  expect(transaction.toJSON()).toEqual({ PK: 1, HasReceiptPhoto: true });
  expect(new CardTransactionModel(transaction.toJSON() as object).toJSON()).toEqual({ PK: 1, HasReceiptPhoto: false });
});

test('purchases stand in the order of their times, around those without one', () => {
  const times = ['2026-03-12T08:00:00', undefined, '2026-03-10T09:00:00', '2026-03-10T08:00:00'];
  const list = new CardTransactionsCollection(times.map((PurchaseDateTime, PK) => ({ PK, PurchaseDateTime })));
  expect(list.models.map(({ id }) => id)).toEqual([3, 1, 2, 0]);
});

test('receipts are counted against purchases', () => {
  const list = new CardTransactionsCollection([{ PK: 1, ReceiptPhotoNo: 5 }, { PK: 2 }, { PK: 3 }]);
  expect(Object.values(list.getReceiptInfo())).toEqual([3, true, 1, true]);
  expect(Object.values(new CardTransactionsCollection().getReceiptInfo())).toEqual([0, false, 0, false]);
});
