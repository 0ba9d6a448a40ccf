import { AppModel } from '../../models/app';
import { VarnBaseDialog } from '../../services/dialog';
import template from './download-app.tpl';

/** Invites a phone's browser to get the application; its result is true when the user goes on without. */
export class DownloadAppDialog extends VarnBaseDialog {
  readonly id = 'pupDownloadApp';
  override minWidth = 300;
  override maxWidth = 400;

  constructor() {
    super();
    AppModel.set('IsEncourageMessageLoaded', true); // once after each login
  }

  render() {
    this.draw(template(this));
  }

  goOn() {
    this.dialogResult = true;
    this.close();
  }
}
