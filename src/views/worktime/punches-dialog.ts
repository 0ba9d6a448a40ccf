import type { PunchCollection } from '../../models/punch';
import { type DialogOptions, VarnBaseDialog } from '../../services/dialog';
import type { StoreLocation } from './punch-recording';

export interface PunchesDialogOptions extends DialogOptions {
  collection?: PunchCollection;
  /** As a record or as plain data. */
  StoreInfo?: StoreLocation | { toJSON(): object };
}

/** An assignment's punches in time order, with what was off the clock between them. */
export class PunchesDialog extends VarnBaseDialog {
  readonly id = 'punches';

  constructor(readonly options: PunchesDialogOptions) {
    super(options);
  }

  render() {}
}
