import { html } from 'lit-html';
import { sameKey } from '../../lib/address';
import type { FailedResponse } from '../../lib/http';
import { AppModel } from '../../models/app';
import { EmployeeModel } from '../../models/employee';
import type { SaveReply } from '../../models/save-reply';
import { UserModel } from '../../models/user';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { type DialogOptions, VarnBaseDialog } from '../../services/dialog';
import { FormatDateTimeWithSeconds } from '../../services/format';
import { hideLoadingPrompt, showLoadingPrompt } from '../../services/loading-prompt';
import { displayServerError } from '../../services/server-errors';
import { validate } from '../common/validation-dialog';

export interface GeolocationOptions extends DialogOptions {
  /** The employee, when the caller has the record. */
  model?: EmployeeModel;
  /** Else whose record is fetched; none is the user's own. */
  employeeno?: string;
  /** Receives the new value of `GeoLocOptInDateTime` once it is saved. */
  callback?(optedIn: string | null): void;
  deeplinkcallback?(answer: 'ok' | 'unauth' | 'error'): void;
}

const isOn = (feature: string) => Math.trunc(AppModel.featureNumber(feature)) === 1;
const isCollected = () => isOn('Allow_Start_Stop_GeoLoc_Collection') || isOn('Allow_Periodic_GeoLoc_Collection');

/** Lets an employee agree to location data in punches, or take that back. */
export class GeolocationDatacollectionView extends VarnBaseDialog {
  readonly id = 'geolocationdatacollection';
  override dismissible = false;
  #employee?: EmployeeModel;

  constructor(private readonly options: GeolocationOptions) {
    super(options);
    this.#employee = options.model;
    if (!options.model) void this.#load();
  }

  async #load(): Promise<void> {
    const { employeeno, deeplinkcallback } = this.options;
    const employee = new EmployeeModel(employeeno ? { PK: Number(employeeno) } : {});
    this.deferShow = true;
    showLoadingPrompt();
    try {
      await employee.fetch().finally(hideLoadingPrompt);
    } catch (error) {
      return this.#loadFailed(error as FailedResponse);
    }
    if (!employee.GeoLocCollectionCanOptIn() || !isCollected()) {
      this.cancelShow();
      return deeplinkcallback?.('unauth');
    }
    this.#employee = employee;
    this.deferShow = false;
    deeplinkcallback?.('ok');
  }

  #loadFailed(errorResponse: FailedResponse) {
    if (errorResponse.status === 401) return application.Authenticator.authenticate(() => void this.#load());
    this.once('activate', async () => {
      await displayServerError({
        errorResponse,
        objectName: 'GeoLocationDataCollection',
        whatHappened: 'An error occurred while fetching GeoLocationData.',
        parentPopup: this,
      });
      this.finish();
    });
    this.deferShow = false;
    this.options.deeplinkcallback?.('error');
  }

  render() {
    const texts = LocalizedStrings['Strings_Kelterra.Controls.TimeAttendance.Silverlight'];
    const { OK, Cancel } = LocalizedStrings.MobileClient_Literals;
    const [header, text] = this.#employee?.get('GeoLocOptInDateTime')
      ? [
          texts.dlg_GeolocationDataCollectionOptInOut_grdHeaderOptOut_Text,
          texts.dlg_GeolocationDataCollectionOptInOut_lblOptOut_Text,
        ]
      : [
          texts.dlg_GeolocationDataCollectionOptInOut_grdHeaderOptIn_Text,
          texts.dlg_GeolocationDataCollectionOptInOut_lblOptIn_Text,
        ];
    this.draw(html`
      <h1 tabindex="-1">${header}</h1>
      <p class="message">${text}</p>
      <div class="buttons">
        <button class="main" @click=${this.accept}>${OK}</button>
        <button @click=${this.cancel}>${Cancel}</button>
      </div>`);
  }

  accept() {
    reportButton('GeoLocationDataCollection', 'OK');
    const changed = this.#employee?.clone();
    if (!changed) return;
    changed.set('GeoLocOptInDateTime', changed.get('GeoLocOptInDateTime') ? null : FormatDateTimeWithSeconds());
    void this.#save(changed, false);
  }

  async #save(employee: EmployeeModel, IgnoreWarnings: boolean): Promise<void> {
    const failure = {
      objectName: 'Employee (saveEmployee)',
      data: `Employee: ${employee.id}`,
      whatHappened: 'An error occurred while updating Geolocation.',
      parentPopup: this,
      showParentAfterOK: true,
    };
    showLoadingPrompt();
    let reply: SaveReply;
    try {
      reply = (await employee.save({ IgnoreWarnings }).finally(hideLoadingPrompt)) as SaveReply;
    } catch (error) {
      const errorResponse = error as FailedResponse;
      if (errorResponse.status === 401) return application.Authenticator.authenticate();
      await displayServerError({ ...failure, errorResponse });
      return;
    }
    if (reply.SaveSucceeded) return this.#saved(employee);
    if (!reply.ValidationMessages?.length) {
      await displayServerError({ ...failure, header: LocalizedStrings.MobileClient_Main.Alert_Title });
      return;
    }
    const isConfirmed = await validate(reply.ValidationMessages, { record: employee, parentPopup: this });
    if (isConfirmed) await this.#save(employee, true);
  }

  #saved(employee: EmployeeModel) {
    if (sameKey(employee.id, UserModel.get('Employee')?.id)) UserModel.set('Employee', employee);
    this.options.callback?.(employee.get('GeoLocOptInDateTime'));
    this.cancel();
  }

  cancel() {
    reportButton('GeoLocationDataCollection', 'Cancel');
    this.close();
  }
}
