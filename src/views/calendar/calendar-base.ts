import dayjs, { type Dayjs } from 'dayjs';
import { clock } from '../../lib/clock';
import { connection } from '../../lib/connection';
import { View } from '../../lib/view';
import { AppModel } from '../../models/app';
import { TimeCollection } from '../../models/time-collection';
import { LocalizedStrings } from '../../nls/localized-strings';
import { EventDispatcher } from '../../services/event-dispatcher';
import { FormatDate } from '../../services/format';
import { showDatePicker } from '../../services/pickers';
import { addNewTask } from './add-task';
import template, { type DayCell } from './calendar-base.tpl';
import { iconStacks, isOnDate, recordsOfDays, type TimeData } from './day-records';
import { firstDate, keyOf, Scheduler, type ViewName } from './scheduler';
import { WorkList, type WorkListOwner } from './work-list';
import './calendar.css';

export interface CalendarOptions {
  /** The week has a list of the selected day's cards, in place of columns of times. */
  Mobile?: boolean;
  /** The first date shown, today without one. */
  date?: string | null;
  /** "week", or else the month. */
  view?: string | null;
  /** Both are for the list of cards. */
  HideStoreInfo?: boolean;
  SecurityCheckAssignments?: boolean;
}

type ChoiceAnswer = (JobNo?: number | null, SortByID?: string | null) => void;

/** Up to this width a day has room for one picture of all its work. */
const COMPACT_MAX_PX = 700;

/**
 * A calendar by month and week; whose records it shows is up to its subclass.
 * Raises "dateChanging" before the user moves to another date, and "viewChanged"(name) once another view is drawn.
 * On the event bus it asks with "getJobNoAndSortID"(answer) and tells with "sortAndFilterChanged"(JobNo, SortByID).
 */
export abstract class BaseCalendarView extends View implements WorkListOwner {
  /** As received, for the whole fetch window. */
  sourceScheduledTimes: TimeData[] = [];
  /** The records of the selected day. */
  readonly scheduledCollection = new TimeCollection();
  /** What the list of cards shows: also work that began the day before. */
  weekCollection = new TimeCollection();
  readonly weekViewTimeList?: WorkList;
  selectedJobNo?: number | null;
  selectedSortID?: string | null;
  currentViewName?: ViewName;
  /** The records of the fetch window could not be had. */
  hasFailed = false;
  #scheduler: Scheduler;

  constructor({ Mobile = false, date, view, ...listOptions }: CalendarOptions) {
    super();
    this.el.className = 'calendar';
    const firstWeekday = AppModel.featureNumber('First_Day_Of_Week', 1) - 1;
    this.#scheduler = new Scheduler(firstDate(date, clock.now()), view === 'week' ? 'week' : 'month', firstWeekday);
    if (Mobile) this.weekViewTimeList = this.own(new WorkList(this, listOptions));
  }

  /** Fills `sourceScheduledTimes` for what is shown, then has it drawn; `force` also when it is held already. */
  abstract populate(force?: boolean): Promise<void>;

  /** Whether the list of cards offers to add something. */
  showAddNewTaskButton() {
    return false;
  }

  get failureText() {
    return this.hasFailed ? LocalizedStrings.MobileClient_Views.CalendarView_LoadFailed : '';
  }

  get emptyText() {
    if (this.weekCollection.length) return '';
    return this.failureText || LocalizedStrings.MobileClient_Views.CalendarView_NothingPlanned;
  }

  /** What stands below the days of a week. */
  dayArea(): unknown {
    return this.weekViewTimeList?.el;
  }

  /** Whether what stands below the days is about this one. */
  isMarked(day: Dayjs) {
    return day.isSame(this.#scheduler.date, 'day');
  }

  /** A tap on the picture of a day on which the employee is unavailable. */
  unavailabilityClicked() {}

  getScheduler() {
    return this.#scheduler;
  }

  getDateFetchParameters() {
    return this.#scheduler.fetchWindow;
  }

  render() {
    this.#bind(this.#scheduler.date, this.#scheduler.viewName);
  }

  /** Fits the days to the width; the cards stay, since a phone's browser changes its height while they are scrolled. */
  resize() {
    this.#draw();
  }

  #bind(date: Dayjs, viewName: ViewName) {
    this.#scheduler = new Scheduler(date, viewName, this.#scheduler.firstWeekday);
    this.#draw();
    void this.populate();
  }

  renderTimes() {
    const { date, viewName } = this.#scheduler;
    if (this.#hasDayList) {
      const [ofDay] = recordsOfDays(this.sourceScheduledTimes, [date]);
      this.weekCollection = new TimeCollection(ofDay);
      this.weekViewTimeList?.refill();
    }
    this.#draw();
    if (viewName === this.currentViewName) return;
    this.currentViewName = viewName;
    this.trigger('viewChanged', viewName);
  }

  refreshScheduledCollection() {
    if (this.#hasDayList && !connection.isOnline()) {
      this.getJobNoAndSortID(JobNo => this.sortAndfiltercollection(JobNo, 'optTime'));
    }
    this.scheduledCollection.reset(this.sourceScheduledTimes.filter(time => isOnDate(time, this.#scheduler.date)));
  }

  get #hasDayList() {
    return Boolean(this.weekViewTimeList) && this.#scheduler.viewName === 'week';
  }

  #draw() {
    if (this.weekViewTimeList) this.weekViewTimeList.isAddOffered = this.showAddNewTaskButton();
    this.draw(template(this, this.#dayCells()));
  }

  #dayCells(): DayCell[] {
    const { date, days } = this.#scheduler;
    const isCompact = this.el.clientWidth <= COMPACT_MAX_PX;
    const today = clock.now();
    const records = recordsOfDays(this.sourceScheduledTimes, days);
    return days.map((day, index) => ({
      day,
      records: records[index],
      ...iconStacks(records[index], isCompact),
      isOutside: !day.isSame(date, 'month'),
      isToday: day.isSame(today, 'day'),
      isSelected: this.isMarked(day),
    }));
  }

  _navigateSchedulerDate(steps: -1 | 0 | 1) {
    const { date, viewName } = this.#scheduler;
    this.#moveTo(steps ? date.add(steps, viewName) : dayjs(clock.now()));
  }

  _navigateSchedulerView(viewName: ViewName) {
    if (viewName !== this.#scheduler.viewName) this.#bind(this.#scheduler.date, viewName);
  }

  async openDatePicker() {
    const date = await showDatePicker(FormatDate(this.#scheduler.date));
    if (date && this.weekViewTimeList) this.#moveTo(dayjs(date));
    else if (date) this.#bind(dayjs(date), this.#scheduler.viewName);
  }

  /** On a phone a day of the month opens its week, where the cards are. */
  schedulerSlotClicked({ target }: Event, date: Dayjs) {
    if ((target as Element).closest('.unavailabilityIconStack.tccIconUnavailability')) {
      return this.unavailabilityClicked();
    }
    this.#moveTo(date, this.weekViewTimeList ? 'week' : undefined);
  }

  #moveTo(date: Dayjs, viewName = this.#scheduler.viewName) {
    this.trigger('dateChanging');
    this.#bind(date, viewName);
  }

  btnAddNewTask_click() {
    const { date } = this.#scheduler;
    addNewTask(date, `#travel?begindate=${keyOf(date)}`);
  }

  getJobNoAndSortID(answer: ChoiceAnswer) {
    EventDispatcher.trigger('getJobNoAndSortID', answer);
  }

  preparingForFilterJobs() {
    this.getJobNoAndSortID((JobNo, SortByID) => {
      this.selectedJobNo = JobNo;
      this.selectedSortID = SortByID;
    });
    return this.weekCollection;
  }

  sortAndfiltercollection(JobNo?: number | null, SortByID?: string | null) {
    this.weekViewTimeList?.sortAndfiltercollection(this.weekCollection, JobNo, SortByID);
  }

  choiceMade(JobNo?: number | null, SortByID?: string | null) {
    EventDispatcher.trigger('sortAndFilterChanged', JobNo, SortByID);
  }
}
