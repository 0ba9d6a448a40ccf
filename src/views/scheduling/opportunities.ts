import { sameKey } from '../../lib/address';
import { AppModel } from '../../models/app';
import { OpportunityCollection } from '../../models/opportunity';
import { UserModel } from '../../models/user';
import { reportButton } from '../../services/app-action-log';
import { EventDispatcher } from '../../services/event-dispatcher';
import { LatestRequest } from '../../services/latest-request';
import { callService } from '../../services/web-service';
import { WorkList, type WorkListOwner } from '../calendar/work-list';
import { pickEmployee } from '../common/filter-employee';
import { PageView } from '../common/page';
import { EmployeeProfileDialog } from '../employee/employeeprofile-dialog';
import template from './opportunities.tpl';

interface OpportunitiesOptions {
  collection: OpportunityCollection;
  /** None is the user. */
  EmployeeNo?: number | null;
  EmployeeName?: string;
  DisplayEmployeeSelector?: boolean;
}

class OpportunityList extends WorkList {
  protected override readonly logged = {
    place: 'Opportunities',
    filter: 'FilterJobs',
    clear: 'Delete Opportunity',
  };
}

/** All work that is on offer to one employee. */
export class OpportunitiesPage extends PageView implements WorkListOwner {
  override headerConfig = { backBtn: true, mailBtn: false };
  readonly isSelectorShown: boolean;
  readonly list = this.own(new OpportunityList(this));
  selectedJobNo?: number | null;
  selectedSortID?: string | null;
  #collection: OpportunityCollection;
  #employeeNo?: number | null;
  #employeeName: string;
  readonly #offers = this.own(new LatestRequest());
  readonly #counts = this.own(new LatestRequest());

  constructor({ collection, EmployeeNo, EmployeeName = '', DisplayEmployeeSelector }: OpportunitiesOptions) {
    super();
    this.#collection = collection;
    this.#employeeNo = Number(EmployeeNo) > 0 ? EmployeeNo : UserModel.get('Employee')?.get('PK');
    this.#employeeName = EmployeeName;
    this.isSelectorShown = Boolean(DisplayEmployeeSelector && AppModel.get('OnlineState'));
    this.listenTo(EventDispatcher, 'timeUpdated', this.populate);
  }

  render() {
    this.#show(this.#collection);
  }

  #show(collection: OpportunityCollection) {
    this.#collection = collection;
    AppModel.set('OpportunitiesCount', collection.length);
    this.list.refill();
  }

  get shownEmployee() {
    const user = UserModel.get('Employee');
    return sameKey(this.#employeeNo, user?.id) ? (user?.fullName() ?? '') : this.#employeeName;
  }

  preparingForFilterJobs() {
    this.selectedJobNo = AppModel.get('Opportunity_selectedJobNo');
    this.selectedSortID = AppModel.get('Opportunity_selectedSortID');
    return this.#collection;
  }

  choiceMade(JobNo: number | null = null, SortByID: string | null = null) {
    AppModel.set({ Opportunity_selectedJobNo: JobNo, Opportunity_selectedSortID: SortByID });
    this.draw(template(this));
  }

  async populate() {
    const collection = new OpportunityCollection();
    const answer = await this.#offers.ask(() => collection.fetch({ data: { EmployeeNo: this.#employeeNo } }), {
      objectName: 'Opportunities Page (populate)',
      whatHappened: 'An error occurred while fetching opportunities.',
      goesBack: true,
    });
    if (answer) this.#show(collection);
  }

  async refreshTimeCounts() {
    const query = { EmployeeNo: this.#employeeNo };
    const answer = await this.#counts.ask(() => callService('GET', 'timecollectionscount/', { query }), {
      objectName: 'Opportunities Page (refreshTimeCounts)',
      whatHappened: 'An error occurred while fetching TimeCollections Counts.',
      goesBack: true,
    });
    if (!answer) return;
    const { OverdueCount, UnscheduledCount } = answer as { OverdueCount: number; UnscheduledCount: number };
    AppModel.set({ OverdueCount, UnscheduledCount });
  }

  openEmployeePicker() {
    reportButton('Opportunities', 'Open Employee Picker');
    pickEmployee({
      callback: (name, employeeNo) => {
        if (name) this.setEmployeeNo(employeeNo, name);
      },
    });
  }

  setEmployeeNo(employeeNo: number, employeeName: string) {
    if (!(employeeNo > 0) || sameKey(employeeNo, this.#employeeNo)) return;
    this.#employeeNo = employeeNo;
    this.#employeeName = employeeName;
    AppModel.set({ calendarEmployeeNo: employeeNo, calendarEmployeeName: employeeName });
    this.choiceMade();
    void this.populate();
    void this.refreshTimeCounts();
  }

  showEmployeeProfile() {
    const employeeNo = this.#employeeNo;
    reportButton('Opportunities', 'Show Employee Profile', `EmployeeNo=${employeeNo}.`);
    new EmployeeProfileDialog({ employeeNo }).show();
  }
}
