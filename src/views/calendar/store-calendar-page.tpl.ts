import { html, nothing } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import type { StoreCalendarPage } from './store-calendar-page';

export default (page: StoreCalendarPage) => {
  const { FilterStore_PlaceHolder_Text } = LocalizedStrings.MobileClient_Views;
  return html`
    <div class="shown-employee">
      <button class="plain" aria-label=${page.shownStore ? nothing : FilterStore_PlaceHolder_Text} @click=${page.openStorePicker}>
        ${icon('store')}<span>${page.shownStore}</span>
      </button>
    </div>
    <main class="calendar-page">${page.calendarView.el}</main>`;
};
