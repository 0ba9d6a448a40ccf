import { sameKey } from '../lib/address';
import { connection } from '../lib/connection';
import type { Json } from '../lib/plain';
import { AssemblyItemCollection } from '../models/assembly-item-collection';
import type { SJAModel } from '../models/assignment';
import type { CallReportModel } from '../models/callreport';
import { ifShown } from './send-record';

/** Units that nobody has worked on stay here. */
export function startedItems(items: AssemblyItemCollection) {
  const started = items.clone();
  started.filterAssemblyItemDetailsForSave();
  return started;
}

interface Order {
  AssemblyItems?: object[];
  Assignments?: Json[];
}

/** Signed for, it is closed; the retailer's numbers go out with the visit, also where the signature was taken back since. */
const isOwn = (report: CallReportModel) =>
  report.assemblyChangedAfterFetch ||
  report.isOrderUnsure ||
  report.get('AssemblyItemsIsDirty') ||
  report.get('HasManagerSignature') ||
  report.get('AssemblyItems')?.models.some(item => item.get('KeyRec') || item.get('PurchaseOrderID'));

/**
 * A visit is sent with its whole work order, which others may have saved since this device got it: then theirs goes
 * along. Nothing where the order is the user's own.
 */
export async function untouchedOrder(report: CallReportModel, { id }: SJAModel) {
  if (isOwn(report)) return undefined;
  const present = (await ifShown(() => connection.request('GET', report.url()))) as Order | undefined;
  if (!present?.AssemblyItems) return undefined;
  const items = startedItems(new AssemblyItemCollection(present.AssemblyItems));
  const Assy_Amount = present.Assignments?.find(({ PK }) => sameKey(PK, id))?.Assy_Amount;
  return { order: { AssemblyItems: items.toJSON(), Assy_Total: items.sumSubTotal() }, amount: { Assy_Amount } };
}
