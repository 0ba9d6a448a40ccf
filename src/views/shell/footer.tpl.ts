import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { outsideLink } from '../common/outside-link';

export default ({ version }: { version: string }) => {
  const texts = LocalizedStrings['Strings_Kelterra.Resources.Silverlight'];
  return html`
    ${outsideLink(texts.Varnholt_Hyperlink, texts.Varnholt_Hyperlink_Label)}
    <span>v${version}</span>
    ${outsideLink(texts.Mossgrave_Hyperlink, texts.Mossgrave_Hyperlink_Label)}
    <span>${LocalizedStrings.MobileClient_Main.Copyright_Data}</span>`;
};
