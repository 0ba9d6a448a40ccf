import { escapeMarkup } from '../../lib/markup';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { format } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import type { CardManagementPage } from './cardmanagement';

const reportCardButton = ({ model, sja, cardModel }: CardManagementPage, button: string) =>
  reportButton(
    'CardManagement',
    button,
    `CallReportNo = ${model.id} SJANo = ${sja.id} Current Card Type: ${cardModel.get('CurrentCardType')}.`,
  );

export function changeCardID(page: CardManagementPage) {
  reportCardButton(page, 'ChangeCardIF');
  application.VUVeruda.navigate(`#${page.address}/cardentry`, { trigger: true });
}

/** One card serves one purpose at a time: activated for this one, it ends for the other. */
export async function activateCard(page: CardManagementPage) {
  reportCardButton(page, 'Activate Card');
  const { cardModel } = page;
  const type = cardModel.get('CurrentCardType');
  const other = type === 'Product' ? 'Supply' : 'Product';
  const isSameCard = cardModel.get(`${other}CardDigits`) === cardModel.get(`${type}CardDigits`);
  if (isSameCard && cardModel.get(`${other}CardStatus`) === 'Success') {
    const texts = LocalizedStrings.MobileClient_Views;
    const warning = format(texts.CardManagementView_CardDeactivating_WarningText, type, other);
    if (!(await MessageBox.confirm(texts.CardManagementView_CardDeactivating_HeaderText, warning))) return;
    cardModel.set({
      [`${other}CardStatus`]: 'Deactivated',
      [`${other}CardStatusReason`]: 'Card Requested for another purpose/user',
    });
  }
  await cardModel.activateCurrentCard();
}

export function refreshCard(page: CardManagementPage) {
  reportCardButton(page, 'Refresh Card');
  return page.cardModel.refreshCurrentCard();
}

/** Tells why the card that is shown can no longer be used, once. */
export function checkForCardActivationStatusReasonMessage({ cardModel }: CardManagementPage) {
  const { Type, Status, StatusReason } = cardModel.getCurrentCardInfo();
  if (!cardModel.lastChanged.includes(`${Type}CardStatus`)) return;
  const texts = LocalizedStrings.MobileClient_Views;
  const message = {
    Deactivated: [texts.CardManagementView_Deactivate_HeaderText, texts.CardManagementView_DeactivateMessageText],
    Failed: [texts.CardManagementView_CardFailed_HeaderText, texts.CardManagementView_CardFailed_MessageText],
  }[Status ?? ''];
  if (!message) return;
  const [header, text] = message;
  void MessageBox.tell(format(header, Type), format(text, Type, escapeMarkup(StatusReason)));
}
