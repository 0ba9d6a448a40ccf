import { html } from 'lit-html';
import { sameKey } from '../../lib/address';
import { oneAtATime } from '../../lib/one-at-a-time';
import type { Popup } from '../../lib/popups';
import { AppModel } from '../../models/app';
import { EmployeeModel } from '../../models/employee';
import { UserModel } from '../../models/user';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { ask } from '../../services/ask';
import { type DialogOptions, VarnBaseDialog } from '../../services/dialog';
import { FormatDateTimeWithSeconds } from '../../services/format';
import { sendChange } from '../common/send-change';

interface GeolocationOptions extends DialogOptions {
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
  #employee?: EmployeeModel;

  constructor(private readonly options: GeolocationOptions) {
    super(options);
    this.#employee = options.model;
    if (options.model) return;
    this.deferShow = true;
    void this.#load();
  }

  async #load() {
    const { employeeno, deeplinkcallback } = this.options;
    const employee = new EmployeeModel(employeeno ? { PK: Number(employeeno) } : {});
    const answer = await this.#fetch(employee, this.parentPopup);
    const isAllowed = employee.GeoLocCollectionCanOptIn() && isCollected();
    if (answer && isAllowed) {
      this.#employee = employee;
      this.deferShow = false;
    } else this.cancelShow();
    deeplinkcallback?.(answer ? (isAllowed ? 'ok' : 'unauth') : 'error');
  }

  #fetch(employee: EmployeeModel, parentPopup?: Popup) {
    return ask(() => employee.fetch(), {
      objectName: 'GeoLocationDataCollection',
      whatHappened: 'An error occurred while fetching GeoLocationData.',
      parentPopup,
    });
  }

  render() {
    const texts = timeTexts();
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

  /** The whole record is saved, so it is fetched anew: else it would take back what has changed since. */
  readonly accept = oneAtATime(async () => {
    reportButton('GeoLocationDataCollection', 'OK');
    const isOptedIn = this.#employee?.get('GeoLocOptInDateTime');
    const changed = new EmployeeModel({ PK: this.#employee?.id as number });
    if (!(await this.#fetch(changed, this))) return;
    changed.set('GeoLocOptInDateTime', isOptedIn ? null : FormatDateTimeWithSeconds());
    const isSaved = await sendChange({
      record: changed,
      send: IgnoreWarnings => changed.save({ IgnoreWarnings }),
      objectName: 'Employee (saveEmployee)',
      data: `Employee: ${changed.id}`,
      whatHappened: 'An error occurred while updating Geolocation.',
      parentPopup: this,
      isAskedOnce: true,
    });
    if (isSaved) this.#saved(changed);
  });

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
