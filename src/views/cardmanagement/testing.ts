import { CallReportModel } from '../../models/callreport';
import { application } from '../../services/application';
import { pages } from '../../services/screen';
import { openVisit } from '../callreport/guard';
import { CardManagementPage } from './cardmanagement';

const purchase = (PK: number, day: string, values: object = {}) => ({
  PK,
  TransactionID: `T-${PK}`,
  PurchaseAmount: 5,
  PurchaseDateTime: `2024-07-0${day}T09:00:00`,
  ReceiptPhotoNo: null,
  OriginalReceiptPhotoNo: null,
  ...values,
});

/** Shows the cards of an assignment with three purchases, the last of which has a stored receipt. */
export function open(assignment: object = {}, purchases: object[] = []) {
  const stored = { ReceiptPhotoNo: 30, OriginalReceiptPhotoNo: 30 };
  const model = new CallReportModel({
    StoreJobNo: 12,
    Assignments: [
      {
        PK: 7,
        StoreJobNo: 12,
        Type: 'Assignment',
        Status: 'Scheduled',
        BeginDate: '2024-07-04T00:00:00',
        JobAllowsCardManagement: true,
        CardTransactions: [
          purchase(1, '1', purchases[0]),
          purchase(2, '2', purchases[1]),
          purchase(3, '3', purchases[2] ?? stored),
        ],
        ...assignment,
      },
    ],
  } as object);
  application.VUVeruda.currentCallReport = model;
  const page = new CardManagementPage({ model, StoreJobNo: 12, SJAID: 7 });
  application.VUVeruda.openWork = openVisit(page);
  pages.changePage(page);
  return page;
}

export const receiptOf = (page: CardManagementPage, key: number) => {
  const { ReceiptPhotoNo, OriginalReceiptPhotoNo, ReceiptPhotoFilePath } =
    page.cardTransactions.get(key)?.attributes ?? {};
  return [ReceiptPhotoNo, OriginalReceiptPhotoNo, ReceiptPhotoFilePath];
};
