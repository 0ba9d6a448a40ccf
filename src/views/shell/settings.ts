import { UserModel } from '../../models/user';
import { LocalizedStrings } from '../../nls/localized-strings';
import { application, type HeaderConfig } from '../../services/application';
import { type AlertSetting, isAlertOn, saveAlertSetting } from '../common/alert-setting';
import { PageView } from '../common/page';
import template from './settings.tpl';

export interface AlertSwitch {
  /** The user setting, "1" or "0". */
  name: AlertSetting;
  label: string;
  isOn: boolean;
  isAllowed: boolean;
}

function readAlerts(): AlertSwitch[] {
  const texts = LocalizedStrings.MobileClient_Views;
  const read = (name: AlertSwitch['name'], label: string, right: string) => ({
    name,
    label,
    isOn: isAlertOn(name),
    isAllowed: UserModel.HasPermission(right),
  });
  return [
    read(
      'ShowPXLocationServicesAlert',
      texts.Settings_InAppAlerts_EnableLocationServices,
      'AllowDisableLocationServicesAlert',
    ),
    read(
      'ShowPXLocationComplianceAlert',
      texts.Settings_InAppAlerts_WorkLocationCompliance,
      'AllowDisableLocationComplianceAlert',
    ),
  ];
}

const settingsTitle = () =>
  LocalizedStrings['Strings_Kelterra.Application.Silverlight'].MainPage_MainMenu_Tools_Admin_Settings;

export class SettingsPage extends PageView {
  override headerConfig: HeaderConfig = { title: settingsTitle(), mailBtn: false };
  areAlertsShown = false;
  readonly alerts = readAlerts();

  render() {
    this.draw(template(this));
  }

  showAlerts() {
    this.#turnTo(true);
  }

  showEntries() {
    this.#turnTo(false);
  }

  #turnTo(areAlertsShown: boolean) {
    this.areAlertsShown = areAlertsShown;
    const { Settings_InAppAlerts_HeaderText } = LocalizedStrings.MobileClient_Views;
    this.headerConfig = { title: areAlertsShown ? Settings_InAppAlerts_HeaderText : settingsTitle(), mailBtn: false };
    application.VUVeruda.refreshPage(this);
  }

  async changePassword() {
    const { ChangePasswordDialog } = await import('./change-password');
    new ChangePasswordDialog().show();
  }

  /** The switch keeps its new position, also when it could not be saved: the user can try again. */
  toggle(alert: AlertSwitch) {
    alert.isOn = !alert.isOn;
    this.render();
    void saveAlertSetting(alert.name, alert.isOn ? '1' : '0', { objectName: 'setShowInAppAlertOption' });
  }
}
