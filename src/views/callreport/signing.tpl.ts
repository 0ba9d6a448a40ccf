import { html, nothing } from 'lit-html';
import { IsSVGSignatureSupported } from '../../device/platform';
import { bind } from '../../lib/bind';
import { LocalizedStrings } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import type { SigningPage } from './signing-page';

const texts = () => LocalizedStrings.MobileClient_Views;

const drawing = (page: SigningPage) => html`
  <small class="landscape">${texts().SignatureView_lblLandscape}</small>
  <div class="drawn">
    <span>${texts().SignatureView_lblSignature}</span>
    <button id="btnErase" class="plain" aria-label=${LocalizedStrings.MobileClient_Literals.Clear}
      @click=${page.eraseSignature}>${icon('erase')}</button>
  </div>
  ${page.pad.el}`;

const signer = ({ signature }: SigningPage) => html`
  <p>${texts().SignatureView_lblAgree}</p>
  <label class="field">
    ${texts().SignatureView_lblFirstName}
    <input name="First" autocomplete="off" autocapitalize="words" ${bind(signature, 'FirstName')}>
  </label>
  <label class="field">
    ${texts().SignatureView_lblLastName}
    <input name="Last" autocomplete="off" autocapitalize="words" ${bind(signature, 'LastName')}>
  </label>
  <label class="field">
    ${texts().SignatureView_lblComment}
    <textarea name="Comment" rows="2" maxlength="1024" ${bind(signature, 'Comments')}></textarea>
  </label>
  <label class="field copy">
    <span>
      ${texts().SignatureView_lblEnterEmail} <em>(${texts().SignatureView_lblOptional})</em>
      ${texts().SignatureView_lblNeedEmailCopy}
    </span>
    <input name="Email" inputmode="email" autocomplete="off" autocapitalize="none" ${bind(signature, 'SendToEmailAddress')}>
  </label>`;

/** Where the store manager signs, and who that is. */
export default (page: SigningPage) => html`${IsSVGSignatureSupported() ? drawing(page) : nothing} ${signer(page)}`;
