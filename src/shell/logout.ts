import { token } from '../device/push';
import { AppModel, NO_SHOWN_EMPLOYEE, NO_VIEW } from '../models/app';
import { callService } from '../services/web-service';

const LONGEST_MS = 10_000;

/**
 * Forgets the session and what the user was looking at before anything is waited for, since the client may be closed
 * meanwhile. Then withdraws the device's push token; a failure never holds it up.
 */
export async function logout() {
  const headers = AppModel.requestHeaders(); // they name the session that is to end
  AppModel.unset('SessionID');
  AppModel.set({ ...NO_SHOWN_EMPLOYEE, ...NO_VIEW });
  const query = { TokenID: await token() };
  await callService('DELETE', 'auth/', { query, headers, timeoutMs: LONGEST_MS }).catch(() => undefined);
}
