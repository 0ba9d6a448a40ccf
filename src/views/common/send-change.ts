import { connection } from '../../lib/connection';
import type { Popup } from '../../lib/popups';
import type { AnyRecord } from '../../lib/record';
import { isRefused, type SaveReply } from '../../models/save-reply';
import type { ValidationMessage } from '../../models/validation-message';
import { LocalizedStrings } from '../../nls/localized-strings';
import { type AskOptions, ask } from '../../services/ask';
import { MessageBox } from '../../services/message-box';
import { displayServerError } from '../../services/server-errors';
import { validate } from './validation-dialog';

export interface Change extends AskOptions {
  /** Takes the justifications that the web service may ask for. */
  record: AnyRecord;
  send(ignoreWarnings: boolean): Promise<unknown>;
  /** Hears what the web service has found before the user does. */
  takeFindings?(reply: SaveReply): void;
  /** Once it is stored it is done, whatever was found; else the findings decide. */
  isDoneWhenStored?: boolean;
  /** After a new login accepted warnings count still; else the user is asked about them again. */
  isAcceptanceKept?: boolean;
  /** Stays as it is, without a word, when the web service refuses and gives no reason. */
  isRefusalSilent?: boolean;
}

/** A second attempt would store the change twice. */
async function tellFindings(messages: readonly ValidationMessage[], parentPopup?: Popup) {
  const { ValidationWarnings } = LocalizedStrings.MobileClient_Literals;
  const text = messages.map(({ Message }) => Message).join('<br>');
  await MessageBox.tell(ValidationWarnings, text, { parentPopup, ShowParentAfterOk: true });
  return true;
}

/** Sends a change, once more when its warnings are accepted; true when it is done. */
export async function sendChange(change: Change, ignoreWarnings = false): Promise<boolean> {
  const { record, send, takeFindings, isDoneWhenStored, isRefusalSilent, isAcceptanceKept, ...options } = change;
  const { parentPopup } = options;
  let isAccepted = ignoreWarnings;
  const attempt = () => {
    const isSent = send(isAccepted);
    isAccepted &&= Boolean(isAcceptanceKept); // another attempt follows only a login
    return isSent;
  };
  const request = () => ask(attempt, options);
  const reply = (await (parentPopup ? parentPopup.hold(request) : request())) as SaveReply | undefined;
  if (!reply) return false;
  if (isRefused(reply)) {
    const header = LocalizedStrings.MobileClient_Main.Alert_Title;
    if (!isRefusalSilent) await displayServerError({ ...options, header });
    return false;
  }
  if (!reply.ValidationMessages?.length) return true;
  takeFindings?.(reply);
  if (isDoneWhenStored && reply.SaveSucceeded) return tellFindings(reply.ValidationMessages, parentPopup);
  return (await validate(reply.ValidationMessages, { record, parentPopup })) && sendChange(change, true);
}

/** Sends work or, without a connection, keeps it on the device; the user may go on offline when the first fails. */
export async function sendOrKeep(send: () => Promise<boolean>, keep: () => Promise<boolean>) {
  if (connection.isOnline() && (await send())) return true;
  return !connection.isOnline() && keep();
}
