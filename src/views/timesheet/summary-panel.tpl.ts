import { html, nothing } from 'lit-html';
import { live } from 'lit-html/directives/live.js';
import { UserModel } from '../../models/user';
import { LocalizedStrings } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import type { TimesheetSummaryView } from './summary-panel';
import { labelledRow, TOTAL_ROWS, type TotalRow, type Totals, totalsTable } from './totals';

function total(panel: TimesheetSummaryView, { name, toText, none }: TotalRow, totals?: Totals) {
  if (!totals) return nothing;
  const value = totals[name];
  const text = value === 0 ? none : toText(value);
  const isLink = name === 'OtherPay' && value > 0 && !panel.shownDay && UserModel.HasPermission('ViewEmployeeExpenses');
  return isLink ? html`<button class="plain link" @click=${panel.openOtherPayDialog}>${text}</button>` : text;
}

/** Ticked for all, and neither ticked nor clear for some. */
const box = (name: string, marked: number, count: number, change?: (event: Event) => void) => html`
  <label class="check">
    <input
      type="checkbox"
      aria-label=${name}
      ?disabled=${!change}
      .checked=${live(marked === count)}
      .indeterminate=${live(marked > 0 && marked < count)}
      @change=${change}
    >
    ${change ? nothing : icon('lock')}
  </label>`;

function approval(panel: TimesheetSummaryView, label: string, totals?: Totals) {
  if (!totals) return nothing;
  const { ApproveableCount, ApprovedCount, SubmittedCount, SubmittedApprovedCount } = totals;
  const approve = ({ target }: Event) => void panel.approve((target as HTMLInputElement).checked);
  return html`
    <span class="week-approval">
      ${ApproveableCount > 0 ? box(label, ApprovedCount, ApproveableCount, approve) : nothing}
      ${SubmittedCount > 0 ? box(label, SubmittedApprovedCount, SubmittedCount) : nothing}
    </span>`;
}

export default (panel: TimesheetSummaryView) => {
  const { TimesheetSummary_lblDayViewContent: toDay, TimesheetSummary_lblWeekViewContent: toWeek } =
    LocalizedStrings.MobileClient_Main;
  const { TimeSheetSummaryTotal_lblApproveAll: approveAll } = LocalizedStrings.MobileClient_Views;
  const totals = panel.shownDay ?? panel.timesheetSummaryWeek;
  const approvalRow = UserModel.HasPermission('Allow_Approve')
    ? labelledRow(approveAll, approval(panel, approveAll, totals))
    : nothing;
  return html`
    ${totalsTable(TOTAL_ROWS, row => total(panel, row, totals), '', approvalRow)}
    <div class="below-totals">
      <button @click=${panel.switchView}>${panel.displayTotal ? toDay : toWeek}</button>
    </div>`;
};
