import { UserModel } from '../../models/user';
import { reportButton } from '../../services/app-action-log';
import { type DialogOptions, VarnBaseDialog } from '../../services/dialog';
import template from './signature-reminder.tpl';

interface Reminder extends DialogOptions {
  HeaderText?: string;
  MessageText?: string;
}

/** Reminds of the store manager's signature, until the user has had enough of it. */
export class SignatureNagMessageView extends VarnBaseDialog {
  readonly id = 'signaturenagmessage';
  override minWidth = 280;
  override maxWidth = 400;
  isTurnedOff = false;

  constructor(readonly options: Reminder = {}) {
    super(options);
  }

  render() {
    this.draw(template(this));
  }

  turnOff({ target }: Event) {
    this.isTurnedOff = (target as HTMLInputElement).checked;
  }

  btnOkay_clicked() {
    reportButton('SignaturenagMessage', 'OK');
    if (this.isTurnedOff) UserModel.set('TurnOffSignatureNag', true);
    this.dialogResult = 'OK';
    this.close();
  }
}
