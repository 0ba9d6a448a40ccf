import { type DialogOptions, VarnBaseDialog } from '../../services/dialog';

export interface PagedRow {
  /** Its place in the whole filtered list, from 1. */
  RowNum: number;
  PK: number;
  Label: string;
  [column: string]: unknown;
}

export interface FilterOptions<Arguments extends unknown[]> extends DialogOptions {
  id: string;
  namespace: 'employee' | 'store';
  /** The popup's title. */
  dataPlaceHolder: string;
  /** Fields shown under each label, with their captions. */
  multiColumn?: { name: string; description: string }[];
  /** Offers inactive users and representatives too. */
  allowInactiveOptions?: boolean;
  /** Called on OK with the choice. */
  callback(...choice: Arguments): void;
}

/** Finds one row among thousands, which come page by page while the user scrolls. */
export abstract class FilterBaseView<Arguments extends unknown[]> extends VarnBaseDialog {
  readonly id: string;
  override dismissible = false;

  constructor(readonly options: FilterOptions<Arguments>) {
    super(options);
    this.id = options.id;
  }

  render() {}
}
