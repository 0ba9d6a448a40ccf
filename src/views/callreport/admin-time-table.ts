import type { Key } from '../../lib/record-store';
import { View } from '../../lib/view';
import { type AdminTimeCollection, AdminTimeModel } from '../../models/admin-time';
import { BreakTimeCollection } from '../../models/break-time';
import { reportButton } from '../../services/app-action-log';
import template from './admin-time-table.tpl';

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
  readonly collection: AdminTimeCollection;
  /** A row for the first entry, which joins the list with its first value. */
  ghost?: AdminTimeModel;
  ghostRowAdded = false;

  constructor(readonly options: AdminTimeTableOptions) {
    super(options.el);
    this.collection = options.collection;
    this.listenTo(this.collection, 'add remove reset change', this.render);
  }

  render() {
    this.draw(template(this));
  }

  get rows() {
    return this.ghost ? [...this.collection, this.ghost] : this.collection.models;
  }

  /** Minutes of all complete admin times; one that ends before it begins ends on the next day. */
  get duration() {
    const periods = this.collection.models.filter(time => time.hasTimes()).map(time => time.period());
    return periods.reduce((sum, { begin, end }) => sum + (end - begin || 0), 0);
  }

  /** One incomplete admin time at a time. */
  get mayAdd() {
    const isComplete = (time: AdminTimeModel) => time.hasTimes() && !Number.isNaN(time.period().end);
    return !this.options.Disabled && this.rows.every(isComplete);
  }

  addAdminTime() {
    this.collection.add(this.#create());
  }

  #create() {
    const { ParentNo, DisplayPay } = this.options;
    return new AdminTimeModel({
      PK: this.collection.newKey(),
      Type: 'Time',
      Activity: 'Admin',
      BeginDate: null,
      BeginTime: null,
      EndTime: null,
      BitmapName: 'IconTime',
      BitmapPriorityLevel: 2,
      ParentTimeNo: ParentNo === undefined ? null : Number(ParentNo),
      BreakTimes: new BreakTimeCollection(),
      ...(DisplayPay !== undefined && { DisplayPay }),
    });
  }

  adminTimeExpanded({ target }: Event) {
    const { readOnly, Disabled } = this.options;
    const isOpen = (target as HTMLDetailsElement).open;
    if (!isOpen || readOnly || Disabled || this.collection.length || this.ghostRowAdded) return;
    const ghost = this.#create();
    this.ghost = ghost;
    this.ghostRowAdded = true;
    this.listenTo(ghost, 'change', () => this.#promote(ghost));
    this.render();
  }

  #promote(ghost: AdminTimeModel) {
    this.stopListening(ghost);
    this.ghost = undefined;
    this.ghostRowAdded = false;
    this.collection.add(ghost);
  }

  deleteAdmin(time: AdminTimeModel) {
    reportButton('Admin Time', 'Delete Admin Time');
    if (time !== this.ghost) return this.collection.remove(time);
    this.stopListening(time);
    this.ghost = undefined;
    this.render();
  }
}
