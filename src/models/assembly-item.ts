import { DataRecord } from '../lib/record';
import type { AssemblyItemDetail } from './assembly-item-details';

export interface AssemblyItem {
  PK: number;
  Quantity: number;
  /** Every unit needs its serial number. */
  AssyRequireSNs: boolean;
  AssemblyItemDetails: AssemblyItemDetail[];
  IsExpense: boolean;
  RetailerDeptNo: number;
  RetailerDeptDescription: string;
  KeyRec: string;
  PurchaseOrderID: string;
  KeyRecPhotoNo: number | null;
  /** A label photo taken on the phone that waits for its upload. */
  KeyRecPhotoFilePath: string | null;
  /** A label photo chosen in the browser that waits for its upload. */
  FormData: FormData | null;
  UnitCost: number;
  SubTotal: number;
  ApprovedForSignature: boolean;
  ProductDescription: string;
  ProductUPC: string;
  ProductSKU: string;
  ProductSKUNo: number;
  ProductNo: number;
  AssemblySKU: string;
  AssemblySKUNo: number;
}

/** A product that was assembled in the store. */
export class AssemblyItemModel extends DataRecord<AssemblyItem> {
  hasKeyRecPhoto() {
    return Boolean((this.get('KeyRecPhotoNo') ?? 0) > 0 || this.get('FormData') || this.get('KeyRecPhotoFilePath'));
  }
}
