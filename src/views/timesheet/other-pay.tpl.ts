import dayjs from 'dayjs';
import { html, nothing } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { format, formatNumber, toCurrency } from '../../services/format';
import { bitmap } from '../common/bitmap';
import type { OtherPayItem, OtherPayView } from './other-pay';
import { labelledRow } from './totals';

const toDay = (date: string | null) => (date ? dayjs(date).format('MM/DD/YYYY') : '');

/** With two more decimals where they are needed, and nothing for none. */
function toNumber(value: number | null | undefined, decimals: number) {
  if (!value) return '';
  const text = formatNumber(value, {
    minimumFractionDigits: decimals,
    maximumFractionDigits: decimals + 2,
    useGrouping: false,
  });
  return text.replace(/^(-?)0(?=\D)/, '$1');
}

function item(entry: OtherPayItem) {
  const texts = LocalizedStrings.DesktopClient_Views;
  const isPerAssignment = entry.Description === 'Amount per assignment';
  const approved = texts.dlg_OtherPay_Approved_Header_Text;
  const rows: [string, unknown][] = [
    [texts.dlg_OtherPay_Assignment_Header_Text, entry.AssignmentNo ? bitmap(entry.BitmapName) : nothing],
    [texts.dlg_OtherPay_Date_Header_Text, toDay(entry.ExpenseDate)],
    [texts.dlg_OtherPay_OtherPayType_Header_Text, entry.ExpenseType],
    [texts.dlg_OtherPay_Description_Header_Text, entry.Description],
    [texts.dlg_OtherPay_Quantity_Header_Text, toNumber(entry.Quantity, 2)],
    [texts.dlg_OtherPay_Rate_Header_Text, toNumber(entry.Rate, isPerAssignment ? 2 : 3)],
    [texts.dlg_OtherPay_Amount_Header_Text, toCurrency(entry.Amount)],
    [approved, html`<input type="checkbox" disabled aria-label=${approved} .checked=${entry.Approved}>`],
    [texts.dlg_OtherPay_PaidDate_Header_Text, toDay(entry.PaidDate)],
  ];
  const { Colon } = LocalizedStrings.MobileClient_Literals;
  return html`<li><table class="totals">${rows.map(([label, value]) => labelledRow(label + Colon, value))}</table></li>`;
}

export default (popup: OtherPayView) => {
  const { EmployeeName, WeekEndDate } = popup.options;
  const title = LocalizedStrings.DesktopClient_Views.dlg_OtherPay_Title_Text;
  return html`
    <h1 tabindex="-1">${format(title, EmployeeName, toDay(WeekEndDate))}</h1>
    <ul class="rows">${popup.collection.map(item)}</ul>
    <div class="buttons">
      <button class="main" @click=${popup.btnClose_click}>${LocalizedStrings.MobileClient_Literals.Close}</button>
    </div>`;
};
