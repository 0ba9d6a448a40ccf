import type { AssemblyItem } from '../../models/assembly-item';
import type { AssemblyItemDetail } from '../../models/assembly-item-details';
import type { WorkOrderPage } from './save-work-order';

/** The serial numbers of one item, as their page holds them. */
export interface SerialNumberWork extends WorkOrderPage {
  /** The working copy of the item. */
  assemblyItem: AssemblyItem;
  readonly disabled: boolean;
  /** True from Done until the sequence ends; nobody may leave meanwhile. */
  isSNDataBeingSaved: boolean;
  /** Writes the working copy into the call report, which then waits to be saved. */
  updateModel(): void;
  createMissingAssemblyItemDetails(): void;
  renderSerialNumberList(): void;
  /** Uploads the new photos; false when one failed, and the user has been told. */
  saveSerialPhotos(): Promise<boolean>;
}

/** Done: checks the units, uploads their photos, saves the work order and goes back. Ignored while it runs. */
export async function update(_page: SerialNumberWork): Promise<void> {
  throw new Error('To come');
}

/** Whether another unit of the work order has the same serial number. */
export function checkForDuplicateSN(_page: SerialNumberWork, _detail: AssemblyItemDetail): boolean {
  throw new Error('To come');
}
