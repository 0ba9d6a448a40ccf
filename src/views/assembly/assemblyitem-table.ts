import { groupBy } from '../../lib/group';
import { View } from '../../lib/view';
import type { AssemblyItemModel } from '../../models/assembly-item';
import { type AssemblyItemCollection, roundToCents } from '../../models/assembly-item-collection';
import { LocalizedStrings } from '../../nls/localized-strings';
import './assembly.css';
import template from './assemblyitem-table.tpl';

interface AssemblyItemTableOptions {
  collection: AssemblyItemCollection;
  /** By department, or all as one expense. */
  skuType: 'General' | 'Expense';
}

const sum = (items: AssemblyItemModel[], name: 'Quantity' | 'SubTotal') =>
  items.reduce((total, item) => roundToCents(total + (item.get(name) ?? 0)), 0);

/** One row for everything that was assembled under one number. */
function toRow(items: AssemblyItemModel[]) {
  const { AssemblySKU, UnitCost } = items[0].attributes;
  return { AssemblySKU, UnitCost, Quantity: sum(items, 'Quantity'), SubTotal: sum(items, 'SubTotal') };
}

const { compare } = new Intl.Collator();

/** What the items of a work order come to; read-only, and kept in step with them. */
export class AssemblyItemTableView extends View {
  constructor(readonly options: AssemblyItemTableOptions) {
    super();
    this.el.className = 'assemblyitem-table';
    this.listenTo(options.collection, 'change add remove reset', this.render);
  }

  render() {
    this.draw(template(this));
  }

  /** What costs nothing is left out. */
  get groups() {
    const { collection, skuType } = this.options;
    const departments = groupBy(collection, item => (skuType === 'General' ? item.get('RetailerDeptNo') : 'expense'));
    const groups = [...departments.values()].map(items => ({
      label: this.#labelOf(items[0]),
      rows: [...groupBy(items, item => item.get('AssemblySKUNo')).values()].map(toRow),
      total: sum(items, 'SubTotal'),
    }));
    return groups.filter(({ total }) => total > 0).sort((a, b) => compare(a.label, b.label));
  }

  #labelOf(item: AssemblyItemModel) {
    if (this.options.skuType === 'General') return item.get('RetailerDeptDescription') ?? '';
    return LocalizedStrings.MobileClient_Views.AssemblyItemTableView_ExpenseSKUTypeLabel;
  }
}
