import { groupBy } from '../../lib/group';
import type { AssemblyItemModel } from '../../models/assembly-item';
import type { CallReportView } from './callreport';
import type { AssignmentPage } from './parts';
import { isOrderChanged } from './work-order';

/** Expense items go by one Key Rec and PO, and each department by its own. */
function groupOf(item: AssemblyItemModel) {
  if (item.get('IsExpense') === true) return 'expense';
  return item.get('IsExpense') === false ? item.get('RetailerDeptNo') : undefined;
}

const numbersOf = (item: AssemblyItemModel) =>
  JSON.stringify([item.get('KeyRec') ?? '', item.get('PurchaseOrderID') ?? '']);

/** Whether the items of some group carry different numbers; such a call report is not edited here. */
export function checkForSKU({ isAssembly, model }: CallReportView) {
  if (!isAssembly) return false;
  const groups = groupBy(model.get('AssemblyItems')?.models ?? [], groupOf);
  return [...groups].some(([group, items]) => group != null && new Set(items.map(numbersOf)).size > 1);
}

const totalsOf = ({ isAssembly, model }: CallReportView) =>
  isAssembly ? model.get('AssemblyItems')?.getSNTotals() : undefined;

/** Units with their serial numbers, out of all; nothing while there are none. */
export function getAssemblyCountLabel(page: CallReportView) {
  const totals = totalsOf(page);
  return totals?.TotalQuantity ? { done: totals.TotalSNs, all: totals.TotalQuantity } : undefined;
}

/** The step that assembly work has come to: items first, then the sign-off, then Key Rec and PO. */
export function assemblyStep(page: AssignmentPage): 'items' | 'signature' | 'keyRec' {
  const { model, sja } = page;
  if (model.get('IsOrderGivenUp') || isOrderChanged(page)) return 'items'; // nobody signs, or numbers, what is not saved
  const isComplete = model.get('AssemblyItems')?.isComplete();
  const isSigned = model.get('HasManagerSignature');
  if (!model.get('AssemblyItems')?.length || (!isComplete && !isSigned)) return 'items';
  return isSigned || sja.get('Status') === 'Completed' ? 'keyRec' : 'signature';
}
