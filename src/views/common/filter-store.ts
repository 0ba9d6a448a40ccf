import { FilterBaseView, type PagedRow } from './filter-base';

interface PickedStore {
  pk: number;
  description: string;
  tdlinxid: string;
}

/** Finds a store among those that the user may see. */
export class StoreFilterView extends FilterBaseView<[store: PickedStore]> {
  protected override getFetchParameters() {
    const multiColumn = this.options.multiColumn ? true : undefined;
    return { ...super.getFetchParameters(), multiColumn, filterAllowedToSee: true };
  }

  protected toChoice({ PK, Label, TDLinxId }: PagedRow): [PickedStore] {
    return [{ pk: PK, description: Label, tdlinxid: TDLinxId as string }];
  }
}
