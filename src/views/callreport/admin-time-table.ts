import type { Key } from '../../lib/record-store';
import { View } from '../../lib/view';
import type { AdminTimeCollection } from '../../models/admin-time';

export interface AdminTimeTableOptions {
  /** The assignment's admin times, which are edited in place. */
  collection: AdminTimeCollection;
  el?: HTMLElement;
  Disabled?: boolean;
  /** One line of text an admin time, and no buttons. */
  readOnly?: boolean;
  /** The assignment, and its pay text, for new admin times. */
  ParentNo?: Key;
  DisplayPay?: string;
}

/** The admin times of one assignment, with their total. */
export class AdminTimeTableView extends View {
  constructor(readonly options: AdminTimeTableOptions) {
    super(options.el);
  }

  render() {}
}
