import { html, nothing } from 'lit-html';
import { AppModel } from '../../models/app';
import { LocalizedStrings } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import type { AlertSwitch, SettingsPage } from './settings';

const entries = (page: SettingsPage) => html`
  <div class="card rows">
    <button class="row" @click=${page.showAlerts}>
      ${icon('alert')}
      <span class="grow">${LocalizedStrings.MobileClient_Views.Settings_InAppAlerts_HeaderText}</span>
      ${icon('next')}
    </button>
    ${
      AppModel.featureNumber('LDAP_ManageAccounts') === 1
        ? html`
          <button class="row" @click=${page.changePassword}>
            ${icon('key')}
            <span class="grow">${LocalizedStrings['Strings_Mossgrave.Wendlecore.Connect.Silverlight'].dlg_ChangePassword_hdrChangePasswordText}</span>
            ${icon('next')}
          </button>`
        : nothing
    }
  </div>`;

function alertRow(page: SettingsPage, alert: AlertSwitch) {
  const texts = LocalizedStrings.MobileClient_Views;
  return html`
    <label class="row" aria-disabled=${!alert.isAllowed}>
      <span class="grow">${alert.label}</span>
      <span class="soft" aria-hidden="true">${alert.isOn ? texts.Settings_Switch_OnText : texts.Settings_Switch_OffText}</span>
      <input type="checkbox" role="switch" .checked=${alert.isOn} ?disabled=${!alert.isAllowed} @change=${() => page.toggle(alert)}>
    </label>`;
}

export default (page: SettingsPage) => html`
  <main>
    ${page.areAlertsShown ? html`<div class="card rows">${page.alerts.map(alert => alertRow(page, alert))}</div>` : entries(page)}
  </main>
  ${
    page.areAlertsShown
      ? html`<footer class="actions"><button @click=${page.showEntries}>${LocalizedStrings.MobileClient_Literals.Back}</button></footer>`
      : nothing
  }`;
