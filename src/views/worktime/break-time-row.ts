import dayjs from 'dayjs';
import { clock } from '../../lib/clock';
import { withBreaks } from '../../lib/markup';
import { View } from '../../lib/view';
import { type BreakTimeModel, requiredBreakMinutes, shortestBreakMinutes } from '../../models/break-time';
import { PunchModel } from '../../models/punch';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { FormatOffsetDateTime, format } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { pickTime } from '../common/time-field';
import template from './break-time-row.tpl';
import { breakSeconds, clockText, SECONDS_PER_MINUTE } from './durations';
import { createNewPunch, displayLocationAlerts } from './punch-recording';
import type { WorkTimeNewView } from './work-time';

type BreakTime = 'BeginTime' | 'EndTime';

/** One meal break, with the buttons that end it while it is on. */
export class BreakTimeRowView extends View {
  constructor(
    readonly block: WorkTimeNewView,
    readonly model: BreakTimeModel,
  ) {
    super();
    this.el.className = 'meal-break';
  }

  render() {
    this.el.setAttribute('breaksequenceid', String(this.block.model.get('BreakTimes').models.indexOf(this.model)));
    this.draw(template(this));
  }

  get isRunning() {
    return this.block.currentlyWorking() && !this.model.get('EndTime');
  }

  get duration() {
    const { BeginTime, EndTime } = this.model.attributes;
    const seconds = breakSeconds(BeginTime, EndTime || (this.isRunning ? clock.now() : BeginTime), !EndTime);
    return { seconds, text: clockText(seconds, this.isRunning) };
  }

  /** Below the limit a break can only be cancelled, from the required length on only ended. */
  get length(): 'tooShort' | 'short' | 'full' {
    const { seconds } = this.duration;
    if (seconds < shortestBreakMinutes() * SECONDS_PER_MINUTE) return 'tooShort';
    return seconds < requiredBreakMinutes() * SECONDS_PER_MINUTE ? 'short' : 'full';
  }

  /** While work is running, only breaks added by hand and the end of the last one can be emptied. */
  mayClear(name: BreakTime) {
    if (this.block.breatTimesDisabled) return false;
    if (!this.block.currentlyWorking() || this.model.get('FromEditmode')) return true;
    const isLast = this.block.model.get('BreakTimes').at(-1) === this.model;
    return isLast && (name === 'EndTime' || this.isRunning);
  }

  async endMealBreak() {
    reportButton('BreakTime', 'End MealBreak');
    const end = clock.now();
    const minutes = this.#minutesUntil(end);
    const texts = LocalizedStrings.MobileClient_Views;
    if (minutes < requiredBreakMinutes()) {
      const question = this.#tellLength(texts.BreaktimeView_ShortMealBreakWarning_Text, minutes);
      if (!(await MessageBox.confirm(texts.BreaktimeView_ShortMealBreakWarning_HeaderText, question))) return;
      reportButton('Short Meal Break', 'End MealBreak');
      this.model.set('SuppressBreakMinLimitValidation', true);
    }
    const EndTime = FormatOffsetDateTime(end);
    const taken = { begin: dayjs(this.model.get('BeginTime')), end: dayjs(end) };
    const BeginTime = FormatOffsetDateTime(this.block.coverBreak(taken));
    this.model.set({ BeginTime, EndTime });
    await createNewPunch(this.block, 'Start', EndTime, 'End Meal Break Punch');
  }

  async cancelMealBreak() {
    reportButton('BreakTime', 'Cancel MealBreak');
    const end = clock.now();
    const texts = LocalizedStrings.MobileClient_Views;
    const question = this.#tellLength(texts.BreaktimeView_CancelMealBreak_Text, this.#minutesUntil(end));
    if (!(await MessageBox.confirm(texts.BreaktimeView_CancelMealBreak_HeaderText, question))) return;
    this.block.model.get('BreakTimes').remove(this.model);
    await createNewPunch(this.block, 'Start', FormatOffsetDateTime(end), 'Cancel Meal Break Punch');
  }

  #minutesUntil(end: Date) {
    return Math.floor(breakSeconds(this.model.get('BeginTime'), end, true) / SECONDS_PER_MINUTE);
  }

  #tellLength(text: string, minutes: number) {
    return withBreaks(format(text, minutes, requiredBreakMinutes()));
  }

  async explainCancel() {
    reportButton('BreakTime', 'End MealBreak Help');
    if (this.length === 'full') return;
    const texts = LocalizedStrings.MobileClient_Views;
    const { BreaktimeView_MealBreakClockHelp_Title, BreaktimeView_CancelMealBreakClockHelp_Text } = texts;
    await MessageBox.tell(BreaktimeView_MealBreakClockHelp_Title, BreaktimeView_CancelMealBreakClockHelp_Text);
  }

  async pick(name: BreakTime) {
    reportButton('BreakTime', 'Select BreakTime');
    if (await pickTime(this.model, name)) reportButton('BreakTime', 'Input Changed');
  }

  clear(name: BreakTime) {
    reportButton('BreakTime', 'Clear MealBreak');
    reportButton('BreakTime', 'Input Changed');
    this.model.set(name, '');
    if (name === 'BeginTime' && this.isRunning) this.block.model.get('BreakTimes').remove(this.model);
  }

  explainPin(name: BreakTime) {
    const [place, punch] =
      name === 'BeginTime'
        ? ['Break BeginTime PushPin', this.model.get('BreakBeginTimePunch')]
        : ['Break EndTime PushPin', this.model.get('BreakEndTimePunch')];
    reportButton('BreakTime', place);
    const made = punch && !(punch instanceof PunchModel) ? new PunchModel(punch) : punch;
    void displayLocationAlerts(this.block, made || null);
  }
}
