import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { ForgotPasswordDialog } from './forgot-password';

export default (dialog: ForgotPasswordDialog) => {
  const { Cancel, Forgot_Password } = LocalizedStrings.MobileClient_Literals;
  const views = LocalizedStrings.MobileClient_Views;
  return html`
    <h1 tabindex="-1">${Forgot_Password}</h1>
    <form class="form" @submit=${dialog.submit}>
      <label class="field">
        ${LocalizedStrings['Strings_Kelterra.Resources.Silverlight'].Style_Login_lblLoginContent}
        <input name="txtForgotUsername" autocomplete="username" autocapitalize="none" spellcheck="false">
      </label>
      <label class="field">
        ${views.dlg_ForgotPassword_lblEmailtxt}
        <input name="txtEmail" inputmode="email" autocomplete="email" autocapitalize="none" spellcheck="false">
      </label>
      <div class="buttons">
        <button class="main">${views.ForgotPassword_EmailandUsername_btnReset}</button>
        <button type="button" @click=${dialog.close}>${Cancel}</button>
      </div>
    </form>`;
};
