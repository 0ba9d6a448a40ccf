import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import type { QandAListItemView } from './question-item';

/** How one type of question is answered; writes into the answer of its item, which is drawn again after a change. */
export abstract class AnswerControl {
  constructor(protected readonly item: QandAListItemView) {}

  protected get answer() {
    return this.item.answerModel;
  }

  protected get question() {
    return this.item.questionModel;
  }

  abstract draw(): unknown;

  /** Takes the answer back; missing where the user has no button for it. */
  clear?(): void;

  /** What only the control knows to be missing. */
  findGap?(): string | undefined;

  remove?(): void;

  protected drawClearButton() {
    const { Clear } = LocalizedStrings.MobileClient_Literals;
    const isIdle = this.item.isDisabled || !this.answer.get('AnswerText');
    return html`
      <button class="plain" aria-label=${Clear} ?disabled=${isIdle} @click=${() => this.item.clear()}>
        ${icon('cross')}
      </button>`;
  }
}
