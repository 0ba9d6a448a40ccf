import { html, nothing } from 'lit-html';
import { isApp } from '../../device/platform';
import { LocalizedStrings } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import { summaryCard } from '../common/tcc';
import { COMDATA_PREFIX } from './card-digits';
import type { CardEntryPage } from './cardentry';

const suppressPoint = (event: KeyboardEvent) => {
  if (event.key === '.') event.preventDefault();
};

export default (page: CardEntryPage) => {
  const texts = LocalizedStrings.MobileClient_Views;
  const scan = html`
    <button id="btnCameraScan" @click=${page.scan}>${icon('camera')}${texts.CardEntryView_BtnCameraScanLabel}</button>`;
  return html`
    <main>
      <section class="card padded">${summaryCard(page.original)}</section>
      <h2>${page.cardModel.getCurrentCardManagementHeader()}</h2>
      <label class="field">
        ${texts.CardEntryView_CardNumberLabel}
        <span class=${page.isComdata ? 'card-number prefixed' : 'card-number'}>
          <span class="prefix" ?hidden=${!page.isComdata}>${COMDATA_PREFIX}</span>
          <input class="card-digits" inputmode="numeric" autocomplete="off" spellcheck="false"
            @keydown=${suppressPoint} @input=${page.groupDigits}>
        </span>
      </label>
      ${isApp() ? scan : nothing}
    </main>
    <footer class="actions">
      <button class="back">${LocalizedStrings.MobileClient_Literals.Back}</button>
      <button id="btnConfirm" class="main" @click=${page.confirm}>${texts.CardEntryView_BtnConfirmLabel}</button>
    </footer>`;
};
