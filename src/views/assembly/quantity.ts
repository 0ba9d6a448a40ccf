import type { AssemblyItem } from '../../models/assembly-item';
import { roundToCents } from '../../models/assembly-item-collection';
import {
  AddNewAssemblyItemDetail,
  AssemblyItemDetailStarted,
  DeleteAssemblyItemDetails,
} from '../../models/assembly-item-details';

const MAX_QUANTITY = 999;

export interface QuantityRules {
  /** More units get their own rows for serial numbers. */
  createMissingAssemblyItemDetails?: boolean;
  /** Fewer units lose their rows, but none that was worked on. */
  enforceMinimumAssemblyItemDetails?: boolean;
}

const toQuantity = (typed: string | number) =>
  Math.min(Math.max(Number.parseInt(String(typed), 10) || 1, 1), MAX_QUANTITY);

/** Brings quantity, units and price into line; what is no number counts as one. */
export function changeQuantity(item: AssemblyItem, typed: string | number, rules: QuantityRules) {
  item.Quantity = fitDetails(item, toQuantity(typed), rules);
  item.SubTotal = roundToCents(item.Quantity * item.UnitCost);
}

function fitDetails(item: AssemblyItem, quantity: number, rules: QuantityRules) {
  const { createMissingAssemblyItemDetails: mayAdd, enforceMinimumAssemblyItemDetails: mayDelete } = rules;
  if (mayAdd || mayDelete) item.AssemblyItemDetails ??= [];
  const surplus = (item.AssemblyItemDetails?.length ?? 0) - quantity;
  if (mayAdd) for (let missing = -surplus; missing > 0; missing--) AddNewAssemblyItemDetail(item);
  if (!mayDelete || surplus <= 0) return quantity;
  const started = item.AssemblyItemDetails.filter(AssemblyItemDetailStarted).length;
  const kept = Math.max(quantity, started);
  DeleteAssemblyItemDetails(item, item.AssemblyItemDetails.length - kept);
  return kept;
}
