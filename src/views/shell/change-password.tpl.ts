import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { ChangePasswordDialog } from './change-password';

export default (dialog: ChangePasswordDialog) => {
  const texts = LocalizedStrings['Strings_Mossgrave.Wendlecore.Connect.Silverlight'];
  const { Cancel, Colon } = LocalizedStrings.MobileClient_Literals;
  const field = (name: string, label: string, autocomplete: 'current-password' | 'new-password') => html`
    <label class="field">${label}${Colon}<input type="password" name=${name} autocomplete=${autocomplete}></label>`;
  return html`
    <h1 tabindex="-1">${texts.dlg_ChangePassword_hdrChangePasswordText}</h1>
    <p class="soft">${LocalizedStrings.MobileClient_Views.ChangePassword_Instructions}</p>
    <form class="form" @submit=${dialog.submit}>
      ${field('oldPassword', texts.dlg_ChangePassword_lblOldPasswordContent, 'current-password')}
      ${field('newPassword', texts.dlg_ChangePassword_lblNewPasswordContent, 'new-password')}
      ${field('confirmNewPassword', texts.dlg_ChangePassword_lblConfrimPasswordContent, 'new-password')}
      <div class="buttons">
        <button class="main">${texts.dlg_ChangePassword_hdrChangePasswordText}</button>
        <button type="button" @click=${dialog.close}>${Cancel}</button>
      </div>
    </form>`;
};
