/*
 * Carries a page that lists one kind of work for one employee, the user unless another is chosen.
 * A subclass supplies the texts, the tab whose filter is kept, the name of its count and the way
 * to fetch. Both the collection given at first and each fetched one pass through #show, which
 * keeps it, stores its length and refills the list view; the list view then draws the page through
 * choiceMade. A change of employee clears the filter and fetches the list and the counts side by
 * side.
 */
import { type Query, sameKey } from '../../lib/address';
import { connection } from '../../lib/connection';
import { AppModel, type CalendarTab } from '../../models/app';
import type { TimeList } from '../../models/time-list-order';
import { UserModel } from '../../models/user';
import { reportButton } from '../../services/app-action-log';
import { EventDispatcher } from '../../services/event-dispatcher';
import { LatestRequest } from '../../services/latest-request';
import { callService } from '../../services/web-service';
import { keepChoice, keptChoice } from '../calendar/kept-choice';
import { WorkList, type WorkListOwner } from '../calendar/work-list';
import { pickEmployee } from '../common/filter-employee';
import { PageView } from '../common/page';
import template from './employee-list.tpl';

interface EmployeeListOptions<List extends TimeList = TimeList> {
  collection: List;
  /** None is the user. */
  EmployeeNo?: number | null;
  EmployeeName?: string;
  DisplayEmployeeSelector?: boolean;
}

interface Counts {
  OverdueCount: number;
  UnscheduledCount: number;
  OpportunitiesCount: number;
}

/** One kind of an employee's work on a page of its own, sorted and filtered as on the calendar's tab. */
export abstract class EmployeeListPage<List extends TimeList = TimeList> extends PageView implements WorkListOwner {
  override headerConfig = { backBtn: true, mailBtn: false };
  abstract readonly heading: string;
  /** What the logs call the page. */
  protected abstract readonly place: string;
  /** What could not be fetched, in a failure's message. */
  protected abstract readonly subject: string;
  /**
   * Names the tab under which filter and sorting are kept, so the page and the calendar's tab
   * share one choice.
   */
  protected abstract readonly tab: Exclude<CalendarTab, 'Schedule'>;
  protected abstract readonly countName: keyof Counts;
  readonly isSelectorShown: boolean;
  /**
   * createList runs before the subclass's own fields and the constructor's body, so an override
   * may build the list view but must not read heading, tab or the collection.
   */
  readonly list = this.own(this.createList());
  selectedJobNo?: number | null;
  selectedSortID?: string | null;
  #collection: List;
  #employeeNo?: number | null;
  #employeeName: string;
  readonly #work = this.own(new LatestRequest());
  /**
   * Separate from #work, because setEmployeeNo has both requests running at the same time.
   */
  readonly #counts = this.own(new LatestRequest());

  constructor({ collection, EmployeeNo, EmployeeName = '', DisplayEmployeeSelector }: EmployeeListOptions<List>) {
    super();
    this.#collection = collection;
    // A missing, zero, negative or non-numeric number falls back to the user's own key, which is
    // undefined while no employee is loaded.
    this.#employeeNo = Number(EmployeeNo) > 0 ? EmployeeNo : UserModel.get('Employee')?.get('PK');
    this.#employeeName = EmployeeName;
    this.isSelectorShown = Boolean(DisplayEmployeeSelector && connection.isOnline());
    this.listenTo(EventDispatcher, 'timeUpdated', this.populate);
  }

  /** Brings the list afresh; the one that is shown stays as it is. */
  protected abstract fetchList(data: Query, shown: List): Promise<List>;

  protected createList() {
    return new WorkList(this);
  }

  /**
   * The first showing uses the collection from the options and sends no request.
   */
  render() {
    this.#show(this.#collection);
  }

  /**
   * The collection must be in place before refill, which gets it through preparingForFilterJobs.
   * The stored count is the full length, whatever the filter hides.
   */
  #show(collection: List) {
    this.#collection = collection;
    AppModel.set(this.countName, collection.length);
    this.list.refill();
  }

  /**
   * The user's name comes from the user's model; for others the name given with the number is
   * used, which may be empty.
   */
  get shownEmployee() {
    const user = UserModel.get('Employee');
    return sameKey(this.#employeeNo, user?.id) ? (user?.fullName() ?? '') : this.#employeeName;
  }

  preparingForFilterJobs() {
    Object.assign(this, keptChoice(this.tab));
    return this.#collection;
  }

  choiceMade(JobNo?: number | null, SortByID?: string | null) {
    keepChoice(this.tab, JobNo, SortByID);
    this.draw(template(this));
  }

  async populate() {
    // Held in a local, so the callback asks for the employee of this call whenever it runs.
    const EmployeeNo = this.#employeeNo;
    const collection = await this.#work.ask(() => this.fetchList({ EmployeeNo }, this.#collection), {
      objectName: `${this.place} Page (populate)`,
      whatHappened: `An error occurred while fetching ${this.subject}.`,
      goesBack: true,
    });
    // A failed fetch leaves the shown list and its count as they were.
    if (collection) this.#show(collection);
  }

  /** The page itself knows best how long its own list is. */
  async refreshTimeCounts() {
    const query = { EmployeeNo: this.#employeeNo };
    const answer = await this.#counts.ask(() => callService('GET', 'timecollectionscount/', { query }), {
      objectName: `${this.place} Page (refreshTimeCounts)`,
      whatHappened: 'An error occurred while fetching TimeCollections Counts.',
      goesBack: true,
    });
    if (!answer) return;
    const { OverdueCount, UnscheduledCount, OpportunitiesCount } = answer as Counts;
    AppModel.set({ OverdueCount, UnscheduledCount, OpportunitiesCount });
    // Must follow the set above, which also writes this page's count. If the service says 8
    // overdue and the Overdue page holds 3, 3 remains.
    AppModel.set(this.countName, this.#collection.length);
  }

  openEmployeePicker() {
    reportButton(this.place, 'Open Employee Picker');
    pickEmployee({
      callback: (name, employeeNo) => {
        // Without a name the employee stays as it is.
        if (name) this.setEmployeeNo(employeeNo, name);
      },
    });
  }

  setEmployeeNo(employeeNo: number, employeeName: string) {
    // The negated comparison also turns away NaN, which employeeNo <= 0 would let through.
    // Choosing the shown employee again sends nothing.
    if (!(employeeNo > 0) || sameKey(employeeNo, this.#employeeNo)) return;
    this.#employeeNo = employeeNo;
    this.#employeeName = employeeName;
    AppModel.set({ calendarEmployeeNo: employeeNo, calendarEmployeeName: employeeName });
    // Called without arguments to clear filter and sorting before the new list comes, since the
    // last employee's job may not occur in it.
    this.choiceMade();
    void this.populate();
    // Either answer may come first: both paths write the list's own length last, so the page's
    // count ends right in both orders.
    void this.refreshTimeCounts();
  }

  async showEmployeeProfile() {
    // Read before the import is awaited, so the dialog opens for the employee that was logged even
    // if another is chosen meanwhile.
    const employeeNo = this.#employeeNo;
    reportButton(this.place, 'Show Employee Profile', `EmployeeNo=${employeeNo}.`);
    const { EmployeeProfileDialog } = await import('../employee/employeeprofile-dialog');
    new EmployeeProfileDialog({ employeeNo }).show();
  }
}
