import { RecordList } from '../lib/record-list';
import { type AssemblyItem, AssemblyItemModel } from './assembly-item';
import { AssemblyItemDetailStarted, countCompleteDetails } from './assembly-item-details';
import { checkKeyRecAndPO } from './key-rec-check';
import type { ValidationMessage } from './validation-message';

/** Half a cent goes up, also where the binary fraction lies a hair below it. */
export const roundToCents = (amount: number) => Math.round(Number((amount * 100).toFixed(6))) / 100;

/** The assembled products of one call report. */
export class AssemblyItemCollection extends RecordList<AssemblyItemModel> {
  static override readonly record = AssemblyItemModel;

  /** Units that need no serial number count as done. */
  getSNTotals() {
    const totals = { TotalSNs: 0, TotalQuantity: 0 };
    for (const item of this) {
      const quantity = item.get('Quantity') ?? 0;
      totals.TotalQuantity += quantity;
      totals.TotalSNs += item.get('AssyRequireSNs') ? countCompleteDetails(item.get('AssemblyItemDetails')) : quantity;
    }
    return totals;
  }

  /** Every unit is done; without items there is nothing to sign for. */
  isComplete() {
    const { TotalSNs, TotalQuantity } = this.getSNTotals();
    return this.length > 0 && TotalSNs === TotalQuantity;
  }

  sumSubTotal() {
    return this.models.reduce((sum, item) => roundToCents(sum + (item.get('SubTotal') ?? 0)), 0);
  }

  getAllApprovedForSignature() {
    return this.models.every(item => item.get('ApprovedForSignature') === true);
  }

  beforeUpdate(list: ValidationMessage[]) {
    list.push(...checkKeyRecAndPO(this.models));
  }

  /** For a copy that is about to be sent: leaves out the units that nobody has worked on. */
  filterAssemblyItemDetailsForSave() {
    const items = this.models.map(({ attributes }) => ({
      ...attributes,
      AssemblyItemDetails: attributes.AssemblyItemDetails?.filter(AssemblyItemDetailStarted),
    }));
    this.reset(items);
  }

  /** As they are sent. */
  startedOnly() {
    const started = this.clone();
    started.filterAssemblyItemDetailsForSave();
    return started;
  }

  /** Items that have the attribute come first, also among those added later. */
  sortByField(name: keyof AssemblyItem) {
    this.comparator = (a, b) => Number(Boolean(b.get(name))) - Number(Boolean(a.get(name)));
    this.sort();
  }
}
