import type { Justification, ValidationMessage } from '../saving.ts';
import { PHOTOS } from './files.ts';
import { type Product, products } from './products.ts';
import { storeJobs } from './store-jobs.ts';
import { stores } from './stores.ts';
import { visits } from './visits.ts';
import { table, type World } from './world.ts';

/** How far an assembly visit is: which of its pages comes next. */
export type AssemblyStage = 'empty' | 'begun' | 'complete' | 'signed' | 'billed';

export interface AssemblyDetail {
  /** The clients compare these keys as texts. */
  PK: string;
  AssemblyItemNo: number;
  SerialNumber: string;
  PhotoNo: number | null;
  Justifications: Justification[];
  ValidationResults: ValidationMessage[] | null;
}

export interface AssemblyItem extends Product {
  PK: number;
  Quantity: number;
  SubTotal: number;
  KeyRec: string;
  PurchaseOrderID: string;
  KeyRecPhotoNo: number | null;
  ApprovedForSignature: boolean;
  AssemblyItemDetails: AssemblyDetail[];
}

interface WorkOrder {
  StoreJobNo: number;
  items: AssemblyItem[];
}

const GRILL = 0;
const CHAIR = 2;
const PACKAGING = 5;

function demoItems(world: World, storeJobNo: number, stage: AssemblyStage): AssemblyItem[] {
  if (stage === 'empty') return [];
  const { RetailerNo } = stores(world).need(storeJobs(world).need(storeJobNo).StoreNo);
  const range = products.filter(product => product.RetailerNo === RetailerNo);
  const isBilled = stage === 'billed';

  return [
    { product: range[GRILL], Quantity: 2, numbers: stage === 'begun' ? 1 : 2 },
    { product: range[CHAIR], Quantity: 4, numbers: 0 },
    { product: range[PACKAGING], Quantity: 1, numbers: 0 },
  ].map(({ product, Quantity, numbers }) => {
    const PK = world.newKey();
    return {
      ...product,
      PK,
      Quantity,
      SubTotal: Quantity * product.UnitCost,
      KeyRec: isBilled ? `KR${product.RetailerDeptNo}07` : '',
      PurchaseOrderID: isBilled ? `PO-${product.RetailerDeptNo}-4471` : '',
      KeyRecPhotoNo: isBilled ? PHOTOS['receipt-table'] : null,
      ApprovedForSignature: stage === 'signed' || isBilled,
      AssemblyItemDetails: Array.from({ length: numbers }, (_, index) => ({
        PK: String(world.newKey()),
        AssemblyItemNo: PK,
        SerialNumber: `EL3-2048${71 + index}`,
        PhotoNo: PHOTOS['serial-label'],
        Justifications: [],
        ValidationResults: null,
      })),
    };
  });
}

const workOrders = table<WorkOrder>('Work order', order => order.StoreJobNo);

/** Made when somebody first looks at it. */
export function workOrderOf(world: World, storeJobNo: number): WorkOrder {
  const stage = visits(world).get(storeJobNo)?.assembly ?? 'empty';
  return (
    workOrders(world).get(storeJobNo) ??
    workOrders(world).add({ StoreJobNo: storeJobNo, items: demoItems(world, storeJobNo, stage) })
  );
}
