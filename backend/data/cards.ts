import type { LocalTime } from '../local-time.ts';

/** Made and read by the clients alone; the service only keeps it with the assignment. */
export type CardActivation = Record<string, unknown>;

export interface CardTransaction {
  PK: number;
  TransactionID: string;
  PurchaseAmount: number;
  PurchaseDateTime: LocalTime;
  /** null: the receipt is missing. */
  ReceiptPhotoNo: number | null;
}
