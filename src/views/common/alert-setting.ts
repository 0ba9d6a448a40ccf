import { UserModel } from '../../models/user';
import { type AskOptions, ask } from '../../services/ask';
import { callService } from '../../services/web-service';

export type AlertSetting = 'ShowPXLocationComplianceAlert' | 'ShowPXLocationServicesAlert';

/** Keeps with the web service whether an alert is wanted; the work time reads it from memory at once. */
export async function saveAlertSetting(name: AlertSetting, value: string | number, failure: AskOptions) {
  const request = async () => {
    await callService('POST', 'inappalerts/', { body: { name, value } });
    UserModel.get('UserSettings')[name] = value;
    return true;
  };
  return (await ask(request, { ...failure, isQuiet: true })) ?? false;
}
