import { IsAndroid, IsIOS } from '../../device/platform';
import { CardScanner } from '../../device/plugins';
import type { Key } from '../../lib/record-store';
import type { SJAModel } from '../../models/assignment';
import type { CallReportModel } from '../../models/callreport';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { keepOriginal } from '../callreport/open-assignment';
import { PageView } from '../common/page';
import { validate } from '../common/validation-dialog';
import { completeCardDigits, groupCardDigits } from './card-digits';
import template from './cardentry.tpl';
import { type CardPageOptions, fetchReportOfCards } from './loading';
import './cardentry.css';

export async function getLoadData(options: CardPageOptions) {
  const model = await fetchReportOfCards(options, 'CardEntryPage');
  return model && { model };
}

interface CardEntryOptions {
  model: CallReportModel;
  StoreJobNo: Key;
  SJAID: Key;
}

interface ScannedCard {
  cardType: string;
  cardNumber: string;
}

/** Nothing when the scanner has read some other card. */
function usableDigits({ cardType, cardNumber }: ScannedCard) {
  if (cardType === 'MasterCard') return cardNumber;
  // A Comdata card is unknown to the scanners; Android's fills its ten digits up.
  if (IsAndroid() && cardType === 'Unknown' && cardNumber.indexOf('00000') === 10) return cardNumber.slice(0, 10);
  return IsIOS() && cardType === '' && cardNumber.length === 10 ? cardNumber : undefined;
}

/** Takes the number of the card that the employee is about to use. It leaves the field only for the card's record. */
export class CardEntryPage extends PageView {
  override headerConfig = {
    title: LocalizedStrings.MobileClient_Views.CardEntryView_CardNumberLabel,
    backBtn: true,
    menuBtn: false,
    mailBtn: false,
  };
  readonly model: CallReportModel;
  readonly sja: SJAModel;
  readonly original: SJAModel;
  isComdata = false;

  constructor({ model, SJAID }: CardEntryOptions) {
    super();
    this.model = model;
    this.sja = model.getSJAByID(SJAID) as SJAModel; // the route has made sure of it
    this.original = keepOriginal(model, this.sja);
  }

  get cardModel() {
    return this.sja.get('CardActivation');
  }

  get #field() {
    return this.el.querySelector('.card-digits') as HTMLInputElement;
  }

  render() {
    this.draw(template(this));
  }

  /** Keeps the caret at the end while digits are added there, else where it is. */
  groupDigits() {
    const field = this.#field;
    const { selectionStart, selectionEnd, value } = field;
    const { text, isComdata } = groupCardDigits(value);
    field.value = text;
    if (selectionEnd !== value.length) field.setSelectionRange(selectionStart, selectionEnd);
    this.isComdata = isComdata;
    this.render();
  }

  #report(button: string) {
    reportButton('CardEntry', button, `CallReportNo = ${this.model.id} SJANo = ${this.sja.id}.`);
  }

  async confirm() {
    this.#report('Confirm Digits');
    const { cardModel } = this;
    const checked = cardModel.validateCardDigits(completeCardDigits(this.#field.value));
    if (!checked.ValidateSucceeded) return void (await validate(checked.ValidationMessages, { record: cardModel }));
    if (checked.CardDigits !== cardModel.getCurrentCardInfo().Digits) {
      cardModel.setCurrentCardDigits(checked.CardDigits);
    }
    application.VUVeruda.back();
  }

  async scan() {
    this.#report('Camera Sacn Digits');
    const card = await CardScanner.scan().catch(() => undefined); // cancelled, or nothing could be read
    const digits = card && usableDigits(card);
    if (digits) this.#field.value = digits;
    this.#field.dispatchEvent(new Event('input'));
  }
}
