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

/**
 * A visit is sent with its whole work order, but adds nothing to it before it is signed for. Until then others may have
 * saved theirs since this device got it, which then goes along; nothing where the order is the user's own.
 */
export async function untouchedOrder(report: CallReportModel, { id }: SJAModel) {
  const isChanged = report.assemblyChangedAfterFetch || report.get('AssemblyItemsIsDirty');
  if (isChanged || report.get('HasManagerSignature')) return undefined;
  const present = (await ifShown(() => connection.request('GET', report.url()))) as Order | undefined;
  if (!present?.AssemblyItems) return undefined;
  const items = startedItems(new AssemblyItemCollection(present.AssemblyItems));
  const Assy_Amount = present.Assignments?.find(({ PK }) => sameKey(PK, id))?.Assy_Amount;
  return { order: { AssemblyItems: items.toJSON(), Assy_Total: items.sumSubTotal() }, amount: { Assy_Amount } };
}
