import type { Emitter } from '../../lib/emitter';
import { View } from '../../lib/view';
import type { OpportunityModel } from '../../models/opportunity';
import type { timeBase } from '../../models/time';
import type { ActionConfig } from './context-menu-entries';

export type ListedTime = timeBase | OpportunityModel;
export type TimeRecords = Emitter & Iterable<ListedTime>;

/** Time records as cards under each other; it draws itself again when its collection is reset. */
export abstract class TimeListView extends View {
  collection?: TimeRecords;
  timeListItemViews: View[] = [];

  constructor(collection?: TimeRecords) {
    super(document.createElement('ul'));
    this.el.id = 'ulTimeList';
    this.el.className = 'card rows time-list';
    if (collection) this.setCollection(collection);
  }

  /** The drawn card of one record. */
  abstract createTimeListItem(record: ListedTime): View;

  /** Shows nothing yet: `render` does. */
  setCollection(collection: TimeRecords) {
    if (this.collection) this.stopListening(this.collection);
    this.collection = collection;
    this.listenTo(collection, 'reset', this.render);
  }

  render() {
    this.clear();
    this.timeListItemViews = [...(this.collection ?? [])].map(record => this.createTimeListItem(record));
    this.el.replaceChildren(...this.timeListItemViews.map(item => item.el));
    return this;
  }

  clear() {
    for (const item of this.timeListItemViews) item.remove();
    this.timeListItemViews = [];
  }

  override remove() {
    super.remove();
    this.clear();
  }
}

export interface ContextMenuTimeListOptions {
  /** Overrides of the records' action flags in the context menu. */
  config?: ActionConfig;
  /** False: a tap on a card's picture does nothing. */
  AllowIconClick?: boolean | null;
  DisplayEmployeeName?: boolean;
  /** The employee stands in place of the store, and the menu leads to the employee's calendar. */
  HideStoreInfo?: boolean;
  /** The web service says what the user may do with an assignment before its menu opens. */
  SecurityCheckAssignments?: boolean;
}

/** A tap on a card's picture opens the record, a tap on its text the menu of actions. */
export class ContextMenuTimeList extends TimeListView {
  constructor(readonly options: ContextMenuTimeListOptions = {}) {
    super();
  }

  createTimeListItem(_record: ListedTime): View {
    throw new Error('to follow');
  }
}

/** Cards with a check box each; the choice is in the records' `selected`. */
export class SelectTimeList extends TimeListView {
  createTimeListItem(_record: ListedTime): View {
    throw new Error('to follow');
  }
}
