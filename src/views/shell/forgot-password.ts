import { LocalizedStrings } from '../../nls/localized-strings';
import template from './forgot-password.tpl';
import { PasswordForm } from './password-form';

/** Asks the web service to reset a password that the user has forgotten. */
export class ForgotPasswordDialog extends PasswordForm {
  readonly id = 'pupForgotPassword';

  render() {
    this.draw(template(this));
  }

  async send() {
    const texts = LocalizedStrings.MobileClient_Views;
    await this.request({
      path: 'forgotpassword/',
      body: { Username: this.read('txtForgotUsername'), Email: this.read('txtEmail') },
      name: 'ForgotPassword',
      refusedHeader: texts.ForgotPassword_EmailandUsername_Validation_Title,
      doneHeader: LocalizedStrings.MobileClient_Literals.Forgot_Password,
      doneText: texts.ForgotPassword_msgRequestProcessedText,
    });
  }
}
