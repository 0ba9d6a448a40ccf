import { html } from 'lit-html';
import { markup } from '../../lib/markup';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { SignatureNagMessageView } from './signature-reminder';

export default (dialog: SignatureNagMessageView) => html`
  <h1 tabindex="-1">${dialog.options.HeaderText}</h1>
  <div class="message">${markup(dialog.options.MessageText)}</div>
  <div class="buttons">
    <button id="btnOkay" class="main" @click=${dialog.btnOkay_clicked}>${LocalizedStrings.MobileClient_Literals.OK}</button>
  </div>
  <label class="check">
    <input id="chkTurnOffNag" type="checkbox" @change=${dialog.turnOff}>
    ${LocalizedStrings.MobileClient_Views.SignatureNagMessageView_TurnOff}
  </label>`;
