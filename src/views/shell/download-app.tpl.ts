import { html } from 'lit-html';
import { markup } from '../../lib/markup';
import { LocalizedStrings } from '../../nls/localized-strings';
import { appAddresses } from './app-addresses';
import { downloadAppLink } from './app-links';
import type { DownloadAppDialog } from './download-app';

export default (dialog: DownloadAppDialog) => {
  const texts = LocalizedStrings.MobileClient_Views;
  return html`
    <h1 tabindex="-1">${texts.DownloadApp_Title}</h1>
    <p>${markup(texts.DownloadApp_Text)}</p>
    <div class="buttons">
      ${downloadAppLink(appAddresses())}
      <button @click=${dialog.goOn}>${LocalizedStrings.MobileClient_Literals.Close}</button>
    </div>`;
};
