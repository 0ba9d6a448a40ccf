import dayjs, { type Dayjs } from 'dayjs';
import { clock } from '../../lib/clock';
import { AppModel } from '../../models/app';
import { timeTexts } from '../../nls/localized-strings';
import { application, type HeaderConfig } from '../../services/application';
import { FormatDate, FormatSystemDate } from '../../services/format';
import { LatestRequest } from '../../services/latest-request';
import { load } from '../../services/load';
import { showDatePicker } from '../../services/pickers';
import { callService } from '../../services/web-service';
import { firstDate, Scheduler } from '../calendar/scheduler';
import { PageView } from '../common/page';
import template from './summary-page.tpl';
import type { SummaryWeek } from './totals';

const DAYS_A_WEEK = 7;
const MONDAY = 2;

/** Sunday is 0. */
const firstWeekday = () => AppModel.featureNumber('First_Day_Of_Week', MONDAY) - 1;
const calendarDate = () => firstDate(AppModel.get('calendarDisplayDate'), clock.now());

const fetchWeek = (firstDay: Dayjs) =>
  callService('POST', 'gettimesheetsummarydata/', { body: { startdate: FormatSystemDate(firstDay) } });

export async function getLoadData() {
  const answer = await load(() => fetchWeek(calendarDate().day(firstWeekday())), {
    objectName: 'TimeSheetSummary (getLoadData)',
    whatHappened: 'An error occurred while timesheet summary.',
    stays: true,
  });
  return answer as SummaryWeek | undefined;
}

/** The user's own times, miles and pay, week by week. */
export class TimesheetSummaryView extends PageView {
  override headerConfig: HeaderConfig = {
    title: timeTexts().dlg_CalendarWeekReview_radExpander_TimeSheetSummary_HeaderText,
  };
  /** The week that is shown, which the next one replaces when it is there. */
  timesheetsummary: SummaryWeek;
  firstDate: Dayjs;
  readonly #currentDate = calendarDate();
  readonly #request = this.own(new LatestRequest());

  constructor({ timesheetsummary }: { timesheetsummary: SummaryWeek }) {
    super();
    this.timesheetsummary = timesheetsummary;
    this.firstDate = this.#currentDate;
  }

  render() {
    void this.SetWeekDate(this.#currentDate);
  }

  get lastDate() {
    return this.firstDate.add(DAYS_A_WEEK - 1, 'day');
  }

  /** Shows the week with that date. */
  async SetWeekDate(date: Dayjs) {
    [this.firstDate] = new Scheduler(date, 'week', firstWeekday()).days;
    this.draw(template(this));
    const { firstDate: firstDay } = this;
    const week = await this.#request.ask(() => fetchWeek(firstDay), {
      objectName: 'TimeSheetSummary (gettimesheetsummaryrecords)',
      whatHappened: 'An error occurred while fetching timesheet summary.',
      isAskedOnce: true,
      afterLogin: () => void application.VUVeruda.run('timesheetsummary'),
    });
    if (!week) return;
    this.timesheetsummary = week as SummaryWeek;
    this.draw(template(this));
  }

  showPreviousWeek() {
    void this.SetWeekDate(this.firstDate.subtract(1, 'day'));
  }

  showNextWeek() {
    void this.SetWeekDate(this.lastDate.add(1, 'day'));
  }

  async openDatePicker() {
    const date = await showDatePicker(FormatDate(this.#currentDate));
    if (date) await this.SetWeekDate(dayjs(date));
  }

  /** Back does not return here from there. */
  openDay(day: string) {
    AppModel.set({ SelectedTab: 'Schedule', calendarDisplayDate: FormatSystemDate(day) });
    application.VUVeruda.navigate('#calendar', { trigger: true, replace: true });
  }
}
