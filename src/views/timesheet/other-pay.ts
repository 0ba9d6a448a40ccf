import { path } from '../../lib/address';
import { reportButton, reportDialog } from '../../services/app-action-log';
import { VarnBaseDialog } from '../../services/dialog';
import { load } from '../../services/load';
import { callService } from '../../services/web-service';
import template from './other-pay.tpl';

export interface OtherPayItem {
  AssignmentNo?: number | null;
  BitmapName: string;
  ExpenseDate: string;
  ExpenseType: string;
  Description: string;
  Quantity?: number | null;
  Rate?: number | null;
  Amount: number;
  Approved: boolean;
  /** Empty while unpaid. */
  PaidDate: string | null;
}

interface OtherPayOptions {
  EmployeeNo_PK: number;
  WeekBeginDate: string;
  WeekEndDate: string;
  EmployeeName: string;
}

/** What an employee gets for a week besides times and miles. */
export class OtherPayView extends VarnBaseDialog {
  readonly id = 'pupOtherPay';
  override maxWidth = 400;
  override deferShow = true;
  collection: OtherPayItem[] = [];

  constructor(readonly options: OtherPayOptions) {
    super();
    reportDialog('OtherPay', `employeeNo=${options.EmployeeNo_PK}.`);
    void this.#load();
  }

  async #load() {
    const { EmployeeNo_PK, WeekBeginDate, WeekEndDate } = this.options;
    const request = () => callService('GET', path`otherpay/${EmployeeNo_PK}/${WeekBeginDate}/${WeekEndDate}`);
    const items = await load(request, {
      objectName: 'OtherPay Dialog',
      whatHappened: 'An error occurred while fetching OtherPay.',
      stays: true,
      tellsLostSession: true,
    });
    if (!items) return this.cancelShow();
    this.collection = items as OtherPayItem[];
    this.deferShow = false;
  }

  render() {
    this.draw(template(this));
  }

  btnClose_click() {
    reportButton('OtherPay', 'Close OtherPay');
    this.close();
  }
}
