import { sameKey } from '../../lib/address';
import type { SJAModel } from '../../models/assignment';
import { JobInfoModel } from '../../models/information';
import { PickerView } from './picker';
import template from './select-job.tpl';

interface SelectJobOptions {
  /** Only jobs for all of these stores are listed. */
  selectedStoreNos: number[];
  selectedJobNo?: number;
  /** Takes the chosen job as it is listed now. */
  sjamodel: SJAModel;
}

/** Offers the jobs that can be added; raises "btnClear_clicked" when the stores no longer matter. */
export class SelectJobView extends PickerView {
  readonly id = 'pupSelectJob';
  jobs?: JobInfoModel[];
  /** The job that was tapped. */
  jobno?: number | null;
  selectedStoreNos: number[];

  constructor(private readonly options: SelectJobOptions) {
    super();
    this.selectedStoreNos = options.selectedStoreNos;
    this.once('activate', () => void this.fetchJobRows());
  }

  render() {
    this.draw(template(this));
  }

  isSelected(job: JobInfoModel) {
    return sameKey(job.id, this.options.selectedJobNo);
  }

  async fetchJobRows() {
    this.jobs = undefined;
    const body = { storenos: this.selectedStoreNos };
    const reply = await this.fetch<{ MobileJobRows?: object[] }>('getjobs/', body, {
      objectName: 'Select Job (fetchJobRows)',
      whatHappened: 'An error occurred while fetching Jobs.',
    });
    if (reply?.MobileJobRows) this.#list(reply.MobileJobRows);
    this.render();
  }

  #list(rows: object[]) {
    this.jobs = rows.map(row => new JobInfoModel(row));
    const selected = this.jobs.find(job => this.isSelected(job));
    if (selected) this.options.sjamodel.set('JobInfo', selected);
  }

  FilterOption_Clicked(job: JobInfoModel) {
    this.jobno = job.get('PK') ?? null;
    this.dialogResult = 'btnselectFilter_clicked';
    this.close();
  }

  Clear_clicked() {
    this.trigger('btnClear_clicked');
    this.selectedStoreNos = [];
    void this.fetchJobRows();
  }
}
