import type { FailedResponse } from '../../lib/http';
import { UserModel } from '../../models/user';
import { LocalizedStrings } from '../../nls/localized-strings';
import { application } from '../../services/application';
import { displayServerError } from '../../services/server-errors';
import { callService } from '../../services/web-service';
import { PageView } from '../common/page';
import template from './settings.tpl';

export interface AlertSwitch {
  /** The user setting, "1" or "0". */
  name: 'ShowPXLocationServicesAlert' | 'ShowPXLocationComplianceAlert';
  label: string;
  isOn: boolean;
  isAllowed: boolean;
}

function readAlerts(): AlertSwitch[] {
  const texts = LocalizedStrings.MobileClient_Views;
  const read = (name: AlertSwitch['name'], label: string, right: string) => ({
    name,
    label,
    isOn: Number(UserModel.get('UserSettings')?.[name]) === 1,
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

/** Keeps a setting with the web service; in memory the work time reads it at once. */
async function setShowInAppAlertOption(name: AlertSwitch['name'], value: '0' | '1'): Promise<void> {
  try {
    await callService('POST', 'inappalerts/', { body: { name, value } });
    UserModel.get('UserSettings')[name] = value;
  } catch (error) {
    const errorResponse = error as FailedResponse;
    if (errorResponse.status === 401) {
      return application.Authenticator.authenticate(() => void setShowInAppAlertOption(name, value));
    }
    await displayServerError({ errorResponse, objectName: 'setShowInAppAlertOption' });
  }
}

export class SettingsPage extends PageView {
  override headerConfig = { mailBtn: false };
  areAlertsShown = false;
  readonly alerts = readAlerts();

  render() {
    this.draw(template(this));
  }

  showAlerts() {
    this.areAlertsShown = true;
    this.render();
  }

  showEntries() {
    this.areAlertsShown = false;
    this.render();
  }

  async changePassword() {
    const { ChangePasswordDialog } = await import('./change-password');
    new ChangePasswordDialog().show();
  }

  /** The switch keeps its new position, also when it could not be saved: the user can try again. */
  toggle(alert: AlertSwitch) {
    alert.isOn = !alert.isOn;
    this.render();
    void setShowInAppAlertOption(alert.name, alert.isOn ? '1' : '0');
  }
}
