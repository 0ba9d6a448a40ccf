import { html, nothing } from 'lit-html';
import type { Emitter } from '../../lib/emitter';
import { View } from '../../lib/view';
import type { SJAModel } from '../../models/assignment';
import type { OpportunityModel } from '../../models/opportunity';
import type { timeBase } from '../../models/time';
import { TravelModel } from '../../models/travel';
import { summaryCard } from '../common/tcc';
import { openMenu, openRecord } from './card-taps';
import type { ActionConfig } from './context-menu-entries';
import './time-list.css';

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
  /** Whose work is listed; none is the employee of the calendar. */
  EmployeeNo?: number | null;
  /** The employee stands in place of the store, and the menu leads to the employee's calendar. */
  HideStoreInfo?: boolean;
  /** The web service says what the user may do with an assignment before its menu opens. */
  SecurityCheckAssignments?: boolean;
}

abstract class TimeListItem extends View {
  constructor(protected readonly record: ListedTime) {
    super(document.createElement('li'));
    this.el.className = 'liTimeListItem';
  }
}

class TimeListItemContextView extends TimeListItem {
  constructor(
    record: ListedTime,
    private readonly options: ContextMenuTimeListOptions,
  ) {
    super(record);
  }

  render() {
    const { record: model, options } = this;
    if (model instanceof TravelModel) model.set('ShowCommuteInfo', true);
    const card = summaryCard(model, {
      ...options,
      onIcon: options.AllowIconClick === false ? undefined : () => void openRecord(model),
      onContent: () => void openMenu({ ...options, model }),
    });
    if (card !== nothing) this.draw(card);
  }
}

/** A tap on a card's picture opens the record, a tap on its text the menu of actions. */
export class ContextMenuTimeList extends TimeListView {
  constructor(readonly options: ContextMenuTimeListOptions = {}) {
    super();
  }

  createTimeListItem(record: ListedTime) {
    const item = new TimeListItemContextView(record, this.options);
    item.render();
    return item;
  }
}

class TimeListItemSelectView extends TimeListItem {
  render() {
    const record = this.record as SJAModel; // only assignments are selected
    if (this.record instanceof TravelModel) this.record.set('ShowCommuteInfo', false);
    if (record.get('selected') !== false) record.set('selected', true);
    const toggle = () => record.set('selected', record.get('selected') !== true);
    this.draw(html`
      <label class="row">
        <input type="checkbox" .checked=${record.get('selected')} @change=${toggle}>
        ${summaryCard(record)}
      </label>`);
  }
}

/** Cards with a check box each; the choice is in the records' `selected`. */
export class SelectTimeList extends TimeListView {
  createTimeListItem(record: ListedTime) {
    const item = new TimeListItemSelectView(record);
    item.render();
    return item;
  }
}
