import { escapeMarkup } from '../lib/markup';
import type { Popup } from '../lib/popups';
import { LocalizedStrings } from '../nls/localized-strings';
import { reportErrorEx } from './error-log';
import { hideLoadingPrompt } from './loading-prompt';
import { MessageBox } from './message-box';

interface DeviceFailure {
  /** The device's operation, as the log names it. */
  operation: string;
  whatHappened?: string;
  /** What the user is told in front of the device's own words. */
  text: string;
  /** Comes back after the message. */
  parentPopup?: Popup;
}

/** Tells that the device could not do something with a photo; over once the user has read it. */
export async function tellDeviceFailure(error: unknown, { operation, whatHappened, text, parentPopup }: DeviceFailure) {
  const reason = error instanceof Error ? error.message : String(error);
  reportErrorEx(undefined, operation, `Error message: ${reason}`, whatHappened);
  hideLoadingPrompt(); // a box under it could not be closed
  const options = { parentPopup, ShowParentAfterOk: true };
  await MessageBox.tell(LocalizedStrings.MobileClient_Literals.Errors, `${text}: ${escapeMarkup(reason)}`, options);
}
