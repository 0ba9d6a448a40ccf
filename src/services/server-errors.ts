import { hasInternetConnection } from '../device/network';
import { IsPrivateMode } from '../device/platform';
import type { FailedResponse } from '../lib/http';
import { escapeMarkup } from '../lib/markup';
import { LocalizedStrings } from '../nls/localized-strings';
import type { DialogOptions } from './dialog';
import { reportErrorEx } from './error-log';
import { MessageBox } from './message-box';

/** A failed request, file transfer or record save; only that of a local store has no status. */
export type ErrorResponse = Pick<FailedResponse, 'status' | 'statusText' | 'body'> & {
  /** Nobody else hears of the failure, as when the device itself moved a file. */
  isTransfer?: boolean;
};

export interface ServerErrorOptions extends DialogOptions {
  errorResponse?: ErrorResponse;
  /** Replaces the heading that the failure gives. */
  header?: string;
  /** The caller's own words, in place of the failure's. */
  message?: string;
  /** What failed: shown to the user, and logged. */
  objectName?: string;
  data?: string;
  whatHappened?: string;
  whatNext?: string;
  /** False: after the message the popup that it concerns stays away. */
  showParentAfterOK?: boolean;
}

/** These have an app-wide answer of their own. */
export const hasOwnPage = (response?: Pick<ErrorResponse, 'status' | 'isTransfer'>) =>
  !response?.isTransfer && (response?.status === 403 || response?.status === 470);

const withoutFullStop = (text: string) => text.replace(/\.$/, '');

/** How the local stores tell of it. */
const isDeviceFull = (failure: object) => failure instanceof DOMException && failure.name === 'QuotaExceededError';

export function extractServerErrorMessageText(response: ErrorResponse) {
  const { status, statusText, body } = response;
  const texts = LocalizedStrings.MobileClient_Main;
  if (isDeviceFull(response))
    return { headerText: LocalizedStrings.MobileClient_Literals.Errors, messageText: texts.Error_DeviceFull };
  const headerText = texts.CommunicationError_Text;
  if (!hasInternetConnection()) return { headerText, messageText: texts.NoInternetConnection };
  if (status === 0) return { headerText, messageText: texts.ContactingServerError_Text };
  const reason = statusText === 'timeout' ? texts.ServerTimeout : statusText;
  return {
    headerText: status === 555 ? texts.Alert_Title : headerText,
    messageText: body?.ErrorMessage || (reason ? `${status} - ${reason}` : ''),
  };
}

export function reportServerError(
  errorResponse: ErrorResponse,
  objectName = '',
  data = '',
  whatHappened = '',
  whatNext = '',
) {
  const context = `${LocalizedStrings.MobileClient_Main.CommunicationError_Text}: ${data}`;
  const { status, statusText } = errorResponse;
  const fault = status === undefined ? errorResponse : { number: status, description: statusText };
  reportErrorEx(fault, objectName, context, whatHappened, whatNext);
}

function describe(errorResponse?: ErrorResponse) {
  if (errorResponse) return extractServerErrorMessageText(errorResponse);
  const { CommunicationError_Text, NoInternetConnection } = LocalizedStrings.MobileClient_Main;
  if (hasInternetConnection()) return { headerText: '', messageText: '' };
  return { headerText: CommunicationError_Text, messageText: NoInternetConnection };
}

const told = new Map<string, Promise<unknown>>();

/** One fault may fail all that is under way: the user reads of it once, though above the popup that it concerns. */
function tellOnce(
  header: string,
  reason: string,
  text: string,
  { parentPopup, showParentAfterOK = true }: ServerErrorOptions,
) {
  const key = header + reason;
  const open = told.get(key);
  if (open && !parentPopup) return open;
  const closed = MessageBox.tell(header, text, { parentPopup, ShowParentAfterOk: showParentAfterOK });
  told.set(key, closed);
  return closed.finally(() => told.delete(key));
}

/** Shows and reports a failed request; true once the user has closed the box, false when no box is shown. */
export async function displayServerError(options: ServerErrorOptions): Promise<boolean> {
  const { errorResponse, header, message, objectName, data, whatHappened, whatNext } = options;
  if (hasOwnPage(errorResponse)) return false;
  if (errorResponse) reportServerError(errorResponse, objectName, data, whatHappened, whatNext);
  if (IsPrivateMode()) return false;

  const texts = LocalizedStrings.MobileClient_Main;
  const { headerText, messageText } = describe(errorResponse);
  const reason = message
    ? `${texts.Alert_Message} ${escapeMarkup(withoutFullStop(message))}.`
    : escapeMarkup(messageText);
  const item = objectName && `${texts.Alert_ObjectName} ${escapeMarkup(objectName)}.`;
  const text = [reason, item, texts.Error_DefaultResponse].filter(Boolean).join(' ');
  await tellOnce(header || headerText, reason, text, options);
  return true;
}

/** Shows why the web service refused; true once the user has closed the box. */
export async function displayAuthorizationError(options: ServerErrorOptions): Promise<boolean> {
  if (IsPrivateMode()) return false;
  const { header = '', message = '' } = options;
  const text = `${escapeMarkup(withoutFullStop(message))}. ${LocalizedStrings.MobileClient_Main.Error_AuthorizationResponse}`;
  await tellOnce(header, text, text, options);
  return true;
}
