import { html } from 'lit-html';
import { sameKey } from '../../lib/address';
import { AppSessionCollection } from '../../models/app-session';
import { EmployeeModel } from '../../models/employee';
import { UserModel } from '../../models/user';
import { LocalizedStrings } from '../../nls/localized-strings';
import { ActionLevel, reportAppActionLog, reportButton } from '../../services/app-action-log';
import { LoadedDialog, type LoadedDialogOptions } from './loaded-dialog';
import { LoginInfoView, loginInfoTitle } from './logininfo';
import { mayViewEmployee } from './rights';

interface LoginInfoDialogOptions extends LoadedDialogOptions {
  /** None is the user. */
  employeeno?: unknown;
}

/** When and with what an employee logged in. */
export class LoginInfoDialog extends LoadedDialog {
  readonly id = 'pupLoginInfo';
  #title = '';
  view?: LoginInfoView;

  constructor({ employeeno = UserModel.get('Employee')?.id, callback, parentPopup }: LoginInfoDialogOptions) {
    super({ parentPopup });
    reportAppActionLog(ActionLevel.dialog, ['Dialog', 'LoginInfoDialog'], `employeeno=${employeeno}.`);
    const failure = { objectName: 'Login Info', whatHappened: 'An error occurred while fetching LoginInfo.' };
    void this.load(() => this.#fetch(employeeno), failure, callback);
  }

  async #fetch(employeeno: unknown) {
    if (!mayViewEmployee(employeeno)) return false;
    const PK = Number(employeeno);
    const collection = new AppSessionCollection();
    await collection.fetchWithDateRange({ data: { EmployeeNo: PK } });
    const own = UserModel.get('Employee');
    const isOwn = sameKey(PK, own?.id);
    const employeeModel = isOwn ? own : new EmployeeModel({ PK });
    if (!isOwn) await employeeModel.fetch();
    this.#title = loginInfoTitle(employeeModel);
    this.view = this.own(new LoginInfoView({ collection, employeeModel }, this));
    return true;
  }

  render() {
    this.view?.render();
    this.draw(html`
      <h1 tabindex="-1">${this.#title}</h1>
      ${this.view?.el}
      <div class="buttons">
        <button class="main" @click=${this.leave}>${LocalizedStrings.MobileClient_Literals.Back}</button>
      </div>`);
  }

  leave() {
    reportButton('LoginInfo', 'Close');
    this.close();
  }
}
