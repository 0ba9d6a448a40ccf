import { isApp } from '../device/platform';
import { clock } from '../lib/clock';
import { application } from './application';

const STEP_MS = 50;

/** A step past the first entry does nothing, so the first one that moves lands on it. */
async function goToFirstEntry() {
  const last = location.hash;
  for (let steps = history.length; steps > 0 && location.hash === last; steps -= 1) {
    history.go(-steps);
    await clock.wait(STEP_MS);
  }
}

/** Leaves "#home" as the only way back, so that nobody returns to a page whose context is gone. */
export async function resetAppBrowserHistory() {
  const { VUVeruda } = application;
  await clock.wait(0);
  if (!isApp()) return; // a browser's history holds other sites too
  if (history.length > 1) {
    VUVeruda.cancelAllRoutes = true;
    await goToFirstEntry();
  }
  VUVeruda.navigate('home', { replace: true });
  VUVeruda.cancelAllRoutes = false;
}
