import { DataRecord } from '../lib/record';
import type { AssemblyItemDetail } from './assembly-item-details';

/** A product that a retailer has assembled, and what the firm is paid for it. */
export interface SKU {
  AssemblySKUNo: number;
  AssemblySKU: string;
  ProductSKUNo: number;
  ProductSKU: string;
  ProductUPC: string;
  ProductNo: number;
  ProductHasPhoto: boolean;
  ProductDescription: string;
  RetailerNo: number;
  RetailerDeptNo: number;
  RetailerDeptDescription: string;
  IsExpense: boolean;
  /** Every unit needs its serial number. */
  AssyRequireSNs: boolean;
  UnitCost: number;
}

/** A product may be assembled under several numbers; a work order has each of them once. */
export const skuKey = ({ AssemblySKUNo, ProductSKUNo }: Partial<SKU>) => `${AssemblySKUNo}|${ProductSKUNo}`;

export interface AssemblyItem extends SKU {
  PK: number;
  Quantity: number;
  SubTotal: number;
  AssemblyItemDetails: AssemblyItemDetail[];
  KeyRec: string;
  PurchaseOrderID: string;
  KeyRecPhotoNo: number | null;
  /** A label photo taken on the phone that waits for its upload. */
  KeyRecPhotoFilePath: string | null;
  /** A label photo chosen in the browser that waits for its upload. */
  FormData: FormData | null;
  ApprovedForSignature: boolean;
}

/** Expense items, and those of each department, have one Key Rec, one PO and one photo of the label. */
export const getAssemblyItemSkuTypeGroupKey = (item: AssemblyItemModel) =>
  item.get('IsExpense') ? 'expense' : String(item.get('RetailerDeptNo'));

/** A product that was assembled in the store. */
export class AssemblyItemModel extends DataRecord<AssemblyItem> {
  hasKeyRecPhoto() {
    return Boolean((this.get('KeyRecPhotoNo') ?? 0) > 0 || this.get('FormData') || this.get('KeyRecPhotoFilePath'));
  }
}
