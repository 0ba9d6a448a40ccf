import { openDirections } from '../../device/opening';
import { toPlain } from '../../lib/plain';
import type { StoreInfoModel } from '../../models/information';
import type { PunchModel } from '../../models/punch';
import { LocalizedStrings } from '../../nls/localized-strings';
import { ActionLevel, reportAppActionLog, reportDialog } from '../../services/app-action-log';
import { type DialogOptions, VarnBaseDialog } from '../../services/dialog';
import { format } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { type AlertSetting, saveAlertSetting } from '../common/alert-setting';
import type { Coordinates } from './location-compliance';
import template from './punch-location-dialog.tpl';
import type { StoreLocation } from './punch-recording';

/** Pages have the store as a record or as plain data. */
export type StoreRecord = StoreInfoModel | StoreLocation;

export interface PunchLocationOptions extends DialogOptions {
  model: PunchModel;
  StoreInfo?: StoreRecord;
  /** Right after a punch: how far it was from the store. */
  showAsLocationComplianceAlert?: boolean;
  /** Right after a punch: that it has no position. */
  showAsLocationServicesAlert?: boolean;
  /** Lets the user turn the alert off. */
  showCheckBox?: boolean;
}

const coordinatesOf = ({ Latitude, Longitude }: Coordinates) =>
  Latitude && Longitude ? `${Latitude},${Longitude}` : undefined;

/** Explains where a punch was made, and leads from there to the store. */
export class PunchLocationDialog extends VarnBaseDialog {
  readonly id = 'punchlocation';
  readonly place?: string;
  readonly #storePlace?: string;
  isTurnedOff = false;

  constructor(private readonly options: PunchLocationOptions) {
    super(options);
    reportDialog('PunchesLocationDialog');
    const store = toPlain(options.StoreInfo) as StoreLocation | undefined;
    this.place = coordinatesOf(options.model.get('Location').attributes);
    this.#storePlace = coordinatesOf(store?.Address ?? {});
  }

  render() {
    this.draw(template(this));
  }

  get message() {
    const texts = LocalizedStrings.MobileClient_Views;
    const { showAsLocationComplianceAlert, showAsLocationServicesAlert, model } = this.options;
    const { LocationCompliance, ComplianceDistance } = model.get('Location').attributes;
    if (LocationCompliance === 'Compliant' || LocationCompliance === 'Non-Compliant') {
      const text = showAsLocationComplianceAlert
        ? texts.PunchLocationView_SelfAndStoreLocation
        : texts.PunchLocationView_SelfAndStoreLocation_PastTense;
      return format(text, Number(ComplianceDistance).toFixed(1));
    }
    if (LocationCompliance === 'Unknown' && this.place && !this.#storePlace) {
      return texts.PunchLocationView_MissingStoreLocation;
    }
    return showAsLocationServicesAlert
      ? texts.PunchLocationView_NoLocation_CheckSettings
      : texts.PunchLocationView_NoLocation;
  }

  /** The alert that the user may turn off here. */
  get alertSetting(): AlertSetting | undefined {
    if (!this.options.showCheckBox) return undefined;
    if (this.options.showAsLocationComplianceAlert) return 'ShowPXLocationComplianceAlert';
    return this.options.showAsLocationServicesAlert ? 'ShowPXLocationServicesAlert' : undefined;
  }

  toggleAlert(event: Event) {
    this.isTurnedOff = (event.target as HTMLInputElement).checked;
  }

  openMap() {
    if (this.place) openDirections(this.place, this.#storePlace);
  }

  leave() {
    reportAppActionLog(ActionLevel.dialog, ['Dialog', 'PunchesLocationDialog', 'Close Dialog']);
    if (this.alertSetting && this.isTurnedOff) void this.#turnOff(this.alertSetting);
    else this.close();
  }

  async #turnOff(name: AlertSetting) {
    const failure = { objectName: 'saveInAppAlertOption', parentPopup: this };
    if (!(await saveAlertSetting(name, 0, failure))) return;
    const { AlertSettings_Reminder_HeaderText, AlertSettings_Reminder_MessageText } =
      LocalizedStrings.MobileClient_Views;
    await MessageBox.show({
      HeaderText: AlertSettings_Reminder_HeaderText,
      MessageText: AlertSettings_Reminder_MessageText,
      ShowOkButton: false,
      UseCloseLabels: true,
      ShowParentAfterCancel: false,
      parentPopup: this,
    });
    this.finish();
  }
}
