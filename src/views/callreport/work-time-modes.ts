import type { SJAModel } from '../../models/assignment';
import type { CallReportModel } from '../../models/callreport';
import type { WorkTimeNewView } from '../worktime/work-time';

/** The call-report page, as far as its work-time area goes. */
export interface WorkTimePage {
  readonly model: CallReportModel;
  readonly sja: SJAModel;
  readonly startstopView: WorkTimeNewView;
  readonly lastAllowedStartStopBeginDateTime?: string | null;
  readonly isAssemblyReadonly: boolean;
  /** Draws the page's own rows and buttons again. */
  update(): void;
}

/** Start Work and Stop Work may be used. */
export const startStopAllowed = (_page: Omit<WorkTimePage, 'startstopView'>) => true;

/** The times may be typed: the Work Times row then has its pencil. */
export const setEditWorkTimeState = (_page: WorkTimePage) => true;

/** For a tap on the row with the pencil, and on the one with the clock. */
export function trySetEditWorkTimeMode(_page: WorkTimePage) {}
export function trySetStartStopWorkTimeMode(_page: WorkTimePage) {}

export function setEditWorkTimeMode(_page: WorkTimePage) {}
export function setStartStopWorkTimeMode(_page: WorkTimePage) {}

/** True when errors were shown, and what was about to happen must not. */
export const startStopBreakValidation = (_page: WorkTimePage) => false;

export function removeBreakTimesByBeginEndTime(_page: WorkTimePage) {}
