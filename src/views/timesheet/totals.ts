import { html, type TemplateResult } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { durationToHourMinutes, toCurrency } from '../../services/format';
import './timesheet.css';

/** Times in minutes, without the way to work. */
export interface Totals {
  PlannedDuration: number;
  WorkDuration: number;
  TravelDuration: number;
  AdminDuration: number;
  TotalDuration: number;
  Miles: number;
  Mileage: number;
  OtherPay: number;
  PiecePay: number;
  ProjectPay: number;
  /** Times that the user may approve, and how many of them are. */
  ApproveableCount: number;
  ApprovedCount: number;
  /** Times that are past approving. */
  SubmittedCount: number;
  SubmittedApprovedCount: number;
}

export interface SummaryDay extends Totals {
  Day: string;
}

export interface SummaryWeek extends Totals {
  TimeSheetSummaryDays: SummaryDay[];
}

type Texts = (typeof LocalizedStrings)['Strings_Kelterra.Controls.Silverlight'];

export interface TotalRow {
  name: keyof Totals;
  label: keyof Texts;
  toText(value: number): string;
  /** In place of nothing. */
  none: string;
}

const time = { toText: durationToHourMinutes, none: '-' };
const money = { toText: (value: number) => toCurrency(value), none: '$-' };

export const TOTAL_ROWS: readonly TotalRow[] = [
  { name: 'PlannedDuration', label: 'TimeSheetSummaryTotal_lblPlannedTimeContent', ...time },
  { name: 'WorkDuration', label: 'TimeSheetSummaryTotal_lblWorkTimeContent', ...time },
  { name: 'TravelDuration', label: 'TimeSheetSummaryTotal_lblTravelTimeContent', ...time },
  { name: 'AdminDuration', label: 'TimeSheetSummaryTotal_lblAdminTimeContent', ...time },
  { name: 'TotalDuration', label: 'TimeSheetSummaryTotal_lblTotalTimeContent', ...time },
  {
    name: 'Miles',
    label: 'TimeSheetSummaryTotal_lblMilesDrivenContent',
    toText: miles => miles.toFixed(1),
    none: '-',
  },
  { name: 'Mileage', label: 'TimeSheetSummaryTotal_lblMileageAmountContent', ...money },
  { name: 'OtherPay', label: 'TimeSheetSummaryTotal_lblOtherPayContent', ...money },
  { name: 'PiecePay', label: 'TimeSheetSummaryTotal_lblPiecePayContent', ...money },
  { name: 'ProjectPay', label: 'TimeSheetSummaryTotal_lblProjectPayContent', ...money },
];

export const labelledRow = (label: string, value: unknown, className = '') =>
  html`<tr class=${className}><th scope="row">${label}</th><td>${value}</td></tr>`;

/** One line for each total; `more` follows them. */
export function totalsTable(rows: readonly TotalRow[], draw: (row: TotalRow) => unknown, mark = '', more?: unknown) {
  const texts = LocalizedStrings['Strings_Kelterra.Controls.Silverlight'];
  const lines: TemplateResult[] = rows.map(row =>
    labelledRow(texts[row.label] + mark, draw(row), row.name === 'TotalDuration' ? 'sum' : ''),
  );
  return html`<table class="totals">${lines}${more}</table>`;
}
