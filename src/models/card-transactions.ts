import { DataRecord } from '../lib/record';
import { RecordList } from '../lib/record-list';
import { compareTexts } from './time-order';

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
export class CardTransactionModel extends DataRecord<CardTransaction> {
  /** A receipt chosen in the browser that waits for its upload. */
  FormData?: FormData;
  /** The same picture for display. */
  FormDataImgSrc?: string;

  /** What `toJSON` adds is true of the moment only. */
  override parse({ HasReceiptPhoto, ...data }: { HasReceiptPhoto?: boolean }) {
    return super.parse(data);
  }

  hasReceiptPhoto() {
    if ((this.get('ReceiptPhotoNo') ?? 0) > 0) return true;
    return Boolean(this.FormData || (this.get('ReceiptPhotoFilePath') && !this.get('isReceiptPhotoUploadFailed')));
  }

  /** Nothing is known of a receipt here, not even of one that was deleted and waits to be so with the web service. */
  isUntouched() {
    const { ReceiptPhotoNo, OriginalReceiptPhotoNo, ReceiptPhotoFilePath } = this.attributes;
    return !(ReceiptPhotoNo || OriginalReceiptPhotoNo || ReceiptPhotoFilePath || this.FormData);
  }

  /** The picture is sent on its own: with it, a visit would be too large to be saved on a slow line. */
  override toJSON() {
    return { ...super.toJSON(), HasReceiptPhoto: this.hasReceiptPhoto() };
  }
}

const timeOf = (transaction: CardTransactionModel) => transaction.get('PurchaseDateTime');

export class CardTransactionsCollection extends RecordList<CardTransactionModel> {
  static override readonly record = CardTransactionModel;

  /** The web service's times sort as texts. */
  override comparator(a: CardTransactionModel, b: CardTransactionModel) {
    return compareTexts(timeOf(a), timeOf(b));
  }

  /** Transactions without a time keep their places and leave the order of the others alone. */
  override sort() {
    const dated = this.models.filter(timeOf).sort(this.comparator);
    this.models = this.models.map(transaction => (timeOf(transaction) ? (dated.shift() ?? transaction) : transaction));
  }

  /** Joins what was bought since. Held ones keep their receipts, and get those that were added elsewhere. */
  renew(transactions: CardTransaction[], silent = false) {
    this.set(transactions, { merge: false, silent });
    const added = transactions.filter(({ PK, ReceiptPhotoNo }) => ReceiptPhotoNo && this.get(PK)?.isUntouched());
    this.set(added, { add: false, remove: false, received: true, silent });
  }

  getReceiptInfo() {
    const TransactionCount = this.length;
    const ReceiptCount = this.models.filter(transaction => transaction.hasReceiptPhoto()).length;
    return {
      TransactionCount,
      HasTransactions: TransactionCount > 0,
      ReceiptCount,
      IsMissingReceipts: ReceiptCount < TransactionCount,
    };
  }
}
