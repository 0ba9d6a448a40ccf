import { View } from '../../lib/view';
import { type BreakTimeCollection, BreakTimeModel } from '../../models/break-time';
import { minutesOfBreak } from '../../models/time';
import template from './break-table.tpl';

interface BreakTableOptions {
  /** The travel's breaks, which are edited in place. */
  collection: BreakTimeCollection;
  Disabled: boolean;
  /** The travel has been approved, so that no break is added. */
  AllowUnApprove: boolean;
}

/** The breaks taken during a travel, with their total. */
export class BreakTimeTableView extends View {
  readonly collection: BreakTimeCollection;

  constructor(readonly options: BreakTableOptions) {
    super();
    this.collection = options.collection;
    this.listenTo(this.collection, 'add remove change', this.render);
  }

  render() {
    this.draw(template(this));
  }

  get minutes() {
    return this.collection.models.reduce((sum, { attributes }) => sum + minutesOfBreak(attributes), 0);
  }

  /** One incomplete break at a time. */
  get mayAdd() {
    const { Disabled, AllowUnApprove } = this.options;
    const isComplete = (each: BreakTimeModel) => each.get('BeginTime') && each.get('EndTime');
    return !Disabled && !AllowUnApprove && this.collection.models.every(isComplete);
  }

  add() {
    this.collection.add(new BreakTimeModel({ PK: this.collection.newKey(), BeginTime: null, EndTime: null }));
  }

  /** Whoever opens an empty table wants to enter a break. */
  expanded({ target }: Event) {
    if ((target as HTMLDetailsElement).open && this.collection.length === 0 && this.mayAdd) this.add();
  }
}
