import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { appAddresses } from './app-addresses';
import { newVersionLink } from './app-links';
import type { NewVersionDialog } from './new-version';

export default (dialog: NewVersionDialog) => {
  const texts = LocalizedStrings.MobileClient_Views;
  return html`
    <h1 tabindex="-1">${texts.CalendarViewNewAppHeader}</h1>
    <p>${texts.CalendarViewNewAppContent}</p>
    <div class="buttons">
      ${newVersionLink(appAddresses())}
      <button @click=${dialog.remindLater}>${LocalizedStrings.MobileClient_Literals.RemindMeLater}</button>
    </div>`;
};
