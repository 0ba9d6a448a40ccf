import type { AssemblyItem } from '../../models/assembly-item';
import type { AssemblyItemCollection } from '../../models/assembly-item-collection';
import type { SJAModel } from '../../models/assignment';
import { CallReportModel } from '../../models/callreport';
import { load } from '../../services/load';

export interface AssemblyPageOptions {
  crid: string;
  sjaid: string;
}

/** The call report that holds an assignment's work order; nothing when the user has been told of a failure. */
export async function fetchWorkOrder({ crid, sjaid }: AssemblyPageOptions, objectName: string) {
  const model = new CallReportModel({ StoreJobNo: Number(crid) });
  const answer = await load(() => model.fetch(), {
    objectName,
    data: `SJA: ${sjaid}`,
    whatHappened: 'An error occurred while fetching CallReport.',
    model,
  });
  if (!answer) return undefined;
  model.set({ OriginalSJA: model.getSJAByID(sjaid)?.clone() });
  return model;
}

/** Once the retailer's numbers are known, or the work is signed for or done, nobody changes it any more. */
export function isWorkOrderReadOnly(model: CallReportModel, sja?: SJAModel | null) {
  const hasKeyRecPO = model
    .get('AssemblyItems')
    ?.models.some(item => item.get('KeyRec') && item.get('PurchaseOrderID'));
  return Boolean(sja?.get('Status') === 'Completed' || model.get('HasManagerSignature') || hasKeyRecPO);
}

/** For a list to edit, with the photos that still wait in the browser. */
export const copyItems = (items: AssemblyItemCollection) =>
  items.models.map(({ attributes }) => ({ ...attributes }) as AssemblyItem);

/** Takes a list's items over. The work order then waits to be saved, also after a restart. */
export function takeItems(model: CallReportModel, items: AssemblyItem[]) {
  model.get('AssemblyItems').set(items);
  model.assemblyChangedAfterFetch = true;
  model.trigger('statechange');
}
