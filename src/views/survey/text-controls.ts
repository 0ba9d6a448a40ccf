import { html } from 'lit-html';
import { isApp } from '../../device/platform';
import { bind } from '../../lib/bind';
import { escapeMarkup } from '../../lib/markup';
import { readNumber } from '../../models/answer-checks';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { formatNumber } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { icon } from '../common/icon';
import { AnswerControl } from './answer-control';

export class TextControl extends AnswerControl {
  draw() {
    const { id, isDisabled } = this.item;
    const field = html`
      <input
        autocomplete="off"
        enterkeyhint="next"
        aria-labelledby="text_${id}"
        ?disabled=${isDisabled}
        ${bind(this.answer, 'AnswerText')}
      >`;
    if (!this.question.get('AllowBarcodeScan') || !isApp()) return field;
    const { CardEntryView_BtnCameraScanLabel } = LocalizedStrings.MobileClient_Views;
    return html`
      <div class="with-button">
        ${field}
        <button
          class="plain"
          aria-label=${CardEntryView_BtnCameraScanLabel}
          ?disabled=${isDisabled}
          @click=${() => this.scan()}
        >${icon('scan')}</button>
      </div>`;
  }

  private async scan() {
    reportButton('TextQuestion', 'ScanBarcode');
    try {
      const { scanBarcode } = await import('../../device/barcode');
      const [isRead, text] = await scanBarcode();
      if (isRead && text !== undefined) this.answer.set('AnswerText', text);
    } catch (error) {
      const { message } = error as Error;
      const { AddAssemblyWorkView_ScanBarCode_Error: text } = LocalizedStrings.MobileClient_Views;
      const { Errors } = LocalizedStrings.MobileClient_Literals;
      await MessageBox.tell(Errors, message ? `${text}: ${escapeMarkup(message)}` : text);
    }
  }
}

export class LongTextControl extends AnswerControl {
  draw() {
    const { id, isDisabled } = this.item;
    return html`
      <textarea
        rows="4"
        aria-labelledby="text_${id}"
        ?disabled=${isDisabled}
        ${bind(this.answer, 'AnswerText')}
      ></textarea>`;
  }
}

/** "," in French, for example; stored is always ".". */
const decimalMark = () => formatNumber(1.5).charAt(1);

/** A number with all its decimals; what would lose some, or is no number, stays as it was typed. */
function showNumber(text: string, decimalPlaces: number) {
  const typedDecimals = text.trim().split('.')[1]?.length ?? 0;
  const number = readNumber(text);
  if (number === null || typedDecimals > decimalPlaces || !Number.isSafeInteger(Math.trunc(number))) {
    return text.replace('.', decimalMark());
  }
  return formatNumber(number, {
    useGrouping: false,
    minimumFractionDigits: decimalPlaces,
    maximumFractionDigits: decimalPlaces,
  });
}

export class NumberControl extends AnswerControl {
  readonly #converter = {
    toField: (text = '') => showNumber(text, Math.max(0, this.question.get('DecimalPlaces') ?? 0)),
    toRecord: (text: string) => text.replace(decimalMark(), '.'),
  };

  draw() {
    const { id, isDisabled } = this.item;
    const isNegativeAllowed = (this.question.get('MinValueOrLen') ?? 0) < 0;
    return html`
      <input
        class="number"
        autocomplete="off"
        enterkeyhint="next"
        inputmode=${isNegativeAllowed ? 'text' : 'decimal' /* an iPhone's number pad has no minus sign */}
        aria-labelledby="text_${id}"
        ?disabled=${isDisabled}
        ${bind(this.answer, 'AnswerText', this.#converter)}
      >`;
  }
}
