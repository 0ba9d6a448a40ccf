import { html } from 'lit-html';
import type { SJAModel } from '../../models/assignment';
import { LocalizedStrings } from '../../nls/localized-strings';
import { VarnBaseDialog } from '../../services/dialog';
import { DateBinding, FormatDate } from '../../services/format';
import type { TimeName } from '../common/time-field';
import { WorkTimeView } from '../common/worktime';

interface PriorityDay {
  PriorityDate: string;
  DayOfWeekText: string;
  Description: string;
}

/** The days on which a job should preferably be done. */
export interface PrioritySchedule {
  Days?: { Value: PriorityDay }[] | null;
}

type Days = NonNullable<PrioritySchedule['Days']>;

/** Offers the preferred days of a job; its result is the chosen one, or "other" for a day of the user's own. */
class SelectView extends VarnBaseDialog {
  readonly id = 'popList';
  override dismissible = true;
  override maxWidth = 400;

  constructor(private readonly days: Days) {
    super();
  }

  render() {
    this.draw(html`
      <h1 tabindex="-1">${LocalizedStrings.MobileClient_Views.WorkTimeView_BeginDate}</h1>
      <ul class="rows">
        ${this.days.map(({ Value }) => html`<li>${this.#row(Value)}</li>`)}
        <li><button class="row" @click=${() => this.choose('other')}><span class="grow">Other Date</span></button></li>
      </ul>`);
  }

  #row({ PriorityDate, DayOfWeekText, Description }: PriorityDay) {
    return html`
      <button class="row" @click=${() => this.choose(PriorityDate)}>
        <span>${FormatDate(PriorityDate)}</span>
        <span class="grow">${DayOfWeekText}<br><small class="soft">${Description}</small></span>
      </button>`;
  }

  choose(day: string) {
    this.dialogResult = day;
    this.close();
  }
}

/** Edits day and time of an assignment whose job has preferred days. */
export class JobPriorityDateTimeView extends WorkTimeView {
  readonly #days: Days;

  constructor({ model, days }: { model: SJAModel; days: Days }) {
    super({ model });
    this.#days = days;
  }

  override async pick(name: TimeName) {
    if (name !== 'BeginDate') return super.pick(name);
    const list = new SelectView(this.#days);
    list.show();
    const day = await list.finished;
    if (day === 'other') return super.pick(name);
    if (!day) return false;
    this.model.set(name, DateBinding.toRecord(FormatDate(day as string)));
    return true;
  }
}
