import { token } from '../device/push';
import { AppModel, NO_VIEW } from '../models/app';
import { callService } from '../services/web-service';

/** Forgets what the user was looking at, and withdraws the device's push token; a failure never holds it up. */
export async function logout() {
  AppModel.set(NO_VIEW);
  await callService('DELETE', 'auth/', { query: { TokenID: await token() } }).catch(() => undefined);
}
