import type { AnyRecord } from '../../lib/record';
import { View } from '../../lib/view';
import { reportButton } from '../../services/app-action-log';
import { pickTime, type TimeName } from './time-field';
import template from './worktime.tpl';

interface PickerOptions {
  /** Values as plain text. */
  readOnly?: boolean;
  showDuration?: boolean;
  showBeginDate?: boolean;
  showBeginTime?: boolean;
  showEndTime?: boolean;
  disabled?: boolean;
}

/** Shows or edits when the work of a record takes place. */
export class WorkTimeView extends View {
  readonly model: AnyRecord;
  options: PickerOptions = {};

  constructor({ model }: { model: AnyRecord }) {
    super();
    this.model = model;
    this.el.className = 'workTimePicker';
    this.listenTo(model, 'change:BeginDate change:BeginTime change:EndTime', () => this.render());
  }

  /** Draws what the options ask for; without any as before. */
  render(options = this.options) {
    this.options = options;
    this.draw(template(this));
    return this;
  }

  pick(name: TimeName) {
    return pickTime(this.model, name);
  }

  clear(name: TimeName) {
    reportButton('WorkTime-Mobile', 'Clear Date Time');
    this.model.set(name, '');
  }
}
