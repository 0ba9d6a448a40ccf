import dayjs, { type Dayjs } from 'dayjs';
import { html, nothing } from 'lit-html';
import { IsAndroid, IsIOS } from '../device/platform';
import { clock } from '../lib/clock';
import { hearDismissal } from '../lib/dialog';
import { View } from '../lib/view';
import { LocalizedStrings } from '../nls/localized-strings';
import { MaxDate, MinDate, placeToday, readDisplayed } from './format';
import { pages } from './screen';

const DAYS_A_WEEK = 7;

const kinds = {
  date: {
    fieldFormat: 'YYYY-MM-DD',
    read: (text: string) => dayjs(`${text}T00:00`),
  },
  time: {
    fieldFormat: 'HH:mm',
    read(text: string) {
      const [hour, minute] = text.split(':').map(Number);
      return text ? placeToday(hour, minute) : dayjs(null);
    },
  },
};

/** Lies over any popup, which stays as it is underneath. */
class PickerView extends View {
  declare readonly el: HTMLDialogElement;

  constructor(
    private readonly kind: keyof typeof kinds,
    private choice: Dayjs,
    private readonly label: string,
    private readonly answer: (choice?: Dayjs) => void,
  ) {
    super(document.createElement('dialog'));
    hearDismissal(this.el, () => this.end());
    this.listenTo(pages, 'leaving', () => this.end());
  }

  render() {
    const { fieldFormat } = kinds[this.kind];
    const { OK, Cancel } = LocalizedStrings.MobileClient_Literals;
    const isValid = this.choice.isValid();
    const day =
      this.kind === 'date' && isValid
        ? this.choice.toDate().toLocaleDateString(dayjs.locale(), { dateStyle: 'full' })
        : '';
    const heading = this.label.replace(/\s*:$/, '') || day;
    this.draw(html`
      <h1 tabindex="-1">${heading}</h1>
      ${day && day !== heading ? html`<p>${day}</p>` : nothing}
      <div class="field">
        <input type=${this.kind} aria-label=${heading} value=${this.choice.format(fieldFormat)} @change=${this.changed}>
      </div>
      <div class="buttons">
        <button class="main" ?disabled=${!isValid} @click=${() => this.end(this.choice)}>${OK}</button>
        <button @click=${() => this.end()}>${Cancel}</button>
      </div>`);
  }

  open() {
    this.render();
    document.body.append(this.el);
    this.el.showModal();
    if (!IsAndroid() && !IsIOS()) return;
    try {
      this.el.querySelector('input')?.showPicker();
    } catch {} // only allowed right after a tap; the field opens it as well
  }

  private changed({ target }: Event) {
    this.choice = kinds[this.kind].read((target as HTMLInputElement).value);
    if (IsAndroid() && this.choice.isValid())
      this.end(this.choice); // its own picker has already asked for an OK
    else this.render();
  }

  private end(choice?: Dayjs) {
    this.remove();
    this.answer(choice);
  }
}

const pick = (kind: keyof typeof kinds, start: Dayjs, label: string) =>
  new Promise<Dayjs | undefined>(answer => new PickerView(kind, start, label, answer).open());

/** What the field that asks shows now, else the present. */
function startOf(text: string, format: 'DateFormat' | 'TimeFormat') {
  const start = readDisplayed(text, format);
  return text.trim() && start.isValid() ? start : dayjs(clock.now());
}

/** The latest such weekday up to the date; Sunday, 0, leaves the date. */
const toWeekStart = (date: Dayjs, weekday: number) =>
  weekday ? date.subtract((date.day() - weekday + DAYS_A_WEEK) % DAYS_A_WEEK, 'day') : date;

/**
 * Asks for a day, at the one that is displayed; nothing when the user leaves it at that. The label tells what the day is
 * for.
 */
export async function showDatePicker(initialDate = '', firstdayoftheweek = 0, label = ''): Promise<Date | undefined> {
  const date = await pick('date', startOf(initialDate, 'DateFormat'), label);
  if (!date) return undefined;
  if (date.isBefore(MinDate)) return MinDate;
  if (date.isAfter(MaxDate)) return MaxDate;
  return toWeekStart(date, firstdayoftheweek).toDate();
}

/** Asks for a time of today, from the one that is displayed; nothing when the user leaves it at that. */
export const showTimePicker = async (initialTime: string, label: string) =>
  (await pick('time', startOf(initialTime, 'TimeFormat'), label))?.toDate();
