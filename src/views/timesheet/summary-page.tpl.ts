import type { Dayjs } from 'dayjs';
import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { displayComingSoonMessage } from '../../services/coming-soon';
import { dayText } from '../common/day-text';
import { icon } from '../common/icon';
import type { TimesheetSummaryView } from './summary-page';
import { type SummaryDay, TOTAL_ROWS, type TotalRow, type Totals, totalsTable } from './totals';

const DAY_ROWS = TOTAL_ROWS.filter(({ name }) => name !== 'ProjectPay');

const total = (totals: Totals, { name, toText }: TotalRow) => (totals[name] > 0 ? toText(totals[name]) : '');

function weekTotal(week: Totals, row: TotalRow) {
  const text = total(week, row);
  if (!text || row.name !== 'OtherPay') return text;
  return html`<button class="plain link" @click=${displayComingSoonMessage}>${text}</button>`;
}

function daySection(page: TimesheetSummaryView, day: SummaryDay) {
  const { Colon } = LocalizedStrings.MobileClient_Literals;
  return html`
    <section class="card">
      <h2 class="day-name"><button class="plain link" @click=${() => page.openDay(day.Day)}>${dayText(day.Day, 'long')}</button></h2>
      ${totalsTable(DAY_ROWS, row => total(day, row), Colon)}
    </section>`;
}

const weekName = (lastDay: Dayjs) =>
  `${dayText(lastDay, 'short')} ${LocalizedStrings.MobileClient_Views.TimeSheetSummaryView_WeekEnding}`;

export default (page: TimesheetSummaryView) => {
  const { lastDate } = page;
  const week = page.timesheetsummary;
  return html`
    <main>
      <nav class="card week-nav">
        <button class="plain" aria-label=${weekName(lastDate.subtract(1, 'week'))} @click=${page.showPreviousWeek}>${icon('previous')}</button>
        <button class="plain" @click=${page.openDatePicker}>${icon('calendar')}${weekName(lastDate)}</button>
        <button class="plain" aria-label=${weekName(lastDate.add(1, 'week'))} @click=${page.showNextWeek}>${icon('next')}</button>
      </nav>
      <section class="card">
        <h2 class="row">${LocalizedStrings.MobileClient_Views.TimeSheetSummaryView_WeekTotal}</h2>
        ${totalsTable(TOTAL_ROWS, row => weekTotal(week, row), LocalizedStrings.MobileClient_Literals.Colon)}
      </section>
      ${week.TimeSheetSummaryDays.map(day => daySection(page, day))}
    </main>`;
};
