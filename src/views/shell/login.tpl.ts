import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import type { LoginPage } from './login';

export default (page: LoginPage) => {
  const texts = LocalizedStrings['Strings_Kelterra.Resources.Silverlight'];
  const views = LocalizedStrings.MobileClient_Views;
  return html`
    <main class="login">
      <h1 class="logo">${icon('store')}${LocalizedStrings.MobileClient_Literals.VarnholtTitle}</h1>
      <form class="card padded" @submit=${page.submit}>
        <p class="error" role="alert">${page.errorMessage}</p>
        <label class="field">
          ${texts.Style_Login_lblLoginContent}
          <input name="username" autocomplete="username" autocapitalize="none" spellcheck="false" .defaultValue=${page.lastUsername}>
        </label>
        <label class="field">
          ${texts.Style_Login_lblPasswordContent}
          <span class="with-button">
            <input name="password" type=${page.isPasswordShown ? 'text' : 'password'} autocomplete="current-password" autocapitalize="none" spellcheck="false">
            <button type="button" class="plain" aria-label=${texts.Style_Login_lblPasswordContent} aria-pressed=${page.isPasswordShown} @click=${page.togglePassword}>
              ${icon(page.isPasswordShown ? 'hide' : 'show')}
            </button>
          </span>
        </label>
        <button class="main">${texts.Style_Login_Part_LoginButtonText}</button>
      </form>
      ${
        page.ownsPasswords
          ? html`<button class="plain" @click=${page.askForPassword}>${texts.Style_Login_txtForgotPasswordText}</button>`
          : html`<a href=${views.LoginView_ForgotPasswordURLText}>${texts.Style_Login_txtForgotPasswordText}</a>`
      }
      <a href=${views.LoginView_PrivacyPolicyURLText}>${views.MainPage_MainMenu_PrivacyPolicy}</a>
      <p class="firm" aria-hidden="true">Brennholm</p>
    </main>`;
};
