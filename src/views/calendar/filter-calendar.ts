import { VarnBaseDialog } from '../../services/dialog';
import type { TimeRecords } from './time-list';

export interface FilterCalendarOptions {
  /** The records as the list's owner holds them, unfiltered. */
  collection: TimeRecords;
  /** A job number; -1, 0 and none show all jobs. */
  selectedJobNo?: number | null;
  selectedSortID?: string | null;
  /** Called on OK with a job number or -1, and the order or what was given. */
  callback(selectedJobNo: number, selectedSortID?: string | null): void;
}

/** Asks for the order of a time list and the job to which it is narrowed; raises "btnOK_clicked" or "btnCancel_Clicked". */
export class FilterCalendarDialog extends VarnBaseDialog {
  readonly id = 'pupFilterCalendar';
  override dismissible = false;
  override minWidth = 300;
  override maxWidth = 400;

  constructor(readonly options: FilterCalendarOptions) {
    super();
  }

  render() {}
}
