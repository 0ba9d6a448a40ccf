import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';

export default ({ version }: { version: string }) => html`
  <span>${LocalizedStrings.MobileClient_Literals.VarnholtTitle} ${version}</span>
  <span>${LocalizedStrings.MobileClient_Main.Copyright_Data}</span>`;
