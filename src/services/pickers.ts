import dayjs, { type Dayjs } from 'dayjs';
import { html } from 'lit-html';
import { IsAndroid, IsIOS } from '../device/platform';
import { clock } from '../lib/clock';
import { hearDismissal } from '../lib/dialog';
import { View } from '../lib/view';
import { LocalizedStrings } from '../nls/localized-strings';
import { FormatTime, MaxDate, MinDate, placeToday, readDisplayed } from './format';
import { pages } from './screen';

const DAYS_A_WEEK = 7;

const kinds = {
  date: {
    fieldFormat: 'YYYY-MM-DD',
    read: (text: string) => dayjs(`${text}T00:00`),
    title: (date: Dayjs) => date.toDate().toLocaleDateString(dayjs.locale(), { dateStyle: 'full' }),
  },
  time: {
    fieldFormat: 'HH:mm',
    read(text: string) {
      const [hour, minute] = text.split(':').map(Number);
      return text ? placeToday(hour, minute) : dayjs(null);
    },
    title: (time: Dayjs) => FormatTime(time),
  },
};

/** Lies over any popup, which stays as it is underneath. */
class PickerView extends View {
  declare readonly el: HTMLDialogElement;

  constructor(
    private readonly kind: keyof typeof kinds,
    private choice: Dayjs,
    private readonly answer: (choice?: Dayjs) => void,
  ) {
    super(document.createElement('dialog'));
    hearDismissal(this.el, () => this.end());
    this.listenTo(pages, 'leaving', () => this.end());
  }

  render() {
    const { fieldFormat, title } = kinds[this.kind];
    const { OK, Cancel } = LocalizedStrings.MobileClient_Literals;
    const text = this.choice.isValid() ? title(this.choice) : '';
    this.draw(html`
      <h1 tabindex="-1">${text}</h1>
      <div class="field">
        <input type=${this.kind} aria-label=${text} value=${this.choice.format(fieldFormat)} @change=${this.changed}>
      </div>
      <div class="buttons">
        <button class="main" ?disabled=${!text} @click=${() => this.end(this.choice)}>${OK}</button>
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

const pick = (kind: keyof typeof kinds, start: Dayjs) =>
  new Promise<Dayjs | undefined>(answer => new PickerView(kind, start, answer).open());

/** What the field that asks shows now, else the present. */
function startOf(text: string, format: 'DateFormat' | 'TimeFormat') {
  const start = readDisplayed(text, format);
  return text.trim() && start.isValid() ? start : dayjs(clock.now());
}

/** The latest such weekday up to the date; Sunday, 0, leaves the date. */
const toWeekStart = (date: Dayjs, weekday: number) =>
  weekday ? date.subtract((date.day() - weekday + DAYS_A_WEEK) % DAYS_A_WEEK, 'day') : date;

/** Asks for a day, at the one that is displayed; nothing when the user leaves it at that. */
export async function showDatePicker(initialDate = '', firstdayoftheweek = 0): Promise<Date | undefined> {
  const date = await pick('date', startOf(initialDate, 'DateFormat'));
  if (!date) return undefined;
  if (date.isBefore(MinDate)) return MinDate;
  if (date.isAfter(MaxDate)) return MaxDate;
  return toWeekStart(date, firstdayoftheweek).toDate();
}

/** Asks for a time of today, from the one that is displayed; nothing when the user leaves it at that. */
export const showTimePicker = async (initialTime = '') =>
  (await pick('time', startOf(initialTime, 'TimeFormat')))?.toDate();
