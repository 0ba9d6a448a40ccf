import { html, nothing } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { employeeSelector } from '../calendar/calendar-page.tpl';
import type { OpportunitiesPage } from './opportunities';

export default (page: OpportunitiesPage) => {
  const texts = LocalizedStrings['Strings_Kelterra.Controls.TimeAttendance.Silverlight'];
  return html`
    ${page.isSelectorShown ? employeeSelector(page) : nothing}
    <main>
      <h1>${texts.MyCalendar_tabItemOpportunitiesText} (${page.list.timeList.timeListItemViews.length})</h1>
      ${page.list.el}
    </main>`;
};
