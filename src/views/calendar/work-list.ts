import { View } from '../../lib/view';
import { type TimeList, timeCollectionSortAndfilter } from '../../models/time-list-order';
import { reportButton } from '../../services/app-action-log';
import { FilterCalendarDialog } from './filter-calendar';
import { ContextMenuTimeList, type ContextMenuTimeListOptions } from './time-list';
import template from './work-list.tpl';

/** Whose records the list shows; the choice of job and order outlives both. */
export interface WorkListOwner {
  selectedJobNo?: number | null;
  selectedSortID?: string | null;
  /** Reads the choice made last, and gives all records, of whatever job. */
  preparingForFilterJobs(): TimeList;
  /** Keeps the choice for the next time. */
  choiceMade(JobNo?: number | null, SortByID?: string | null): void;
  btnAddNewTask_click?(): void;
  /** Stands in place of cards. */
  readonly emptyText?: string;
}

export type WorkListData = Pick<
  WorkList,
  'owner' | 'timeList' | 'isAddOffered' | 'jobName' | 'btnFilterJobs_click' | 'btnDelete_click'
>;

/** As listed last: a filter outlives the last work of its job, and the page. */
const jobNames = new Map<number, string>();

/** Time cards in the order that the user wants, below the buttons that change it; one job can be picked out. */
export class WorkList extends View {
  readonly timeList: ContextMenuTimeList;
  isAddOffered = false;
  /** Set while only one job's work is shown. */
  jobName?: string;
  /** How the log calls the page and its two buttons. */
  protected readonly logged = { place: 'Calendar', filter: 'Filter Jobs', clear: 'Delete Filter Options' };

  constructor(
    readonly owner: WorkListOwner,
    options?: ContextMenuTimeListOptions,
  ) {
    super();
    this.el.className = 'work-list';
    this.timeList = this.own(new ContextMenuTimeList(options));
  }

  render() {
    this.draw(template(this));
  }

  sortAndfiltercollection(collection: TimeList, JobNo?: number | null, SortByID?: string | null) {
    const { list, selectedJob } = timeCollectionSortAndfilter(collection, JobNo, SortByID);
    if (selectedJob) jobNames.set(Number(JobNo), selectedJob);
    this.jobName = Number(JobNo) > 0 ? (jobNames.get(Number(JobNo)) ?? '') : undefined;
    this.timeList.setCollection(list);
    this.timeList.render();
    this.owner.choiceMade(JobNo, SortByID);
    this.render();
  }

  /** Shows the owner's records as they are now, by the choice made last. */
  refill() {
    const collection = this.owner.preparingForFilterJobs();
    this.sortAndfiltercollection(collection, this.owner.selectedJobNo, this.owner.selectedSortID);
  }

  btnFilterJobs_click() {
    reportButton(this.logged.place, this.logged.filter);
    const collection = this.owner.preparingForFilterJobs();
    const { selectedJobNo, selectedSortID } = this.owner;
    const callback = (JobNo: number, SortByID?: string | null) =>
      this.sortAndfiltercollection(this.owner.preparingForFilterJobs(), JobNo, SortByID);
    new FilterCalendarDialog({ collection, selectedJobNo, selectedSortID, callback }).show();
  }

  btnDelete_click() {
    reportButton(this.logged.place, this.logged.clear);
    const collection = this.owner.preparingForFilterJobs();
    this.sortAndfiltercollection(collection, 0, this.owner.selectedSortID);
  }
}
