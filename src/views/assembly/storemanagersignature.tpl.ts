import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { validateSignature } from '../callreport/save-signature';
import signing from '../callreport/signing.tpl';
import { icon } from '../common/icon';
import { summaryCard } from '../common/tcc';
import type { StoreManagerSignatureDialog } from './storemanagersignature';

export default (page: StoreManagerSignatureDialog) => {
  const texts = LocalizedStrings.MobileClient_Views;
  const { Colon, Cancel } = LocalizedStrings.MobileClient_Literals;
  const isDisabled = !page.isSignatureEnabled;
  return html`
    <main class="signature sign-off">
      <section class="card padded">${summaryCard(page.model.get('OriginalSJA'))}</section>
      <p>
        <strong>${texts.SignatureView_ManagerInstructions_HeaderText}${Colon}</strong>
        ${texts.SignatureView_ManagerInstructions_ContentText} ${icon('check')}
        ${texts.SignatureView_ManagerInstructions_CheckMarkText}
      </p>
      <h2>${texts.SignatureView_AssembledList_LabelText}</h2>
      ${page.assemblyItemList.el}
      <fieldset class="signature-controls card padded" ?disabled=${isDisabled} ?inert=${isDisabled}>
        ${signing(page)}
      </fieldset>
    </main>
    <footer class="actions">
      <button class="back" @click=${page.onBack}>${Cancel}</button>
      <button id="btnSave" class="main" ?disabled=${isDisabled} @click=${() => validateSignature(page)}>
        ${texts.SignatureView_btnSubmit}
      </button>
    </footer>`;
};
