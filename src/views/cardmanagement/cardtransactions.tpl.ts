import { html, nothing } from 'lit-html';
import { isApp } from '../../device/platform';
import { BLANK_PHOTO } from '../../models/answer';
import type { CardTransactionModel } from '../../models/card-transactions';
import { LocalizedStrings } from '../../nls/localized-strings';
import { FormatDate, FormatTime, toCurrency } from '../../services/format';
import { doneOfAll } from '../common/done-of-all';
import { type IconName, icon } from '../common/icon';
import type { CardManagementPage } from './cardmanagement';
import {
  deleteReceiptPhoto,
  getReceiptPhotoThumbnailUrl,
  hasStoredReceipt,
  takeReceiptPhoto,
  thumbnail_click,
} from './receipts';

const showBlank = ({ target }: Event) => {
  (target as HTMLImageElement).src = BLANK_PHOTO;
};

function button(transaction: CardTransactionModel, picture: IconName, name: string, run: () => unknown) {
  const label = `${name}, ${transaction.get('TransactionID')}`;
  return html`<button class="plain" aria-label=${label} @click=${run}>${icon(picture)}</button>`;
}

function cameraButtons(transaction: CardTransactionModel) {
  const { EvidenceView_Camera, EvidenceView_Gallery } = LocalizedStrings.MobileClient_Views;
  const take = (source: 'camera' | 'gallery') => () => takeReceiptPhoto(transaction, source);
  return html`
    ${button(transaction, 'camera', EvidenceView_Camera, take('camera'))}
    ${isApp() ? button(transaction, 'image', EvidenceView_Gallery, take('gallery')) : nothing}`;
}

function receipt(page: CardManagementPage, transaction: CardTransactionModel, isEditable: boolean) {
  if (!transaction.get('HasPhoto') && !hasStoredReceipt(transaction)) return nothing;
  const source = getReceiptPhotoThumbnailUrl(transaction, page.openedAt) ?? BLANK_PHOTO;
  const remove = () => deleteReceiptPhoto(page, transaction);
  return html`
    <div class="receipt">
      <button class="plain thumbnail" @click=${() => thumbnail_click(page, transaction)}>
        <img src=${source} alt=${transaction.get('TransactionID')} width="100" height="100" @error=${showBlank}>
      </button>
      ${isEditable ? button(transaction, 'remove', LocalizedStrings.MobileClient_Literals.Delete, remove) : nothing}
    </div>`;
}

function row(page: CardManagementPage, transaction: CardTransactionModel) {
  const { PurchaseAmount = 0, PurchaseDateTime = null, TransactionID } = transaction.attributes;
  const isEditable = page.sja.get('Status') !== 'Completed' || !hasStoredReceipt(transaction);
  return html`
    <li class="transaction">
      <div class="purchase">
        <strong>${toCurrency(PurchaseAmount)}</strong>
        <span>${FormatDate(PurchaseDateTime)} ${FormatTime(PurchaseDateTime)}</span>
        <small class="soft">${TransactionID}</small>
      </div>
      ${isEditable ? cameraButtons(transaction) : nothing}
      <span class="good">${transaction.hasReceiptPhoto() ? icon('check') : nothing}</span>
      ${receipt(page, transaction, isEditable)}
    </li>`;
}

/** How many receipts there are. */
function count({ cardTransactions }: CardManagementPage) {
  const { HasTransactions, ReceiptCount, TransactionCount } = cardTransactions.getReceiptInfo();
  return HasTransactions ? html`(${doneOfAll(ReceiptCount, TransactionCount)})` : nothing;
}

function table(page: CardManagementPage) {
  const texts = LocalizedStrings.MobileClient_Views;
  const { models } = page.cardTransactions;
  if (!models.length) return html`<p class="card padded soft">${texts.CardTransactions_NothingToShow_Label}</p>`;
  const total = models.reduce((sum, transaction) => sum + Number(transaction.get('PurchaseAmount') || 0), 0);
  return html`
    <ul class="card rows">
      ${models.map(transaction => row(page, transaction))}
      <li class="row total">${texts.CardTransactions_Total_Label} ${toCurrency(total)}</li>
    </ul>`;
}

export default (page: CardManagementPage) => {
  if (!page.cardModel.getCurrentCardInfo().HasDigits && !page.cardTransactions.length) return nothing;
  return html`
    <h2>${LocalizedStrings.MobileClient_Views.CardManagementView_TransactionSummaryLabel} ${count(page)}</h2>
    ${table(page)}`;
};
