import type { Dayjs } from 'dayjs';
import { connection } from '../../lib/connection';
import { AppModel } from '../../models/app';
import type { SJAModel } from '../../models/assignment';
import { OpportunityCollection } from '../../models/opportunity';
import { timeBase } from '../../models/time';
import { TimeCollection } from '../../models/time-collection';
import { UserModel } from '../../models/user';
import { EventDispatcher } from '../../services/event-dispatcher';
import { LatestRequest } from '../../services/latest-request';
import { callService } from '../../services/web-service';
import { countOpportunities, tellCalendarLimit } from '../shell/calendar-warnings';
import { mayAddTask } from './add-task';
import { openAvailability } from './availability';
import { BaseCalendarView, type CalendarOptions } from './calendar-base';
import type { TimeData } from './day-records';
import { type CycleRequest, FetchCycle, type FetchParameters } from './fetch-cycle';
import { readStoredTimes } from './stored-times';
import { TimesheetBar } from './timesheet-bar';

export interface EmployeeCalendarOptions extends CalendarOptions {
  /** None is the signed-in employee. */
  employeeNo?: number | null;
  employeeID?: string | null;
  isThirdParty?: boolean | null;
  /** The first week shown opens on its timesheet. */
  expandTimesheetSummary?: boolean;
}

const OBJECT_NAME = 'MyCalendar (Populate)';

/** The work of one employee; raises "dataBound" whenever the lists and counts beside the calendar are there. */
export class CalendarView extends BaseCalendarView {
  assignedCollection = new TimeCollection();
  overdueCollection = new TimeCollection();
  opportunityCollection = new OpportunityCollection();
  opportunityCount = 0;
  employeeNo?: number | null;
  employeeID?: string | null;
  isThirdParty?: boolean | null;
  /** The user is still to be told that not everything is shown. */
  maxCalendarItemsReached = false;
  readonly maxCalendarItemsDisplayed = AppModel.featureNumber('Max_CalendarItems_Displayed');
  readonly maxOpportunitiesDisplayed = AppModel.featureNumber('Max_Opportunities_Displayed');
  readonly opportunitiesAllowed = connection.isOnline() && UserModel.HasPermission('SL_View_Opportunities');
  /** The assignments that were taken along for offline work. */
  sourceTimes: SJAModel[] = [];
  /** Only where the week has a list of cards. */
  readonly #timesheet?: TimesheetBar;
  readonly #offers = this.own(new LatestRequest());
  readonly #cycle = this.own(new FetchCycle(this, OBJECT_NAME));

  constructor({ employeeNo, employeeID, isThirdParty, expandTimesheetSummary, ...options }: EmployeeCalendarOptions) {
    super(options);
    Object.assign(this, { employeeNo, employeeID, isThirdParty });
    if (options.Mobile) this.#timesheet = this.own(new TimesheetBar(this, expandTimesheetSummary));
    this.on('dateChanging', () => AppModel.set('Schedule_selectedJobNo', null));
    this.listenTo(EventDispatcher, 'sortAndFilterChanged', (JobNo, SortByID) =>
      AppModel.set({ Schedule_selectedJobNo: JobNo, Schedule_selectedSortID: SortByID }),
    );
    this.listenTo(EventDispatcher, 'getJobNoAndSortID', answer =>
      answer(AppModel.get('Schedule_selectedJobNo'), AppModel.get('Schedule_selectedSortID')),
    );
  }

  override showAddNewTaskButton() {
    return mayAddTask();
  }

  override dayArea() {
    const list = super.dayArea();
    return connection.isOnline() && this.#timesheet ? this.#timesheet.drawBelow(list) : list;
  }

  override isMarked(day: Dayjs) {
    return super.isMarked(day) || Boolean(this.#timesheet?.isAboutWeek);
  }

  override unavailabilityClicked() {
    if (UserModel.HasPermission('Edit_Schedule_Availability')) void openAvailability(this.employeeNo);
  }

  setEmployeeNo(employeeNo: number, employeeName: string, employeeID: string, isThirdParty: boolean) {
    Object.assign(this, { employeeNo, employeeID, isThirdParty });
    void this.populate();
    this.#timesheet?.timesheetSummaryView.setEmployee(employeeNo, employeeName);
  }

  async populate(force = false) {
    if (this.weekViewTimeList && !connection.isOnline()) {
      const stored = await readStoredTimes();
      if (!stored) return;
      Object.assign(this, stored);
    }
    const isOver = this.populateRecords(force);
    if (connection.isOnline()) this.#timesheet?.refresh();
    await isOver;
  }

  async populateRecords(force = false) {
    const isOnline = connection.isOnline();
    const isDrawn = await this.#cycle.run(this.#employee, force, parameters =>
      isOnline ? this.#request(parameters) : this.#select(),
    );
    if (isDrawn) await this.#warnOfLimits();
  }

  get #employee() {
    return Number(this.employeeNo) > 0 ? { EmployeeNo: Number(this.employeeNo) } : {};
  }

  #request(query: FetchParameters): CycleRequest[] {
    this.sourceScheduledTimes = [];
    this.refreshScheduledCollection();
    this.assignedCollection.reset();
    this.overdueCollection.reset();
    this.opportunityCount = 0;
    return [
      {
        answer: callService('GET', 'calendar/', { query: { ...query } }),
        take: answer => this.#takeTimes(answer as TimeData[]),
        whatHappened: 'An error occurred while fetching calendar times.',
      },
      {
        answer: callService('GET', 'opportunity/count/', { query: this.#employee }),
        take: answer => this.#takeCount(answer as { OpportunitiesCount: number }),
        whatHappened: 'An error occurred while fetching oppportunity count.',
      },
    ];
  }

  #takeTimes(times: TimeData[]) {
    this.#checkLimit(times.length);
    this.sourceScheduledTimes = times;
    const ofKind = (isOfKind: (time: { attributes: TimeData }) => boolean) =>
      times.filter(attributes => isOfKind({ attributes }));
    this.overdueCollection.reset(ofKind(timeBase.IsOverdueAssignment));
    this.assignedCollection.reset(ofKind(timeBase.IsUnscheduledAssignment));
  }

  #takeCount({ OpportunitiesCount: count }: { OpportunitiesCount: number }) {
    const most = this.maxOpportunitiesDisplayed;
    this.opportunityCount = most > 0 ? Math.min(count, most) : count;
  }

  #checkLimit(count: number) {
    if (count >= this.maxCalendarItemsDisplayed) this.maxCalendarItemsReached = true;
  }

  #select(): CycleRequest[] {
    const { sourceTimes } = this;
    const assigned = new TimeCollection([], { sourceTimes });
    const overdue = new TimeCollection([], { sourceTimes });
    return [
      {
        answer: Promise.all([assigned.fetchUnscheduled(), overdue.fetchOverdue()]),
        take: () => this.#takeSelection(assigned, overdue),
        whatHappened: 'An error occurred while fetching overdue times.',
      },
    ];
  }

  #takeSelection(assigned: TimeCollection, overdue: TimeCollection) {
    this.assignedCollection = assigned;
    this.overdueCollection = overdue;
    this.#checkLimit(assigned.length);
    this.#checkLimit(overdue.length);
    if (!this.maxCalendarItemsReached) return;
    const held = new Set(this.sourceScheduledTimes.map(({ PK }) => PK));
    this.sourceScheduledTimes.push(...overdue.toJSON().filter(({ PK }) => !held.has(PK as number)));
  }

  /** Brings the offers themselves; false when they are not, or no longer, those to be shown. */
  async populateOpportunities() {
    const { employeeNo } = this;
    const offers = new OpportunityCollection();
    const answer = await this.#offers.ask(() => offers.fetch({ data: this.#employee }), {
      objectName: OBJECT_NAME,
      whatHappened: 'An error occurred while fetching opportunities.',
      isForPage: true,
    });
    if (!answer || employeeNo !== this.employeeNo) return false;
    this.opportunityCollection = offers;
    this.opportunityCount = offers.length;
    return true;
  }

  /** Of many offers first; that warning is followed by the one of the limit. */
  async #warnOfLimits() {
    if (this.maxCalendarItemsReached) AppModel.set('MaxCalendarItemsReached', true);
    const { warning } = this.#mayGetOpportunities() ? await countOpportunities(this.#thresholdOptions) : {};
    if (!this.el.isConnected) return; // the user has gone on meanwhile
    if (warning) warning.show();
    else if (this.maxCalendarItemsReached) await tellCalendarLimit();
    this.maxCalendarItemsReached = false;
  }

  get #thresholdOptions() {
    return { employeeNo: this.employeeNo, isFromDesktop: !this.weekViewTimeList };
  }

  /** Without an employee's number the route has counted already. */
  #mayGetOpportunities() {
    const isCounted = !AppModel.get('calendarEmployeeNo') && this.weekViewTimeList;
    return this.opportunitiesAllowed && !isCounted && !this.#worksForOthers();
  }

  #worksForOthers() {
    if (this.employeeID) return this.isThirdParty;
    return AppModel.get('calendarEmployeeID') ? AppModel.get('isThirdParty') : UserModel.IsThirdPartyEmployee();
  }
}
