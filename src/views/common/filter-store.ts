import { FilterBaseView } from './filter-base';

export interface PickedStore {
  pk: number;
  description: string;
  tdlinxid: string;
}

/** Finds a store among those that the user may see. */
export class StoreFilterView extends FilterBaseView<[store: PickedStore]> {}
