import { sameKey } from '../lib/address';
import type { Json } from '../lib/plain';
import { type AssemblyItemModel, getAssemblyItemSkuTypeGroupKey, skuKey } from '../models/assembly-item';
import { AssemblyItemCollection } from '../models/assembly-item-collection';
import type { SJAModel } from '../models/assignment';
import type { CallReportModel } from '../models/callreport';
import { joinChanges } from './join-changes';
import { fetchPresent } from './send-record';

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

/** The retailer's numbers go out with the visit. */
const isOwn = (report: CallReportModel) =>
  report.assemblyChangedAfterFetch ||
  report.sentOrders.length > 0 ||
  report.get('AssemblyItemsIsDirty') ||
  report.get('AssemblyItems')?.models.some(item => item.get('KeyRec') || item.get('PurchaseOrderID'));

const itemsOf = (items: unknown) => startedItems(new AssemblyItemCollection(items as object[])).models;

/** Approvals come and go with the sign-off page, and the list of units with a look at it: neither is a change of an item. */
function textOf(item: AssemblyItemModel) {
  const { ApprovedForSignature, AssemblyItemDetails, ...data } = item.toJSON();
  return JSON.stringify([data, AssemblyItemDetails ?? []]);
}

/** They are entered on a page of their own, for whole groups; items with and without them in one group block the visit. */
function takeNumbers(items: AssemblyItemModel[], present: AssemblyItemModel[]) {
  const numbered = new Map(
    present.filter(item => item.get('KeyRec')).map(item => [getAssemblyItemSkuTypeGroupKey(item), item.attributes]),
  );
  for (const item of items) {
    const theirs = numbered.get(getAssemblyItemSkuTypeGroupKey(item));
    if (!theirs || item.get('KeyRec')) continue;
    const { KeyRec, PurchaseOrderID, KeyRecPhotoNo } = theirs;
    item.set({ KeyRec, PurchaseOrderID, KeyRecPhotoNo });
  }
}

/** An order that was changed here, with what others have changed in it since it was opened. */
export async function orderToSend(report: CallReportModel) {
  const own = startedItems(report.get('AssemblyItems'));
  const present = await fetchPresent<Order>(report);
  if (!present?.AssemblyItems) return own;
  const versions = {
    known: [report.saved.AssemblyItems, ...report.sentOrders].map(itemsOf),
    own: own.models,
    present: itemsOf(present.AssemblyItems),
  };
  const isSame = (mine: AssemblyItemModel, theirs: AssemblyItemModel) =>
    skuKey(mine.attributes) === skuKey(theirs.attributes);
  const items = joinChanges(versions, textOf, isSame);
  takeNumbers(items, versions.present);
  return new AssemblyItemCollection(items);
}

/** The order as others have left it, with its amount for the assignment; nothing where the web service shows none. */
export async function presentOrder(report: CallReportModel, { id }: SJAModel) {
  const present = await fetchPresent<Order>(report);
  if (!present?.AssemblyItems) return undefined;
  const items = startedItems(new AssemblyItemCollection(present.AssemblyItems));
  const Assy_Amount = present.Assignments?.find(({ PK }) => sameKey(PK, id))?.Assy_Amount;
  return { order: { AssemblyItems: items.toJSON(), Assy_Total: items.sumSubTotal() }, amount: { Assy_Amount } };
}

/**
 * A visit is sent with its whole work order, which others may have saved since this device got it: then theirs goes
 * along. Nothing where the order is the user's own.
 */
export async function untouchedOrder(report: CallReportModel, sja: SJAModel) {
  return isOwn(report) ? undefined : presentOrder(report, sja);
}
