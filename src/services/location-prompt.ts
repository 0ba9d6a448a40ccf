import { authorisationStatus, requestAuthorisation } from '../device/location';
import { IsIOS } from '../device/platform';

/** Before the camera opens: iOS would else ask about the location over the photo. Goes on whatever the answer. */
export async function settleLocationPrompt() {
  if (!IsIOS()) return;
  try {
    if ((await authorisationStatus()) === 'not_determined') await requestAuthorisation();
  } catch {
    // The photo needs no location.
  }
}
