/*
 * Shows work as a list for one day, or one of three lists that have no day, and lets the user move
 * between tabs and days. The chosen tab lives in AppModel, and the drawing, the counts and the
 * fetches go by it. A tab click stores the tab, draws, fetches a fresh collection, puts it in
 * #lists and refills the list view. The list view gets its collection and filter from
 * preparingForFilterJobs, and choiceMade keeps a new choice and draws again.
 */
import dayjs, { type Dayjs } from 'dayjs';
import { clock } from '../../lib/clock';
import { connection } from '../../lib/connection';
import { AppModel, type CalendarTab } from '../../models/app';
import { OpportunityCollection } from '../../models/opportunity';
import { TimeCollection } from '../../models/time-collection';
import { UserModel } from '../../models/user';
import { application } from '../../services/application';
import type { AskOptions } from '../../services/ask';
import { EventDispatcher } from '../../services/event-dispatcher';
import { FormatDate, MinDate } from '../../services/format';
import { LatestRequest } from '../../services/latest-request';
import { showDatePicker } from '../../services/pickers';
import { pages } from '../../services/screen';
import { addNewTask, mayAddTask } from '../calendar/add-task';
import { dayText } from '../common/day-text';
import { PageView } from '../common/page';
import { OpportunityThresholdDialog } from '../shell/calendar-warnings';
import { NewVersionDialog } from '../shell/new-version';
import './calendar-old.css';
import type { TabbedPage } from '../calendar/calendar-page.tpl';
import { keepChoice, keptChoice } from '../calendar/kept-choice';
import { firstDate, keyOf } from '../calendar/scheduler';
import { WorkList, type WorkListOwner } from '../calendar/work-list';
import template from './calendar-old.tpl';

interface OldCalendarOptions {
  /** The work of the day shown first. */
  scheduleCollection: TimeCollection;
  overdueCollection: TimeCollection;
  unscheduledCollection: TimeCollection;
  opportunitiesCount: number;
}

/**
 * The satisfies check makes a CalendarTab without a message a compile error.
 */
const FAILURES = {
  Schedule: {
    objectName: 'Schedule Assignments (displaySchedule)',
    whatHappened: 'An error occurred while fetching Schedule Collection.',
  },
  Overdue: {
    objectName: 'Overdue Assignments (displayOverdue)',
    whatHappened: 'An error occurred while fetching Overdue Assignments.',
  },
  Unscheduled: {
    objectName: 'My Assignments (displayUnscheduled)',
    whatHappened: 'An error occurred while fetching Unschedule Collection.',
  },
  Opportunity: {
    objectName: 'Opportunity (displayOpportunity)',
    whatHappened: 'An error occurred while fetching Opportunity Collection.',
  },
} satisfies Record<CalendarTab, AskOptions>;

/**
 * Replaces the Schedule entry when the fetch follows a change of day, so that the two causes can
 * be told apart.
 */
const DATE_FAILURE = {
  objectName: 'Schedule Assignments (updateCurrentDate)',
  whatHappened: 'An error occurred while fetching Schedule Assignments.',
};

/** The earlier calendar: one day at a time as a list, beside the lists of work without a day. */
export class CalendarPage extends PageView implements WorkListOwner, TabbedPage {
  currentDate = firstDate(AppModel.get('calendarDisplayDate'), clock.now());
  selectedJobNo?: number | null;
  selectedSortID?: string | null;
  /**
   * The list view gets the page while it is still being built: #lists is filled only in the
   * constructor's body, so nothing may refill the list before that.
   */
  readonly timeListView = this.own(new WorkList(this));
  /**
   * Read once as the page is made; a connection that comes or goes later does not change it.
   */
  readonly opportunitiesAllowed = connection.isOnline() && UserModel.HasPermission('SL_View_Opportunities');
  readonly #lists: Record<Exclude<CalendarTab, 'Opportunity'>, TimeCollection> & { Opportunity: OpportunityCollection };
  /** Also knows how many offers there are. */
  readonly #threshold = new OpportunityThresholdDialog();
  readonly #work = this.own(new LatestRequest());

  constructor(options: OldCalendarOptions) {
    super();
    this.#lists = {
      Schedule: options.scheduleCollection,
      Overdue: options.overdueCollection,
      Unscheduled: options.unscheduledCollection,
      Opportunity: new OpportunityCollection(),
    };
    // Must be set before the first render, as #firstTab counts the offers by this number.
    this.#threshold.opportunitiesCount = options.opportunitiesCount;
    this.listenTo(EventDispatcher, 'timeUpdated', () => this.timeListTabClicked(this.defaultTab));
    this.listenTo(EventDispatcher, 'refreshOpportunitiesCount', this.refreshOpportunitiesCount);
    this.listenTo(EventDispatcher, 'scroll', () => {
      // A hidden page must not overwrite the position with another page's scrolling; #shown reads
      // it back.
      if (!this.el.hidden) AppModel.set('calendarScrollPos', scrollY);
    });
    this.listenTo(pages, 'shown', page => {
      if (page === this) this.#shown();
    });
  }

  get defaultTab() {
    return AppModel.get('SelectedTab') || 'Schedule';
  }

  /**
   * Offers are counted by the dialog's number, because their collection stays empty until that tab
   * is fetched. The other tabs count what is loaded.
   */
  countOf(tab: CalendarTab) {
    return tab === 'Opportunity' ? this.#threshold.opportunitiesCount : this.#lists[tab].length;
  }

  /**
   * Empty unless the count is over the threshold. With a limit of 10, a count of 9 that is over
   * the threshold gives 'near', and 10 or more gives 'alert'.
   */
  get offerWarning() {
    if (!this.#threshold.isOpportunityCountOverThreshold()) return '';
    return this.countOf('Opportunity') >= this.#threshold.limit ? 'alert' : 'near';
  }

  /**
   * The tab is stored first, as #fillList reads it back through defaultTab. Three lists came with
   * the options and show without a request; the offers have to be fetched.
   */
  render() {
    const tab = this.#firstTab();
    AppModel.set('SelectedTab', tab);
    if (tab === 'Opportunity') void this.timeListTabClicked(tab);
    else this.#fillList();
  }

  /**
   * With no tab stored, or with Opportunity stored while offline, the first list that has work
   * wins, and Schedule if none has. Online, a stored Overdue tab is left once it is empty: 0
   * overdue and 3 unscheduled open Unscheduled. Offline it stays, even when empty.
   */
  #firstTab(): CalendarTab {
    const last = AppModel.get('SelectedTab');
    const isOnline = connection.isOnline();
    const firstOf = (...tabs: CalendarTab[]) => tabs.find(tab => this.countOf(tab) > 0) ?? 'Schedule';
    if (!last || (last === 'Opportunity' && !isOnline)) {
      return this.opportunitiesAllowed
        ? firstOf('Overdue', 'Unscheduled', 'Opportunity')
        : firstOf('Overdue', 'Unscheduled');
    }
    return isOnline && last === 'Overdue' ? firstOf('Overdue', 'Unscheduled') : last;
  }

  /**
   * At most one dialog opens: the prompt for a new version returns early, so the warning about
   * offers waits for a later showing.
   */
  #shown() {
    scrollTo(0, Number(AppModel.get('calendarScrollPos')));
    if (!connection.isOnline()) return;
    if (AppModel.get('PromptForNewVersion')) {
      AppModel.set('PromptForNewVersion', false);
      return new NewVersionDialog().show();
    }
    // Only a stored false lets the warning appear; an unset value counts as already warned.
    const isWarned = AppModel.get('OpportunityThresholdWarningDisplayed') !== false;
    if (!isWarned && this.#threshold.isOpportunityCountOverThreshold()) this.#threshold.show();
  }

  /** Shows a tab as it is at the web service now. */
  async timeListTabClicked(tab: CalendarTab, failure: AskOptions = FAILURES[tab]): Promise<void> {
    // Stored and drawn before the request, so the tab bar changes at once while the answer is on
    // its way.
    AppModel.set('SelectedTab', tab);
    this.draw(template(this));
    const lists = await this.#work.ask(() => this.#fetch(tab), {
      ...failure,
      isAskedOnce: true,
      afterLogin: () => application.VUVeruda.navigate('#calendar', { trigger: true, replace: true }),
    });
    // Without an answer the old lists stay, and no other tab is tried.
    if (!lists) return;
    // The answer holds just the fetched tab's key, so the other collections are untouched.
    Object.assign(this.#lists, lists);
    // An emptied Overdue tab gives way to Unscheduled if that has entries, else to Schedule.
    // Neither of them meets this condition, so the method calls itself once at most.
    if (tab === 'Overdue' && !this.countOf(tab)) {
      return this.timeListTabClicked(this.countOf('Unscheduled') ? 'Unscheduled' : 'Schedule');
    }
    this.#fillList();
    if (tab === 'Opportunity') await this.refreshOpportunitiesCount();
  }

  async #fetch(tab: CalendarTab) {
    if (tab === 'Opportunity') {
      const Opportunity = new OpportunityCollection();
      await Opportunity.fetch();
      return { Opportunity };
    }
    // A new collection with the shown one's options is filled, so the shown list stays whole until
    // the answer is in.
    const list = new TimeCollection([], this.#lists[tab].options);
    if (tab === 'Schedule') await list.fetchDate(this.currentDate);
    else await (tab === 'Overdue' ? list.fetchOverdue() : list.fetchUnscheduled());
    return { [tab]: list };
  }

  #fillList() {
    const tab = this.defaultTab;
    this.timeListView.isAddOffered = (tab === 'Schedule' || tab === 'Unscheduled') && mayAddTask(null);
    this.timeListView.refill();
  }

  async refreshOpportunitiesCount() {
    if (await this.#threshold.refreshOpportunitiesCount()) this.draw(template(this));
  }

  preparingForFilterJobs() {
    Object.assign(this, keptChoice(this.defaultTab));
    return this.#lists[this.defaultTab];
  }

  choiceMade(JobNo?: number | null, SortByID?: string | null) {
    keepChoice(this.defaultTab, JobNo, SortByID);
    this.draw(template(this));
  }

  /** Work that has no day yet gets the earliest one, for the user to change. */
  btnAddNewTask_click() {
    addNewTask(this.defaultTab === 'Schedule' ? this.currentDate : dayjs(MinDate), null);
  }

  prevDay() {
    this.updateCurrentDate(this.currentDate.subtract(1, 'day'));
  }

  nextDay() {
    this.updateCurrentDate(this.currentDate.add(1, 'day'));
  }

  /**
   * No date, or the day already shown, sends no request.
   */
  async selectDate() {
    const date = await showDatePicker(FormatDate(this.currentDate));
    if (date && !this.currentDate.isSame(date, 'day')) this.updateCurrentDate(dayjs(date));
  }

  /**
   * The date must be set before the tab is fetched, because #fetch reads currentDate. The job
   * filter is dropped, as the new day may not have that job, and the page ends on Schedule
   * whichever tab was open.
   */
  updateCurrentDate(date: Dayjs) {
    this.currentDate = date;
    AppModel.set({ calendarDisplayDate: keyOf(date), Schedule_selectedJobNo: null });
    void this.timeListTabClicked('Schedule', DATE_FAILURE);
  }

  getLongDateFromSettings() {
    return dayText(this.currentDate, 'long');
  }
}
