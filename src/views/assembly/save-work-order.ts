import type { View } from '../../lib/view';
import type { SJAModel } from '../../models/assignment';
import type { CallReportModel } from '../../models/callreport';
import type { SaveReply } from '../../models/save-reply';

export interface WorkOrderReply extends SaveReply {
  /** The items as the web service holds them, with its keys; none after an offline save. */
  ResultingAssemblyItems?: object[] | null;
}

/** A page that saves the work order of the open call report. */
export interface WorkOrderPage extends View {
  readonly model: CallReportModel;
  readonly sja: SJAModel;
}

export interface WorkOrderSave {
  objectName: string;
  /** Runs before each attempt. */
  prepare?(): void;
  /** Runs before the user is shown what the web service has found. */
  showFindings?(reply: WorkOrderReply): void;
}

/** Saves all items of the work order; true when the page may be left. */
export async function saveWorkOrder(_page: WorkOrderPage, _save: WorkOrderSave): Promise<boolean> {
  throw new Error('To come');
}
