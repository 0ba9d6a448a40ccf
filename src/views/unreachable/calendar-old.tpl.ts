/*
 * Draws the page for a single day of the calendar: the tab bar, then the list view's own element,
 * with the day buttons above it on the Schedule tab only. Nothing is kept here; each draw reads
 * the page anew, and clicks go back to the page's methods.
 */
import type { Dayjs } from 'dayjs';
import { html, nothing } from 'lit-html';
import { tabBar, tabsOf } from '../calendar/calendar-page.tpl';
import { icon } from '../common/icon';
import type { CalendarPage } from './calendar-old';

const arrow = (day: Dayjs, picture: 'previous' | 'next', go: () => void) =>
  html`<button class="plain" aria-label=${day.format('ddd M/DD')} @click=${go}>${icon(picture)}</button>`;

const shownDay = (page: CalendarPage) => html`
  <div class="card shown-day">
    ${arrow(page.currentDate.subtract(1, 'day'), 'previous', () => page.prevDay())}
    <button class="plain" @click=${page.selectDate}>${icon('calendar')}${page.getLongDateFromSettings()}</button>
    ${arrow(page.currentDate.add(1, 'day'), 'next', () => page.nextDay())}
  </div>`;

/**
 * Overdue moves to the front; as sort is stable, the other tabs keep the order of tabsOf.
 */
const overdueFirst = (page: CalendarPage) =>
  tabsOf(page).sort(([a], [b]) => Number(b === 'Overdue') - Number(a === 'Overdue'));

export default (page: CalendarPage) => html`
  ${tabBar(page, overdueFirst(page))}
  <main>${page.defaultTab === 'Schedule' ? shownDay(page) : nothing} ${page.timeListView.el}</main>`;
