/*
 * Joins a calendar and a work list behind four tabs and keeps their counts up to date.
 * CalendarView fetches the data and announces them with `dataBound`; the first time this page then
 * chooses a tab, later it refills the open list, and each time it draws the counts anew. Offers
 * are the exception: they are fetched when their tab is opened, or when the work or the employee
 * changes while it is open. Employee, date, view, tab and the choices for each list are kept in
 * AppModel, from which a page without options takes up where the last one stopped.
 */
import { sameKey } from '../../lib/address';
import { AppModel, type AppState, type CalendarTab, NO_SHOWN_EMPLOYEE } from '../../models/app';
import { UserModel } from '../../models/user';
import { LocalizedStrings } from '../../nls/localized-strings';
import { application, type HeaderConfig } from '../../services/application';
import { EventDispatcher } from '../../services/event-dispatcher';
import { pickEmployee } from '../common/filter-employee';
import { PageView } from '../common/page';
import { addNewTask, mayAddTask } from './add-task';
import { CalendarView } from './calendar';
import template from './calendar-page.tpl';
import { fitToWindow } from './fit-to-window';
import { keepChoice, keptChoice } from './kept-choice';
import { keyOf } from './scheduler';
import { chooseTab } from './tabs';
import { WorkList, type WorkListOwner } from './work-list';

export interface CalendarPageOptions {
  /** None of these: as the calendar was left. */
  employeeno?: string;
  EmployeeID?: string | null;
  isThirdParty?: boolean | null;
  date?: string;
  view?: string;
  tab?: CalendarTab | '';
  /** The week opens on its timesheet. */
  expandtimesheetsummary?: boolean;
  /** The user may see the calendars of others. */
  DisplayEmployeeSelector?: boolean | null;
  /** Of the other employee whose calendar is shown. */
  EmployeeName?: string | null;
}

/**
 * `satisfies` checks the names against CalendarTab, while `as const` keeps them as literals. They
 * become the AppModel keys below, such as Overdue_selectedJobNo.
 */
const TABS = ['Schedule', 'Unscheduled', 'Opportunity', 'Overdue'] as const satisfies CalendarTab[];

/** How each list is sorted and filtered. */
const NO_CHOICES = Object.fromEntries(
  TABS.flatMap(tab => [
    [`${tab}_selectedJobNo`, null],
    [`${tab}_selectedSortID`, null],
  ]),
) as Partial<AppState>;

type ShownEmployee = Pick<AppState, 'calendarEmployeeNo' | 'calendarEmployeeID' | 'isThirdParty'> & Partial<AppState>;

/** Another employee's work begins with everything, and with its own warnings. */
export const keepEmployee = (employee: ShownEmployee) =>
  AppModel.set({
    ...employee,
    OpportunityThresholdWarningDisplayed: false,
    MaxCalendarItemsReached: false,
    ...NO_CHOICES,
  });

/** Who may no longer see an employee's calendar comes back to the own one, not to the same refusal. */
export const forgetEmployee = () => AppModel.set(NO_SHOWN_EMPLOYEE);

/** Where users land after the login: the calendar, and behind tabs the work that is on no day of it. */
export class CalendarPage extends PageView implements WorkListOwner {
  override headerConfig: HeaderConfig = {
    title: LocalizedStrings['Strings_Kelterra.Application.Silverlight'].MainPage_MainMenu_MyCalendar_Title,
  };
  /**
   * Null, 0 and the user's own number all lead to the user's own name in shownEmployee.
   */
  employeeNo: number | null;
  employeeName: string | null;
  /**
   * Counts only for the first choice of a tab; afterwards defaultTab holds the open one.
   */
  readonly tab: CalendarTab | '';
  readonly DisplayEmployeeSelector: boolean;
  /** None until the first data are there. */
  defaultTab?: CalendarTab;
  /**
   * The job and order of the open tab, taken over from the kept choice whenever a list is
   * prepared.
   */
  selectedJobNo?: number | null;
  selectedSortID?: string | null;
  readonly calendarView: CalendarView;
  /**
   * Field initialisers run before the constructor's body, so the list receives a page that has no
   * calendarView yet and must not ask it for records while it is being built.
   */
  readonly timeListView = this.own(new WorkList(this));
  isListShown = false;

  constructor(options: CalendarPageOptions) {
    super();
    // '7' gives 7; an absent, blank or non-numeric value gives NaN or 0, and the number kept in
    // AppModel is used.
    this.employeeNo = Number(options.employeeno) || AppModel.get('calendarEmployeeNo');
    this.employeeName = options.EmployeeName ?? null;
    this.tab = options.tab ?? '';
    this.DisplayEmployeeSelector = Boolean(options.DisplayEmployeeSelector);
    // `??` lets an explicit false for isThirdParty stand, whereas `||` also passes over a blank
    // date or view. With no view given or kept the calendar opens on the week.
    this.calendarView = this.own(
      new CalendarView({
        Mobile: true,
        employeeNo: this.employeeNo,
        employeeID: options.EmployeeID ?? AppModel.get('calendarEmployeeID'),
        isThirdParty: options.isThirdParty ?? AppModel.get('isThirdParty'),
        date: options.date || AppModel.get('calendarDisplayDate'),
        view: options.view || AppModel.get('calendarView') || 'week',
        expandTimesheetSummary: options.expandtimesheetsummary,
      }),
    );
    this.listenTo(this.calendarView, 'dataBound', this.dataBound);
    this.listenTo(this.calendarView, 'refused', forgetEmployee);
    this.listenTo(this.calendarView, 'viewChanged', view => AppModel.set('calendarView', view));
    this.listenTo(EventDispatcher, 'timeUpdated', this.onTimeUpdated);
    fitToWindow(this);
  }

  /**
   * The frame is drawn first, so that the calendar's element has its place in the page when the
   * calendar renders.
   */
  render() {
    this.refreshTimeCounts();
    this.calendarView.render();
  }

  /** Draws the page around the calendar, with the counts as they are now. */
  refreshTimeCounts() {
    this.draw(template(this));
  }

  resizeCalendar() {
    if (!application.Authenticator.authenticating) this.calendarView.resize();
  }

  get opportunitiesAllowed() {
    return this.calendarView.opportunitiesAllowed;
  }

  /**
   * With user 42, number 7 gives the name that came with the employee, or blank if none did. Null
   * becomes 0 and gives the user's own name.
   */
  get shownEmployee() {
    const user = UserModel.get('Employee');
    if (Number(this.employeeNo) > 0 && !sameKey(this.employeeNo, user?.id)) return this.employeeName ?? '';
    return user?.fullName() ?? '';
  }

  /**
   * An assignment, a travel and an unavailability on the schedule count as 2. The offers' number
   * is one the calendar keeps apart from their collection, so it can be shown before the offers
   * are fetched.
   */
  countOf(tab: CalendarTab) {
    const { scheduledCollection, assignedCollection, opportunityCount, overdueCollection } = this.calendarView;
    if (tab === 'Schedule') {
      return scheduledCollection.models.filter(time => time.get('Type') !== 'Unavailability').length;
    }
    if (tab === 'Opportunity') return this.opportunitiesAllowed ? opportunityCount : 0;
    return (tab === 'Overdue' ? overdueCollection : assignedCollection).length;
  }

  /**
   * On the first data setDefaultTab fills the list itself. The offers' list is left alone, since
   * its records do not come with these data.
   */
  private dataBound() {
    const { date } = this.calendarView.getScheduler();
    if (!this.defaultTab) this.setDefaultTab();
    else if (this.#isOwnList) this.timeListView.refill(); // new records know nothing of the order and job chosen
    AppModel.set({ calendarDisplayDate: keyOf(date), calendarEmployeeNo: this.calendarView.employeeNo ?? null });
    this.refreshTimeCounts();
  }

  setDefaultTab() {
    this.timeListTabClicked(chooseTab(this.tab, AppModel.get('SelectedTab'), tab => this.countOf(tab) > 0));
  }

  /**
   * defaultTab is set before the list is filled, because preparingForFilterJobs picks the records
   * and the kept choice by it.
   */
  timeListTabClicked(tab: CalendarTab) {
    this.defaultTab = tab;
    AppModel.set('SelectedTab', tab);
    this.timeListView.isAddOffered = tab === 'Unscheduled' && mayAddTask();
    // Not awaited: the tab is marked as chosen at once, and the page is drawn again when the
    // offers are there.
    if (tab === 'Opportunity') void this.#fetchOpportunities();
    else if (tab === 'Schedule') this.isListShown = false;
    else this.#fillList();
    this.refreshTimeCounts();
    // Only after the drawing is the calendar no longer hidden, and a hidden element has no size to
    // measure.
    if (tab === 'Schedule') this.resizeCalendar();
  }

  #fillList() {
    this.isListShown = true;
    this.timeListView.refill();
  }

  /** What was shown before stays until they are there. */
  async #fetchOpportunities() {
    const isFetched = await this.calendarView.populateOpportunities();
    // False means that a newer fetch has overtaken this one. The tab is asked again because the
    // user may have gone to another while waiting.
    if (isFetched && this.defaultTab === 'Opportunity') this.#fillList();
    this.refreshTimeCounts();
  }

  /** The list below the tabs came with the calendar. */
  get #isOwnList() {
    return this.defaultTab === 'Unscheduled' || this.defaultTab === 'Overdue';
  }

  /**
   * Before the first data there is no tab and Schedule is assumed. The kept job and order are put
   * on the page, and the tab's records are handed back.
   */
  preparingForFilterJobs() {
    const tab = this.defaultTab ?? 'Schedule';
    const { scheduledCollection, assignedCollection, opportunityCollection, overdueCollection } = this.calendarView;
    Object.assign(this, keptChoice(tab));
    return {
      Schedule: scheduledCollection,
      Unscheduled: assignedCollection,
      Opportunity: opportunityCollection,
      Overdue: overdueCollection,
    }[tab];
  }

  /**
   * The failure text is about the calendar's data, so it would mislead on the offers' tab.
   */
  get emptyText() {
    return this.#isOwnList ? this.calendarView.failureText : '';
  }

  /**
   * Job 0 takes the filter away.
   */
  choiceMade(JobNo?: number | null, SortByID?: string | null) {
    keepChoice(this.defaultTab ?? 'Schedule', JobNo, SortByID);
  }

  btnAddNewTask_click() {
    addNewTask(this.calendarView.getScheduler().date, '#travel');
  }

  openEmployeePicker() {
    pickEmployee({
      allowInactiveOptions: true,
      callback: (name, ...employee) => {
        // Without a name nobody was picked and everything stays. The rest arrives as number, ID
        // and third-party flag, in the order setEmployeeNo expects.
        if (name) this.setEmployeeNo(name, ...employee);
      },
    });
  }

  setEmployeeNo(employeeName: string, employeeNo: number, employeeID: string, isThirdParty: boolean) {
    Object.assign(this, { employeeNo, employeeName });
    application.VUVeruda.navigate('#calendar', { replace: true }); // a way back leads to this employee, not to the link's
    keepEmployee({
      calendarEmployeeNo: employeeNo,
      calendarEmployeeName: employeeName,
      calendarEmployeeID: employeeID,
      isThirdParty,
    });
    // Must follow keepEmployee, which sets the choices of all tabs to null and would undo this
    // one.
    this.choiceMade(0);
    // Comes before the offers are fetched, since the calendar asks for them with the employee
    // number it holds.
    this.calendarView.setEmployeeNo(employeeNo, employeeName, employeeID, isThirdParty);
    if (this.defaultTab === 'Opportunity') void this.#fetchOpportunities();
    else if (this.#isOwnList) this.#fillList();
    this.refreshTimeCounts();
  }

  async showEmployeeProfile() {
    // The dialog's code is loaded only when a profile is opened.
    const { EmployeeProfileDialog } = await import('../employee/employeeprofile-dialog');
    const callback = (isAvailabilityChanged: boolean) => {
      if (isAvailabilityChanged) this.onTimeUpdated();
    };
    // `||` and not `??`, so that 0 leads to the user's own profile as null does.
    const employeeNo = this.employeeNo || UserModel.get('Employee')?.id;
    new EmployeeProfileDialog({ employeeNo, callback }).show();
  }

  /**
   * True makes the calendar ask again even for a month it already has. Offers are fetched only
   * while their tab is open, as opening it fetches them anyway.
   */
  onTimeUpdated() {
    void this.calendarView.populate(true);
    if (this.defaultTab === 'Opportunity') void this.#fetchOpportunities();
  }
}
