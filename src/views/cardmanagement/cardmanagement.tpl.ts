import { html, nothing } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { summaryCard } from '../common/tcc';
import cardDisplay from './carddisplay.tpl';
import type { CardManagementPage } from './cardmanagement';
import { changeCardID } from './cards';
import transactions from './cardtransactions.tpl';

const card = (page: CardManagementPage) => html`
  <h2>${page.cardModel.getCurrentCardManagementHeader()}</h2>
  ${cardDisplay(page)}
  <button id="btnChangeCardID" @click=${() => changeCardID(page)}>
    ${LocalizedStrings.MobileClient_Views.CardManagementView_BtnChangeCardIDLabel}
  </button>`;

export default (page: CardManagementPage) => {
  const { Back, Done } = LocalizedStrings.MobileClient_Literals;
  return html`
    <main class="cards">
      <section class="card padded">${summaryCard(page.original)}</section>
      ${page.allowCardActivation ? card(page) : nothing}
      ${transactions(page)}
    </main>
    <footer class="actions">
      <button class="back main">${page.allowChanges ? Done : Back}</button>
    </footer>`;
};
