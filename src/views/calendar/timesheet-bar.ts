import { html, nothing } from 'lit-html';
import { Emitter } from '../../lib/emitter';
import { AppModel } from '../../models/app';
import { timeTexts } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import { TimesheetSummaryView } from '../timesheet/summary-panel';
import type { CalendarView } from './calendar';

/** Below the day's cards a bar, which puts the timesheet of the week in their place. */
export class TimesheetBar extends Emitter {
  readonly timesheetSummaryView: TimesheetSummaryView;
  panelBarIsexpanded = false;

  constructor(
    private readonly calendar: CalendarView,
    /** Once the schedule shows a week. */
    private isToExpand = false,
  ) {
    super();
    this.timesheetSummaryView = new TimesheetSummaryView({ EmployeeNo: calendar.employeeNo });
    this.listenTo(calendar, 'dateChanging', () => this.timesheetSummaryView.resetDisplay());
    this.listenTo(this.timesheetSummaryView, 'approved', () => void calendar.populate(true));
    this.listenTo(this.timesheetSummaryView, 'switchTimesheetSummaryView', () => calendar.resize());
  }

  remove() {
    this.stopListening();
    this.timesheetSummaryView.remove();
  }

  /** The timesheet is about all days that are shown, not about one. */
  get isAboutWeek() {
    return this.timesheetSummaryView.displayTotal && this.calendar.getScheduler().viewName === 'week';
  }

  /** Follows the calendar to the dates that it shows. */
  refresh() {
    const { date, days, viewName, fetchWindow } = this.calendar.getScheduler();
    const isWeek = viewName === 'week';
    this.timesheetSummaryView.setStartAndEndDate(fetchWindow, isWeek ? days[0] : undefined);
    if (isWeek) this.timesheetSummaryView.setDate(days[0], date);
  }

  drawBelow(list: unknown) {
    if (this.isToExpand && AppModel.get('SelectedTab') === 'Schedule') {
      this.isToExpand = false;
      this.panelBarIsexpanded = true;
    }
    const texts = timeTexts();
    const { panelBarIsexpanded: isOpen } = this;
    return html`
      ${isOpen ? nothing : list}
      <details class="card" ?open=${isOpen} @toggle=${(event: Event) => this.togglePanelBar(event)}>
        <summary class="row">${texts.MyCalendar_radExpander_TimeSheetSummary_HeaderText}${icon('next')}</summary>
        ${this.timesheetSummaryView.el}
      </details>`;
  }

  togglePanelBar({ target }: Event) {
    const isOpen = (target as HTMLDetailsElement).open;
    if (isOpen === this.panelBarIsexpanded) return; // it was opened here, not by the user
    this.panelBarIsexpanded = isOpen;
    if (!isOpen) this.timesheetSummaryView.resetDisplay();
    this.calendar.resize();
  }
}
