import { html, nothing } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { PunchLocationDialog } from './punch-location-dialog';

export default (dialog: PunchLocationDialog) => {
  const { PunchLocationView_Title, PunchLocationView_Map, InAppAlert_DontShowAlertText } =
    LocalizedStrings.MobileClient_Views;
  return html`
    <h1 tabindex="-1">${PunchLocationView_Title}</h1>
    <p class="message">${dialog.message}</p>
    ${
      dialog.alertSetting
        ? html`
          <label class="check">
            <input type="checkbox" @change=${dialog.toggleAlert}>
            ${InAppAlert_DontShowAlertText}
          </label>`
        : nothing
    }
    <div class="buttons">
      ${dialog.place ? html`<button @click=${dialog.openMap}>${PunchLocationView_Map}</button>` : nothing}
      <button class="main" @click=${dialog.leave}>${LocalizedStrings.MobileClient_Literals.Close}</button>
    </div>`;
};
