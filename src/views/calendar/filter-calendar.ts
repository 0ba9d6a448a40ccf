import { sameKey } from '../../lib/address';
import { SJAModel } from '../../models/assignment';
import type { JobInfo } from '../../models/information';
import { OpportunityCollection, OpportunityModel } from '../../models/opportunity';
import { VarnBaseDialog } from '../../services/dialog';
import template from './filter-calendar.tpl';
import type { TimeRecords } from './time-list';

const ALL_JOBS = -1;

type Job = Partial<Pick<JobInfo, 'PK' | 'Description'>>;

const sortText = ({ Description = '' }: Job) => Description.replace(/[^A-Za-z0-9]/g, ' ');

/** Each job once, by its description. */
function jobsOf(records: TimeRecords) {
  const jobs = new Map<string, Job>();
  for (const record of records) {
    const subject = record instanceof OpportunityModel ? record.getAssignment() : record;
    const job = subject instanceof SJAModel ? subject.get('JobInfo') : undefined;
    const jobNo = String((subject as SJAModel).get('JobNo'));
    if (job && !jobs.has(jobNo)) jobs.set(jobNo, job.attributes);
  }
  return [...jobs.values()].sort((a, b) => sortText(a).localeCompare(sortText(b)));
}

export interface FilterCalendarOptions {
  /** The records as the list's owner holds them, unfiltered. */
  collection: TimeRecords;
  /** A job number; -1, 0 and none show all jobs. */
  selectedJobNo?: number | null;
  selectedSortID?: string | null;
  /** Called on OK with a job number or -1, and the order or what was given. */
  callback(selectedJobNo: number, selectedSortID?: string | null): void;
}

/** Asks for the order of a time list and for the one job to show; raises "btnOK_clicked" or "btnCancel_Clicked". */
export class FilterCalendarDialog extends VarnBaseDialog {
  readonly id = 'pupFilterCalendar';
  override minWidth = 300;
  override maxWidth = 400;
  readonly jobs: Job[];
  readonly isEmpty: boolean;
  selectedJobNo: number;
  selectedSortID?: string | null;

  constructor(private readonly options: FilterCalendarOptions) {
    super();
    const { collection, selectedJobNo, selectedSortID } = options;
    this.jobs = jobsOf(collection);
    this.isEmpty = [...collection].length === 0;
    this.selectedJobNo = this.jobs.find(({ PK }) => sameKey(PK, selectedJobNo))?.PK ?? ALL_JOBS;
    this.selectedSortID = selectedSortID;
  }

  /** Offers have no times to go by. */
  get hasTimes() {
    return !(this.options.collection instanceof OpportunityCollection);
  }

  render() {
    this.draw(template(this));
  }

  accept() {
    this.options.callback(this.selectedJobNo, this.selectedSortID);
    this.trigger('btnOK_clicked');
    this.close();
  }

  cancel() {
    this.trigger('btnCancel_Clicked');
    this.close();
  }
}
