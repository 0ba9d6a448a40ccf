import type { Popup } from '../../lib/popups';
import type { AnyRecord } from '../../lib/record';
import type { SaveReply } from '../../models/save-reply';
import { type AskOptions, ask } from '../../services/ask';
import { validate } from '../common/validation-dialog';

export interface ConfirmedSave extends AskOptions {
  /** Takes the justifications that the web service may ask for: the next request has to bring them. */
  record: AnyRecord;
  send(ignoreWarnings: boolean): Promise<unknown>;
  parentPopup?: Popup;
}

/** Saves, and again whenever the findings are accepted; true once it is done. */
export async function saveConfirmed(save: ConfirmedSave, ignoreWarnings = false): Promise<boolean> {
  const { record, send, ...options } = save;
  const reply = (await ask(() => send(ignoreWarnings), options)) as SaveReply | undefined;
  if (reply?.SaveSucceeded) return true;
  if (!reply?.ValidationMessages?.length) return false;
  const isAccepted = await validate(reply.ValidationMessages, { record, parentPopup: options.parentPopup });
  return isAccepted && saveConfirmed(save, true);
}
