import { View } from '../../lib/view';
import type { SJAModel } from '../../models/assignment';
import type { CallReportModel, CallReportState } from '../../models/callreport';
import type { StoreLocation } from './punch-recording';

export interface WorkTimeOptions {
  mode?: CallReportState['startStopMode'];
  /** The assignment that is worked. */
  model: SJAModel;
  CallReport: CallReportModel;
  StoreInfo?: StoreLocation;
  StartStopAllowed: boolean;
  /** No punch before it is taken over by a restore. */
  LastAllowedStartStopBeginDateTime?: string | null;
  PunchRestoreAttempted?: boolean;
  breatTimesDisabled?: boolean;
}

/** Shows and records the work time of one assignment; raises "workToggled" after Start Work and Stop Work. */
export class WorkTimeNewView extends View {
  /** Both may be changed by the page, and count from the next `render`. */
  mode: WorkTimeOptions['mode'];
  StartStopAllowed: boolean;
  readonly model: SJAModel;
  readonly CallReport: CallReportModel;
  readonly StoreInfo?: StoreLocation;

  /** Why the last request for a position gave none that is of use. */
  retryLocationMode: '' | 'LocationEnabled' | 'LocationAuthorized' | 'CurrentPosition' = '';
  /** The employee has asked to be located again. */
  retryLocation = false;
  /** The page was left, so nobody is asked about locations any more. */
  stopLocationRetry = false;

  constructor(readonly options: WorkTimeOptions) {
    super();
    this.mode = options.mode;
    this.model = options.model;
    this.CallReport = options.CallReport;
    this.StoreInfo = options.StoreInfo;
    this.StartStopAllowed = options.StartStopAllowed;
  }

  currentlyWorking() {
    return this.CallReport.currentStartTime !== null;
  }

  /** Also matches the punches to the times again. */
  render() {}

  /** Offers to take over the work time of earlier punches; done once the user has answered. */
  async attemptPunchRestore() {}

  stopPendingLocationRetry() {
    this.stopLocationRetry = true;
  }
}
