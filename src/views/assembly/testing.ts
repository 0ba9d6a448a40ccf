import type { AssemblyItem, SKU } from '../../models/assembly-item';
import type { AssemblyItemDetail } from '../../models/assembly-item-details';
import { CallReportModel } from '../../models/callreport';
import { application } from '../../services/application';
import { openVisit } from '../callreport/guard';

export const sku = (no: number, more: Partial<SKU> = {}): SKU => ({
  AssemblySKUNo: no,
  AssemblySKU: `ASM-${no}`,
  ProductSKUNo: no,
  ProductSKU: `88 ${no}`,
  ProductUPC: `0-36-${no}`,
  ProductNo: 0,
  ProductHasPhoto: false,
  ProductDescription: `Chair ${no}`,
  RetailerNo: 5,
  RetailerDeptNo: 21,
  RetailerDeptDescription: 'Garden',
  IsExpense: false,
  AssyRequireSNs: false,
  UnitCost: 4.25,
  ...more,
});

export const unit = (PK: string, SerialNumber = '', more: Partial<AssemblyItemDetail> = {}): AssemblyItemDetail => ({
  PK,
  AssemblyItemNo: 1,
  SerialNumber,
  PhotoNo: 5,
  PhotoFilePath: null,
  ...more,
});
export const blank = (PK: string) => unit(PK, '', { PhotoNo: null });

export const item = (PK: number, more: Partial<AssemblyItem> = {}) =>
  ({ ...sku(Math.abs(PK)), PK, Quantity: 2, SubTotal: 8.5, AssemblyItemDetails: [], ...more }) as AssemblyItem;

/** The open call report of an assembly job, and its assignment. */
export function openOrder(AssemblyItems: AssemblyItem[], report: object = {}, more: object = {}) {
  const OriginalBeginDate = '2024-07-04T00:00:00';
  const assignment = { PK: 7, StoreJobNo: 12, Status: 'Scheduled', OriginalBeginDate, ...more };
  const model = new CallReportModel({
    StoreJobNo: 12,
    JobInfo: { SystemActivityID: 'Assembly' },
    StoreInfo: { PK: 3, RetailerNo: 5 },
    Assignments: [assignment],
    OriginalSJA: assignment,
    AssemblyItems,
    ...report,
  } as object);
  model.keepAsSaved();
  application.VUVeruda.currentCallReport = model;
  const sja = model.get('Assignments').models[0];
  sja.set({ BeginTime: '2024-07-04T09:00:00' }); // an edit that is saved with the visit alone
  application.VUVeruda.openWork = openVisit({ model, sja });
  return { model, sja };
}
