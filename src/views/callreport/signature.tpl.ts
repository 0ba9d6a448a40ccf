import { html } from 'lit-html';
import { bind } from '../../lib/bind';
import { LocalizedStrings } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import { validateSignature } from './save-signature';
import type { SignatureView } from './signature';
import signing from './signing.tpl';

const texts = () => LocalizedStrings.MobileClient_Views;

export default (page: SignatureView) => html`
  <main class="signature">
    <details class="card" open>
      <summary class="row">
        <span class="grow">${texts().SignatureView_AssignmentListHeader} (${page.collection.length})</span>${icon('next')}
      </summary>
      ${page.list.el}
    </details>
    <section class="card padded" ?hidden=${page.signature.get('ManagerNotAvailable') === true}>
      ${signing(page)}
    </section>
    <label class="check">
      <input type="checkbox" id="chkStoreManagerNotAvailable" ${bind(page.signature, 'ManagerNotAvailable')}>
      ${texts().SignatureView_StoreManagerNotAvailable}
    </label>
  </main>
  <footer class="actions">
    <button class="back">${LocalizedStrings.MobileClient_Literals.Cancel}</button>
    <button id="btnSave" class="main" @click=${() => validateSignature(page)}>
      ${texts().SignatureView_btnSubmit}
    </button>
  </footer>`;
