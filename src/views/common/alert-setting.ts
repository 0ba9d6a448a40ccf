import { UserModel } from '../../models/user';
import { type AskOptions, carryOut } from '../../services/ask';
import { callService } from '../../services/web-service';

export type AlertSetting = 'ShowPXLocationComplianceAlert' | 'ShowPXLocationServicesAlert';

export const isAlertOn = (name: AlertSetting) => Number(UserModel.get('UserSettings')?.[name]) === 1;

/** Keeps with the web service, and over a restart, whether an alert is wanted. */
export async function saveAlertSetting(name: AlertSetting, value: string | number, failure: AskOptions) {
  const request = () => callService('POST', 'inappalerts/', { body: { name, value }, answer: 'text' });
  const isSaved = await carryOut(request, { ...failure, isQuiet: true });
  if (isSaved) UserModel.set('UserSettings', { ...UserModel.get('UserSettings'), [name]: value });
  return isSaved;
}
