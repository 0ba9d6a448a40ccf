import dayjs from 'dayjs';
import { html, nothing } from 'lit-html';
import { clock } from '../../lib/clock';
import { QuestionType } from '../../models/question-definition';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { FormatDate, FormatTime } from '../../services/format';
import { showDatePicker, showTimePicker } from '../../services/pickers';
import { icon } from '../common/icon';
import { AnswerControl } from './answer-control';
import type { QandAListItemView } from './question-item';

const DATE = 'YYYY-MM-DD';
const TIME = 'HH:mm';
const DATE_LENGTH = DATE.length;
/** Stands for the time until the user has given one. */
const NOON = '12:00';

const showDate = (date: string) => (date ? FormatDate(`${date}T00:00`) : '');
const showTime = (time: string) => (time ? FormatTime(`2000-01-01T${time}`) : '');

/** A date, a time, or both, each with its own button: one may be given while the other is still missing. */
export class DateTimeControl extends AnswerControl {
  readonly #type = this.question.get('QuestionType');
  #date = '';
  #time = '';

  constructor(item: QandAListItemView) {
    super(item);
    const text = this.answer.get('AnswerText') ?? '';
    const date = text.slice(0, DATE_LENGTH);
    const time = this.#type === QuestionType.Time ? text : text.slice(DATE_LENGTH + 1);
    if (showDate(date)) this.#date = date;
    if (showTime(time)) this.#time = time;
  }

  draw() {
    return html`
      ${this.#type === QuestionType.Time ? nothing : this.#drawPart('calendar', showDate(this.#date), this.#pickDate, this.#clearDate)}
      ${this.#type === QuestionType.Date ? nothing : this.#drawPart('clock', showTime(this.#time), this.#pickTime, this.#clearTime)}`;
  }

  #drawPart(
    picture: 'calendar' | 'clock',
    shown: string,
    pick: (shown: string, name: string) => Promise<void>,
    clear: () => void,
  ) {
    const { isDisabled, id } = this.item;
    const name =
      picture === 'calendar'
        ? LocalizedStrings.DesktopClient_Views.dlg_OtherPay_Date_Header_Text
        : timeTexts().dlg_Travel_lblTimeContent;
    const run = async ({ currentTarget }: Event, action: () => unknown) => {
      const [button] = ((currentTarget as Element).parentElement as Element).children;
      await action();
      (button as HTMLElement).focus(); // the next key goes on from here
    };
    return html`
      <div class="part clearable">
        <button
          class="picker"
          aria-label="${name} ${shown}"
          aria-describedby="text_${id}"
          ?disabled=${isDisabled}
          @click=${(event: Event) => run(event, () => pick(shown, name))}
        >${icon(picture)}<span>${shown}</span></button>
        <button
          class="plain"
          aria-label="${LocalizedStrings.MobileClient_Literals.Clear} ${name}"
          ?disabled=${isDisabled || !shown}
          @click=${(event: Event) => run(event, clear)}
        >${icon('cross')}</button>
      </div>`;
  }

  readonly #pickDate = async (shown: string, name: string) => {
    const date = await showDatePicker(shown, 0, name);
    if (!date) return;
    this.#date = dayjs(date).format(DATE);
    this.#write();
  };

  readonly #pickTime = async (shown: string, name: string) => {
    const time = await showTimePicker(shown, name);
    if (!time) return;
    this.#time = dayjs(time).format(TIME);
    this.#write();
  };

  #write() {
    const date = this.#date || dayjs(clock.now()).format(DATE);
    const texts: Partial<Record<QuestionType, string>> = {
      [QuestionType.Date]: this.#date,
      [QuestionType.Time]: this.#time,
      [QuestionType.DateTime]: `${date} ${this.#time || NOON}`,
    };
    this.#save(texts[this.#type] ?? '');
  }

  #save(text: string) {
    const former = this.answer.get('AnswerText') ?? '';
    this.answer.set('AnswerText', text);
    if (text === former) this.answer.triggerBaseChange(); // a part has changed, and with it what is missing
  }

  readonly #clearDate = () => {
    this.#date = '';
    this.#save('');
  };

  readonly #clearTime = () => {
    this.#time = '';
    this.#save('');
  };

  override clear() {
    this.#date = '';
    this.#time = '';
    this.answer.set('AnswerText', '');
  }

  override findGap() {
    if (this.#type !== QuestionType.DateTime || Boolean(this.#date) === Boolean(this.#time)) return undefined;
    const texts = LocalizedStrings.MobileClient_Models;
    return this.#date ? texts.QandA_DateTimeValidation_TimeMissing : texts.QandA_DateTimeValidation_DateMissing;
  }
}
