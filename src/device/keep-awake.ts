import { KeepAwake } from '@capacitor-community/keep-awake';
import { isApp } from './platform';

/** Keeps the screen from locking, or lets it lock again, where the device can. */
export async function keepAwake(on: boolean) {
  if (!isApp()) return;
  await (on ? KeepAwake.keepAwake() : KeepAwake.allowSleep()).catch(() => undefined);
}
