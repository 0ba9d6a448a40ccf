import type { AssemblyItem } from '../../models/assembly-item';
import type { AssemblyItemCollection } from '../../models/assembly-item-collection';
import type { SJAModel } from '../../models/assignment';
import type { CallReportModel } from '../../models/callreport';
import { isOrderHeldBack } from '../../offline/waiting';
import { fetchCallReport } from '../common/fetch-call-report';
import type { AssignmentPage } from './parts';

export interface AssemblyPageOptions {
  crid: string;
  sjaid: string;
}

/** The call report that holds an assignment's work order; nothing when the user has been told of a failure. */
export const fetchWorkOrder = (options: AssemblyPageOptions, objectName: string) =>
  fetchCallReport(options, { objectName, whatHappened: 'An error occurred while fetching CallReport.' });

/** Saved on the device after its signature was dropped: whatever numbers it has, it may take more than one step to mend. */
const isToBeSigned = (model: CallReportModel) =>
  model.get('AssemblyItemsIsDirty') === true && !model.get('HasManagerSignature');

/** Once the retailer's numbers are known, or the work is signed for or done, nobody changes it any more. */
export function isWorkOrderReadOnly(model: CallReportModel, sja?: SJAModel | null) {
  const hasKeyRecPO = model
    .get('AssemblyItems')
    ?.models.some(item => item.get('KeyRec') && item.get('PurchaseOrderID'));
  const isClosed =
    sja?.get('Status') === 'Completed' || model.get('HasManagerSignature') || (hasKeyRecPO && !isToBeSigned(model));
  return Boolean(isClosed) && !isOrderHeldBack(model, sja);
}

/** Items wait for the page of the work order, which saves them. */
export const isOrderChanged = ({ model, sja }: AssignmentPage) =>
  model.assemblyChangedAfterFetch && !isWorkOrderReadOnly(model, sja);

/** For a list to edit, with the photos that still wait in the browser. */
export const copyItems = (items: AssemblyItemCollection) =>
  items.models.map(({ attributes }) => ({ ...attributes }) as AssemblyItem);

/** Takes a list's items over. The work order then waits to be saved, also after a restart. */
export function takeItems(model: CallReportModel, items: AssemblyItem[]) {
  model.get('AssemblyItems').set(items);
  model.assemblyChangedAfterFetch = true;
  model.trigger('statechange');
}
