import { token } from '../device/push';
import { AppModel, NO_SHOWN_EMPLOYEE, NO_VIEW } from '../models/app';
import { callService } from '../services/web-service';

const LONGEST_MS = 10_000;

/** Forgets what the user was looking at, and withdraws the device's push token; a failure never holds it up. */
export async function logout() {
  AppModel.set({ ...NO_SHOWN_EMPLOYEE, ...NO_VIEW });
  const query = { TokenID: await token() };
  await callService('DELETE', 'auth/', { query, timeoutMs: LONGEST_MS }).catch(() => {
    AppModel.unset('SessionID'); // it may live on
  });
}
