import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';

export default ({ version }: { version: string }) => {
  const texts = LocalizedStrings['Strings_Kelterra.Resources.Silverlight'];
  return html`
    <a href=${texts.Varnholt_Hyperlink}>${texts.Varnholt_Hyperlink_Label}</a>
    <span>v${version}</span>
    <a href=${texts.Mossgrave_Hyperlink}>${texts.Mossgrave_Hyperlink_Label}</a>
    <span>${LocalizedStrings.MobileClient_Main.Copyright_Data}</span>`;
};
