import dayjs, { type Dayjs } from 'dayjs';
import { connection } from '../../lib/connection';
import { View } from '../../lib/view';
import { AppModel } from '../../models/app';
import { UserModel } from '../../models/user';
import { isUnanswered } from '../../offline/attempts';
import { ActionLevel, reportAppActionLog } from '../../services/app-action-log';
import { carryOut, lookUp } from '../../services/ask';
import { BusyIndicator } from '../../services/busy-indicator';
import { EventDispatcher } from '../../services/event-dispatcher';
import { FormatDate, FormatSystemDate } from '../../services/format';
import { LatestRequest } from '../../services/latest-request';
import { callService } from '../../services/web-service';
import { OtherPayView } from './other-pay';
import template from './summary-panel.tpl';
import type { SummaryWeek } from './totals';

const DAYS_TO_LAST = 6;

/** Asks behind the prompt that the calendar's own requests share. */
const post = (path: string, body: object) => BusyIndicator.enqueue(callService('POST', path, { body }));

/**
 * Times, miles and pay of one employee, for a week or a day of it. The weeks around a month come together.
 * Raises "approved" once times were approved or no longer are, and "switchTimesheetSummaryView" after a change between
 * week and day.
 */
export class TimesheetSummaryView extends View {
  /** None is the user. */
  employeeNo?: number | null;
  employeeName?: string;
  /** The first day of the week shown. */
  date?: Dayjs;
  mobileDisplayDate?: Dayjs;
  startDate = '';
  endDate = '';
  timesheetSummaryWeeks: SummaryWeek[] = [];
  /** The whole week's totals are shown. */
  displayTotal = false;
  #isApproving = false;
  readonly #weeks = this.own(new LatestRequest());

  constructor({ EmployeeNo }: { EmployeeNo?: number | null }) {
    super();
    this.employeeNo = EmployeeNo;
    this.listenTo(EventDispatcher, 'timeUpdated', () => void this.populate());
  }

  render() {
    this.draw(template(this));
  }

  /** None while the week is still to come. */
  get timesheetSummaryWeek() {
    return this.timesheetSummaryWeeks.find(week =>
      week.TimeSheetSummaryDays.some(({ Day }) => dayjs(Day).isSame(this.date ?? null, 'day')),
    );
  }

  get shownDay() {
    if (this.displayTotal) return undefined;
    return this.timesheetSummaryWeek?.TimeSheetSummaryDays.find(({ Day }) =>
      dayjs(Day).isSame(this.mobileDisplayDate ?? null, 'day'),
    );
  }

  #isWeekHeld(firstDay: Dayjs) {
    const lastDay = firstDay.add(DAYS_TO_LAST, 'day');
    return this.startDate <= FormatSystemDate(firstDay) && FormatSystemDate(lastDay) <= this.endDate;
  }

  /** A week that is held already needs no new range. */
  setStartAndEndDate({ StartDate, EndDate }: { StartDate: string; EndDate: string }, viewStartDate?: Dayjs) {
    if (this.startDate === StartDate || (viewStartDate && this.#isWeekHeld(viewStartDate))) return;
    this.startDate = StartDate;
    this.endDate = EndDate;
    void this.populate();
  }

  setDate(date: Dayjs, mobileDisplayDate: Dayjs) {
    this.date = date;
    this.mobileDisplayDate = mobileDisplayDate;
    this.render();
  }

  resetDisplay(displayTotal = false) {
    this.displayTotal = displayTotal;
    this.render();
  }

  setEmployee(employeeNo: number, employeeName: string) {
    this.employeeNo = employeeNo;
    this.employeeName = employeeName;
    this.timesheetSummaryWeeks = [];
    this.render();
    void this.populate();
  }

  /** True once the weeks are there; a failure is told unless the user has just read of one. */
  async populate(isTold = true) {
    if (!this.startDate || !connection.isOnline()) return false;
    const request = () => {
      const { employeeNo: employeeno, startDate: startdate, endDate: enddate } = this;
      return post('gettimesheetsummarydatabymonth/', { employeeno, startdate, enddate });
    };
    const weeks = await this.#weeks.ask(() => (isTold ? request() : lookUp(request)), {
      objectName: 'TimeSheetSummary (gettimesheetsummaryrecords)',
      whatHappened: 'An error occurred while fetching timesheet summary.',
      isQuiet: true,
    });
    if (!weeks) return false;
    this.timesheetSummaryWeeks = weeks as SummaryWeek[];
    this.render();
    return true;
  }

  /** All times of the day or week that is shown. */
  async approve(isApproved: boolean) {
    if (this.#isApproving) return;
    this.#isApproving = true;
    const { employeeNo: employeeno, date, shownDay } = this;
    const body = {
      employeeno,
      begindate: FormatDate(shownDay?.Day ?? date),
      enddate: shownDay ? null : FormatDate(date?.add(DAYS_TO_LAST, 'day')),
    };
    const path = isApproved ? 'timebatchapprove/' : 'timebatchunapprove/';
    let mayBeStored = true;
    const request = () =>
      post(path, body).catch(error => {
        mayBeStored = isUnanswered(error);
        throw error;
      });
    const isDone = await carryOut(request, {
      objectName: 'TimeSheetSummary (approve)',
      whatHappened: `An error occurred while doing ${isApproved ? 'Approve' : 'UnApprove'}.`,
      isQuiet: true,
    });
    this.#isApproving = false;
    if (isDone) void this.populate();
    else {
      this.render(); // the box shows what holds, not what was tapped
      if (!mayBeStored || !(await this.populate(false))) return;
    }
    this.trigger('approved');
  }

  switchView() {
    this.resetDisplay(!this.displayTotal);
    this.trigger('switchTimesheetSummaryView');
  }

  openOtherPayDialog() {
    const { date } = this;
    const user = UserModel.get('Employee');
    const EmployeeNo_PK = this.employeeNo || Number(user?.id);
    const knownName = this.employeeName ?? AppModel.get('calendarEmployeeName') ?? '';
    reportAppActionLog(
      ActionLevel.button,
      ['Button', 'TimeSheetSummary', 'openOtherPayDialog'],
      `employeeNo=${EmployeeNo_PK}.`,
    );
    new OtherPayView({
      EmployeeNo_PK,
      WeekBeginDate: FormatSystemDate(date),
      WeekEndDate: FormatSystemDate(date?.add(DAYS_TO_LAST, 'day')),
      EmployeeName: this.employeeNo ? knownName : (user?.fullName() ?? ''),
    }).show();
  }
}
