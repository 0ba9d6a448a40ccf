import { html, nothing } from 'lit-html';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { outsideLink } from '../common/outside-link';
import type { EmployeeStatsView, Score } from './employeestats';

const LABEL_EVERY = 5;

function chart(scores: readonly Score[], name: string) {
  const highest = Math.max(...scores.map(({ Employees }) => Employees));
  const column = ({ NormalizedValue, Employees, isActiveEmployeeScore }: Score, index: number) => html`
    <span class=${isActiveEmployeeScore ? 'column own' : 'column'}>
      <span class="employees" style="height: ${(100 * Employees) / highest || 0}%"></span>
      <small>${index % LABEL_EVERY ? nothing : Number.parseInt(String(NormalizedValue), 10)}</small>
    </span>`;
  return html`<div class="score-chart" role="img" aria-label=${name}>${scores.map(column)}</div>`;
}

export default ({ scores, imageAddress, pageAddress }: EmployeeStatsView) => {
  const { EmployeeProfile_EmployeePerformance_Header: performance } = LocalizedStrings.MobileClient_Views;
  const { MyCalendar_tabItemStatsText: stats } = timeTexts();
  if (imageAddress) {
    return html`<h2>${stats}</h2>${outsideLink(pageAddress, html`<img class="statistics-image" alt=${stats} src=${imageAddress}>`)}`;
  }
  return html`${scores ? [html`<h2>${performance}</h2>`, outsideLink(pageAddress, chart(scores, performance))] : nothing}`;
};
