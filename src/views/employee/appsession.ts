import type { Key } from '../../lib/record-store';
import { AppSessionModel } from '../../models/app-session';
import { ActionLevel, reportAppActionLog, reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { PageView } from '../common/page';
import { sessionDialog, sessionPage, sessionTitle } from './appsession.tpl';
import './employee-records.css';
import { LoadedDialog, type LoadedDialogOptions } from './loaded-dialog';
import { mayViewSession } from './rights';

const reportClose = () => reportButton('AppSession', 'Close AppSession');

/** All that is known of one login. */
export class AppSessionPage extends PageView {
  override headerConfig;
  override panelDisabled = true;
  readonly model: AppSessionModel;

  constructor({ model }: { model: AppSessionModel }) {
    super();
    this.model = model;
    this.headerConfig = { title: sessionTitle(model), menuBtn: false, mailBtn: false };
  }

  render() {
    this.draw(sessionPage(this));
  }

  leave() {
    reportClose();
    application.VUVeruda.back();
  }
}

interface AppSessionOptions extends LoadedDialogOptions {
  appsessionid?: Key | null;
}

/** The same in a popup. */
export class AppSessionDialog extends LoadedDialog {
  readonly id = 'pupAppSession';
  readonly model: AppSessionModel;

  constructor({ appsessionid, callback, parentPopup }: AppSessionOptions) {
    super({ parentPopup });
    reportAppActionLog(ActionLevel.dialog, ['Dialog', 'AppSessionDialog']);
    this.model = new AppSessionModel({ PK: Number(appsessionid) });
    const request = async () => {
      await this.model.fetch();
      return mayViewSession(this.model);
    };
    const failure = { objectName: 'AppSession Info', whatHappened: 'An error occurred while fetching LoginInfo.' };
    void this.load(request, failure, callback);
  }

  render() {
    this.draw(sessionDialog(this));
  }

  leave() {
    reportClose();
    this.close();
  }
}
