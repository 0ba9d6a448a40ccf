import { sameKey } from '../../lib/address';
import type { StoreInfoModel } from '../../models/information';
import { UserModel } from '../../models/user';
import { PickerView } from './picker';

export interface StorePickerOptions {
  /** Only stores for this job are found. */
  selectedJobNo?: number;
  /** These are not offered again. */
  selectedStores: readonly StoreInfoModel[];
}

/** Finds stores to add, which are its result; raises "btnClear_clicked" when the job no longer matters. */
export abstract class StorePickerView extends PickerView {
  selectJobNo?: number;
  /** Only the user's own stores are found. */
  isRestricted = true;
  countText = '';
  storeInfo: StoreInfoModel[] = [];

  constructor(private readonly options: StorePickerOptions) {
    super();
    this.selectJobNo = options.selectedJobNo;
  }

  protected abstract drawContent(): void;
  /** Finds stores anew, by what was typed or pasted. */
  abstract search(): unknown;

  get storesToAdd() {
    return this.storeInfo.filter(store => store.get('IsSelected'));
  }

  render() {
    this.dismissible = this.storesToAdd.length === 0; // a tap beside the popup would lose them
    this.drawContent();
  }

  protected get employeeNo() {
    return this.isRestricted ? UserModel.get('Employee')?.id : undefined;
  }

  protected isNew({ PK }: { PK: number }) {
    return !this.options.selectedStores.some(store => sameKey(store.id, PK));
  }

  restrictionChanged(event: Event) {
    this.isRestricted = (event.target as HTMLInputElement).checked;
    void this.search();
  }

  addStores_Clicked() {
    this.dialogResult = this.storesToAdd;
    this.close();
  }

  Clear_clicked() {
    this.trigger('btnClear_clicked');
    this.selectJobNo = undefined;
    this.startAnew();
    this.render();
    void this.search();
  }

  protected startAnew() {
    this.isRestricted = true;
    this.countText = '';
    this.storeInfo = [];
  }
}
