/*
 * Draws an employee's list page: the selector if offered, a heading that counts the entries left
 * after filtering, and the list.
 */
import { html, nothing } from 'lit-html';
import { employeeSelector } from '../calendar/calendar-page.tpl';
import type { EmployeeListPage } from './employee-list';

export default (page: EmployeeListPage) => html`
  ${page.isSelectorShown ? employeeSelector(page) : nothing}
  <main>
    <h1>${page.heading} (${page.list.timeList.timeListItemViews.length})</h1>
    ${page.list.el}
  </main>`;
