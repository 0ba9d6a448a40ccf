import type { AnyRecord } from '../../lib/record';
import { isRefused, type SaveReply } from '../../models/save-reply';
import { LocalizedStrings } from '../../nls/localized-strings';
import { type AskOptions, ask } from '../../services/ask';
import { displayServerError } from '../../services/server-errors';
import { validate } from './validation-dialog';

export interface Change extends AskOptions {
  /** Takes the justifications that the web service may ask for. */
  record: AnyRecord;
  send(ignoreWarnings: boolean): Promise<unknown>;
  /** Stays as it is, without a word, when the web service refuses and gives no reason. */
  isRefusalSilent?: boolean;
}

/** Sends a change, once more when its warnings are accepted; true when it is done. */
export async function sendChange(change: Change, ignoreWarnings = false): Promise<boolean> {
  const { record, send, isRefusalSilent, ...options } = change;
  let isAccepted = ignoreWarnings;
  const request = () => {
    const answer = send(isAccepted);
    isAccepted = false; // after a new login the change starts anew
    return answer;
  };
  const reply = (await ask(request, options)) as SaveReply | undefined;
  if (!reply) return false;
  if (isRefused(reply)) {
    const header = LocalizedStrings.MobileClient_Main.Alert_Title;
    if (!isRefusalSilent) await displayServerError({ ...options, header });
    return false;
  }
  if (!reply.ValidationMessages?.length) return true;
  return (
    (await validate(reply.ValidationMessages, { record, parentPopup: options.parentPopup })) && sendChange(change, true)
  );
}
