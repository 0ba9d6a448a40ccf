import { DataRecord } from '../lib/record';
import { RecordList } from '../lib/record-list';

export interface CardTransaction {
  PK: number;
  TransactionID: string;
  PurchaseAmount: number;
  PurchaseDateTime: string;
  ReceiptPhotoNo: number | null;
  /** The photo that the web service holds; while it differs from `ReceiptPhotoNo`, its deletion waits to be sent. */
  OriginalReceiptPhotoNo: number | null;
  /** A photo taken on the phone that waits for its upload. */
  ReceiptPhotoFilePath: string | null;
  HasPhoto: boolean;
  isReceiptPhotoUploadFailed: boolean;
}

/** One purchase made with a purchase card of an assignment. */
export class CardTransactionModel extends DataRecord<CardTransaction> {}

export class CardTransactionsCollection extends RecordList<CardTransactionModel> {
  static override readonly record = CardTransactionModel;
}
