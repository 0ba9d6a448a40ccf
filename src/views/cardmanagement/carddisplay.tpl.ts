import { html, nothing } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { CardManagementPage } from './cardmanagement';
import { activateCard, refreshCard } from './cards';

type CardInfo = ReturnType<CardManagementPage['cardModel']['getCurrentCardInfo']>;

const balance = ({ BalanceDollars, BalanceCents }: CardInfo) => html`
  <p class="balance">
    <strong>${BalanceDollars}</strong><span>${BalanceCents}</span>
    <small>${LocalizedStrings.MobileClient_Views.CardDisplayView_TodaysLimitLabel}</small>
  </p>`;

function action(page: CardManagementPage, { Loading, Active }: CardInfo) {
  const texts = LocalizedStrings.MobileClient_Views;
  if (Loading) {
    const text = Active ? texts.CardDisplayView_RefreshingLabel : texts.CardDisplayView_ActivatingLabel;
    return html`<span role="status">${text}</span>`;
  }
  return Active
    ? html`<button id="btnRefreshCard" @click=${() => refreshCard(page)}>${texts.CardDisplayView_btnRefreshLabel}</button>`
    : html`<button id="btnActivateCard" @click=${() => activateCard(page)}>${texts.CardDisplayView_btnActivateLabel}</button>`;
}

/** The card as it lies in the hand; of its number only the end. */
export default (page: CardManagementPage) => {
  const card = page.cardModel.getCurrentCardInfo();
  const texts = LocalizedStrings.MobileClient_Views;
  if (!card.HasDigits) return html`<p class="card padded soft">${texts.CardDisplayView_NoCardAssociatedLabel}</p>`;
  const look = !card.Active ? 'inactive' : card.Type === 'Product' ? 'product' : 'supply';
  return html`
    <div class=${`purchase-card ${look}`}>
      ${card.ShowBalance && card.HasBalance ? balance(card) : nothing}
      <p class="number">${card.DisplayDigits}</p>
      <div class="end">
        <span>${card.ExpirationDate ? `${texts.CardDisplayView_ExpirationLabel} ${card.ExpirationDate}` : nothing}</span>
        ${action(page, card)}
      </div>
    </div>`;
};
