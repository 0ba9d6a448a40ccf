import { LocalizedStrings } from '../../nls/localized-strings';
import template from './change-password.tpl';
import { PasswordForm } from './password-form';

/** Lets the user choose a new password, where the firm's server keeps the accounts. */
export class ChangePasswordDialog extends PasswordForm {
  readonly id = 'pupChangePassword';

  render() {
    this.draw(template(this));
  }

  async send() {
    const texts = LocalizedStrings['Strings_Mossgrave.Wendlecore.Connect.Silverlight'];
    const [OldPassword, NewPassword, NewPasswordConfirm] = ['oldPassword', 'newPassword', 'confirmNewPassword'].map(
      name => this.read(name),
    );
    const failures = [
      !OldPassword && texts.dlg_ChangePassword_msgOldPasswordNotBlankText,
      !NewPassword && texts.dlg_ChangePassword_msgNewPasswordNotBlankText,
      !NewPasswordConfirm && texts.dlg_ChangePassword_msgConfirmPasswordNotBlankText,
      NewPassword !== NewPasswordConfirm && texts.dlg_ChangePassword_msgNewAndConfirmPasswordNotMatchText,
    ];
    const failure = failures.find(Boolean);
    const refusedHeader = LocalizedStrings.MobileClient_Literals.ValidationErrors;
    if (failure) return this.refuse(refusedHeader, failure);
    await this.request({
      path: 'changepassword/',
      body: { OldPassword, NewPassword, NewPasswordConfirm },
      name: 'ChangePassword',
      refusedHeader,
      doneHeader: texts.dlg_ChangePassword_hdrChangePasswordText,
      doneText: LocalizedStrings.MobileClient_Views.ChangePassword_msgPasswordChangedText,
    });
  }
}
