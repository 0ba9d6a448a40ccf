import { sameKey } from '../../lib/address';
import { connection } from '../../lib/connection';
import { type Json, toPlain } from '../../lib/plain';
import type { Key } from '../../lib/record-store';
import { SJAModel } from '../../models/assignment';
import type { CallReportModel } from '../../models/callreport';
import type { SaveReply } from '../../models/save-reply';
import { SignatureCollection } from '../../models/signature';
import { application } from '../../services/application';
import { carryOut } from '../../services/ask';
import { withPart } from '../callreport/parts';
import { storePart } from '../callreport/save-offline';
import { isWorkOrderReadOnly } from '../callreport/work-order';
import { confirmDiscard } from '../common/leave-unsaved';
import type { PageView } from '../common/page';
import { resetModelDirty } from '../common/recovery';
import { sendChange, sendOrKeep } from '../common/send-change';

export interface WorkOrderReply extends SaveReply {
  /** The items as the web service holds them, with its keys; none after an offline save. */
  ResultingAssemblyItems?: { PK: number }[] | null;
}

/** A page that saves the work order of the open call report. */
export interface WorkOrderPage extends PageView {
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

/**
 * The assignment that the items stand for. Its hours are saved by its own page: those not sent yet stay out, and those that
 * may have arrived must not be undone.
 */
function withoutWork(assignment: Json): Json {
  const sja = new SJAModel(assignment);
  return {
    ...assignment,
    ...(sja.get('SentWork')?.at(-1) ?? sja.savedWork()),
    ...{ IsDirty: false, IsBreakTimesDirty: false, IsAdminTimesDirty: false },
  };
}

/** The call report with all items, and nothing else that was edited. */
function compose(page: WorkOrderPage) {
  const { model, sja } = page;
  const items = model.get('AssemblyItems').startedOnly();
  const total = items.sumSubTotal();
  const report = withPart(page, 'workOrder', { Assy_Amount: total });
  const take = (each: Json) => (sameKey(each.PK, sja.id) ? { ...withoutWork(each), IsDirty: true } : each);
  return {
    ...report,
    Assignments: (report.Assignments as Json[]).map(take),
    AssemblyItems: items.toJSON(),
    InvoiceDate: sja.get('OriginalBeginDate') ?? '',
    Assy_Total: total,
    IgnoreWarnings: true,
  };
}

/** The order is tried again as it is now. The store manager signs for what is sent, so whoever has signed signs anew. */
function reopen(report: CallReportModel, sja: SJAModel, isSigned: boolean) {
  report.unset('IsOrderGivenUp');
  sja.dropFindings(({ Piece }) => Piece === 'order' || (Piece === 'signature' && !isSigned));
  if (isSigned) return;
  for (const each of [sja, report.get('OriginalSJA')]) if (each?.get('HasSignature')) each.markSigned(false);
  // Else the next signing would begin with it; one that is only being drawn stays.
  if (report.get('HasManagerSignature')) report.unset('Signature', { silent: true });
  report.set({ HasManagerSignature: false }, { received: true });
}

async function store(page: WorkOrderPage) {
  const { model, sja } = page;
  const isSigned = isWorkOrderReadOnly(model, sja); // only photos and reasons were added since
  if (!isSigned) {
    const signatures = new SignatureCollection();
    await signatures.fetch();
    await signatures.release([sja.id as Key]);
  }
  await storePart(page, 'workOrder', (own, stored) => {
    const Assy_Amount = model.get('AssemblyItems').sumSubTotal();
    own.set({ Assy_Amount }, { received: true });
    reopen(stored, own, isSigned);
    stored.merge({ AssemblyItems: model.get('AssemblyItems').toJSON() }, { received: true });
    stored.set({
      AssemblyItemsIsDirty: true,
      AssemblyItemsOriginalSJA: withoutWork(own.toJSON()),
      InvoiceDate: sja.get('OriginalBeginDate') ?? '',
      Assy_Total: Assy_Amount,
      IgnoreWarnings: true,
    });
  });
  model.set({ AssemblyItemsIsDirty: true }, { received: true });
  reopen(model, sja, isSigned);
}

/** What was saved is no change any more; new items go by the keys that the web service gave them. */
function takeSaved(page: WorkOrderPage, ResultingAssemblyItems?: WorkOrderReply['ResultingAssemblyItems']) {
  const { model, sja } = page;
  page.trigger('ListenToModel');
  if (ResultingAssemblyItems) model.merge({ AssemblyItems: ResultingAssemblyItems }, { received: true });
  const Assy_Total = model.get('AssemblyItems').sumSubTotal();
  sja.set({ Assy_Amount: Assy_Total }, { silent: true });
  model.set({ InvoiceDate: sja.get('OriginalBeginDate') ?? '', Assy_Total }, { received: true });
  page.trigger('StopListeningToModel');
  model.keepSaved({ AssemblyItems: model.get('AssemblyItems').toJSON() });
  model.assemblyChangedAfterFetch = false;
  resetModelDirty();
}

/** Leaves with the items as they were loaded, or saved last, if the user agrees. */
export async function leaveUnsaved(page: WorkOrderPage) {
  if (!(await confirmDiscard())) return;
  const { model } = page;
  page.trigger('StopListeningToModel');
  model.merge({ AssemblyItems: toPlain(model.saved.AssemblyItems) }, { received: true });
  model.assemblyChangedAfterFetch = false;
  resetModelDirty();
  application.VUVeruda.goOn();
}

/** Saves all items of the work order; true when the page may be left. */
export async function saveWorkOrder(page: WorkOrderPage, { objectName, prepare, takeFindings }: WorkOrderSave) {
  const { model, sja } = page;
  page.trigger('StopListeningToModel');
  const failure = { objectName, data: `SJA: ${sja.id}`, whatHappened: 'An error occurred while saving Call Report.' };
  let reply: WorkOrderReply | undefined;
  const send = async () => {
    prepare?.();
    reply = (await connection.request('PUT', model.url(), compose(page))) as WorkOrderReply;
    return reply;
  };
  const isSaved = await sendOrKeep(
    () => sendChange({ ...failure, record: sja, model, send, takeFindings }),
    () => {
      prepare?.();
      return carryOut(() => store(page), failure);
    },
  );
  if (isSaved) takeSaved(page, reply?.ResultingAssemblyItems);
  return isSaved;
}
