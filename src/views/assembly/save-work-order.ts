import { connection } from '../../lib/connection';
import type { View } from '../../lib/view';
import type { SJAModel } from '../../models/assignment';
import type { StoreJobAssignment } from '../../models/assignment-data';
import type { CallReportModel } from '../../models/callreport';
import { isRefused, type SaveReply } from '../../models/save-reply';
import { LocalizedStrings } from '../../nls/localized-strings';
import { application } from '../../services/application';
import { ask } from '../../services/ask';
import { displayServerError } from '../../services/server-errors';
import { storeCallReport } from '../callreport/save-offline';
import { resetModelDirty } from '../common/recovery';
import { validate } from '../common/validation-dialog';

export interface WorkOrderReply extends SaveReply {
  /** The items as the web service holds them, with its keys; none after an offline save. */
  ResultingAssemblyItems?: { PK: number }[] | null;
}

/** A page that saves the work order of the open call report. */
export interface WorkOrderPage extends View {
  readonly model: CallReportModel;
  readonly sja: SJAModel;
}

interface WorkOrderSave {
  objectName: string;
  /** Runs before each attempt. */
  prepare?(): void;
  /** Runs before the user is shown what the web service has found. */
  takeFindings?(reply: WorkOrderReply): void;
}

type Justifications = StoreJobAssignment['Justifications'];

/**
 * The call report with all items, but with the assignment as it was loaded: the visit itself is saved by its own page.
 */
function copyForSave({ model, sja }: WorkOrderPage, isOnline: boolean, Justifications?: Justifications) {
  const report = model.clone();
  const Assy_Total = report.get('AssemblyItems').sumSubTotal();
  const assignment = model.get('OriginalSJA').clone();
  const marks = { IsBeingSaved: true, ...(isOnline && { IsDirty: true }), ...(Justifications && { Justifications }) };
  assignment.set({ Assy_Amount: Assy_Total, ...marks }, { silent: true }); // told, it would count as an edit
  const assignments = report.get('Assignments');
  assignments.remove(assignments.models.slice(-1));
  assignments.add(assignment);
  report.set({ InvoiceDate: sja.get('OriginalBeginDate') ?? '', Assy_Total, IgnoreWarnings: true });
  if (isOnline) report.get('AssemblyItems').filterAssemblyItemDetailsForSave();
  else report.set({ AssemblyItemsIsDirty: true, AssemblyItemsOriginalSJA: assignment.toJSON() });
  return { report, assignment };
}

/** What was saved is no change any more; new items go by the keys that the web service gave them. */
function takeSaved(page: WorkOrderPage, report: CallReportModel, { ResultingAssemblyItems }: WorkOrderReply) {
  const { model } = page;
  const { InvoiceDate, Assy_Total, AssemblyItemsIsDirty, AssemblyItemsOriginalSJA } = report.attributes;
  page.trigger('ListenToModel');
  if (ResultingAssemblyItems) model.merge({ AssemblyItems: ResultingAssemblyItems }, { received: true });
  model.get('Assignments').at(0)?.set({ Assy_Amount: Assy_Total }, { silent: true });
  const marks = AssemblyItemsIsDirty ? { AssemblyItemsIsDirty, AssemblyItemsOriginalSJA } : {};
  model.set({ InvoiceDate, Assy_Total, ...marks }, { received: true });
  page.trigger('StopListeningToModel');
  model.assemblyChangedAfterFetch = false;
  resetModelDirty();
}

/** Saves all items of the work order; true when the page may be left. */
export async function saveWorkOrder(
  page: WorkOrderPage,
  save: WorkOrderSave,
  justifications?: Justifications,
): Promise<boolean> {
  const isOnline = connection.isOnline();
  page.trigger('StopListeningToModel');
  save.prepare?.();
  const { report, assignment } = copyForSave(page, isOnline, justifications);
  const failure = {
    objectName: save.objectName,
    data: `SJA: ${page.sja.id}`,
    whatHappened: 'An error occurred while saving Call Report.',
  };
  const send = () => (isOnline ? report.save() : storeCallReport(report, page.sja.get('PK')));
  const reply = (await ask(send, { ...failure, model: report })) as WorkOrderReply | undefined;
  if (!reply) {
    const isNowOffline = isOnline && !connection.isOnline();
    if (isNowOffline) application.VUVeruda.back(); // the page is asked to be left, and saves on the device
    return false;
  }
  if (isRefused(reply)) {
    await displayServerError({ ...failure, header: LocalizedStrings.MobileClient_Main.Alert_Title });
    return false;
  }
  if (!reply.ValidationMessages?.length) {
    takeSaved(page, report, reply);
    return true;
  }
  save.takeFindings?.(reply);
  const isAccepted = await validate(reply.ValidationMessages, { record: assignment });
  return isAccepted && saveWorkOrder(page, save, assignment.get('Justifications'));
}
