/*
 * Draws the calendar page: the employee whose work is shown, a bar of tabs with counts, and below
 * it either the calendar or the list. The functions keep no state and read what they need from the
 * page at each drawing, so a change is seen only after the page draws again. Clicks go back to the
 * page's own methods.
 */
import { html, nothing } from 'lit-html';
import type { CalendarTab } from '../../models/app';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import type { CalendarPage } from './calendar-page';

interface EmployeeSelector {
  readonly shownEmployee: string;
  openEmployeePicker(): void;
  showEmployeeProfile(): void;
}

/** Whose work the page shows. */
export function employeeSelector(page: EmployeeSelector) {
  const { dlg_PersonalProfile_hdrEmployeeProfileText: profile } = timeTexts();
  // lit-html calls a handler passed bare with the `host` of its render options as `this`, or else
  // with the element. Both methods use `this`, so the page must be that host or have them bound.
  return html`
    <div class="shown-employee">
      <button class="plain" @click=${page.openEmployeePicker}>${icon('person')}<span>${page.shownEmployee}</span></button>
      <button class="plain" aria-label=${profile} @click=${page.showEmployeeProfile}>${icon('info')}</button>
    </div>`;
}

/** A page whose work is on the calendar's four tabs. */
export interface TabbedPage {
  readonly opportunitiesAllowed: boolean;
  /** None until the first data are there. */
  readonly defaultTab?: CalendarTab;
  /** Warns of the number of offers, while they are not looked at. */
  readonly offerWarning?: '' | 'near' | 'alert';
  countOf(tab: CalendarTab): number;
  timeListTabClicked(tab: CalendarTab): void;
}

/** The entries in their order; overdue work has one only while there is some. */
export function tabsOf(page: TabbedPage): [CalendarTab, string][] {
  const texts = timeTexts();
  // The third item says whether the tab is shown, and is dropped below. Overdue work that falls to
  // 0 loses its tab even while it is the chosen one.
  const tabs: [CalendarTab, string, boolean][] = [
    ['Schedule', LocalizedStrings.MobileClient_Views.CalendarView_ScheduleTabTitle, true],
    ['Unscheduled', texts.MyCalendar_tabItemUnScheduledText, true],
    ['Opportunity', texts.MyCalendar_tabItemOpportunitiesText, page.opportunitiesAllowed],
    ['Overdue', texts.MyCalendar_lblOverDueContent, page.countOf('Overdue') > 0],
  ];
  return tabs.filter(([, , isShown]) => isShown).map(([tab, label]) => [tab, label]);
}

/**
 * The result is used as a CSS class. The chosen tab is checked first, so looking at a tab takes
 * its colour away.
 */
function warningOf(page: TabbedPage, tab: CalendarTab) {
  if (tab === page.defaultTab) return '';
  if (tab === 'Opportunity') return page.offerWarning ?? '';
  return tab === 'Overdue' ? 'alert' : '';
}

/**
 * Until a tab is chosen the counts are left out, as they would read (0) before the data are there.
 */
const tabButton = (page: TabbedPage, [tab, label]: [CalendarTab, string]) => html`
  <button
    role="tab"
    class=${warningOf(page, tab)}
    aria-selected=${page.defaultTab === tab}
    @click=${() => page.timeListTabClicked(tab)}
  >${label}<span>${page.defaultTab ? `(${page.countOf(tab)})` : nothing}</span></button>`;

export const tabBar = (page: TabbedPage, tabs = tabsOf(page)) => html`
  <nav><div class="tabs calendar-tabs" role="tablist">${tabs.map(entry => tabButton(page, entry))}</div></nav>`;

/**
 * Both elements stay in the document and one is hidden. isListShown decides, not the tab, because
 * the offers' tab is chosen before its list is filled.
 */
export default (page: CalendarPage) => html`
  ${page.DisplayEmployeeSelector ? employeeSelector(page) : nothing}
  ${tabBar(page)}
  <main class="calendar-page">
    <div ?hidden=${page.isListShown}>${page.calendarView.el}</div>
    <div ?hidden=${!page.isListShown}>${page.timeListView.el}</div>
  </main>`;
