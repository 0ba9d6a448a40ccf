import { VarnBaseDialog } from '../../services/dialog';
import type { ActionConfig } from './context-menu-entries';
import type { ListedTime } from './time-list';

export interface ContextMenuOptions {
  model: ListedTime;
  config?: ActionConfig;
  HideStoreInfo?: boolean;
}

/** The actions on one time record. */
export class ContextMenuDialog extends VarnBaseDialog {
  readonly id = 'pupContextMenu';
  override maxWidth = 400;

  constructor(readonly options: ContextMenuOptions) {
    super();
  }

  render() {}
}
