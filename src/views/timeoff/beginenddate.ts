import { View } from '../../lib/view';
import type { BlackoutModel, TimeOff } from '../../models/time-off';
import template from './beginenddate.tpl';
import { boxesOf, isReadOnly, switchAllDay, toShownForm } from './period';

interface BeginEndDateOptions {
  model: BlackoutModel;
  /** The days that a weekly period may begin and end on. */
  DaysofWeekList?: TimeOff['DaysofWeekList'];
}

/** Edits a period: once or every week, whole days or from one time to another. */
export class BeginEndDateView extends View {
  readonly model: BlackoutModel;
  readonly days: TimeOff['DaysofWeekList']['Items'];

  constructor({ model, DaysofWeekList }: BeginEndDateOptions) {
    super();
    this.el.className = 'form';
    this.model = model;
    this.days = DaysofWeekList?.Items ?? [];
    toShownForm(model);
    this.listenTo(model, 'change', this.render);
  }

  get boxes() {
    return boxesOf(this.model);
  }

  get isReadOnly() {
    return isReadOnly(this.model);
  }

  render() {
    this.draw(template(this));
  }

  allDayChanged({ target }: Event) {
    switchAllDay(this.model, (target as HTMLInputElement).checked);
  }

  recurringChanged({ target }: Event) {
    this.model.set('boxes', { ...this.boxes, isRecurring: (target as HTMLInputElement).checked });
  }
}
