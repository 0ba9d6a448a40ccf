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
  /** The device itself moved a file, so nobody else hears of the failure. */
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
  showParentAfterOK?: boolean;
}

/** These have an app-wide answer of their own. */
export const hasOwnPage = (response?: Pick<ErrorResponse, 'status' | 'isTransfer'>) =>
  !response?.isTransfer && (response?.status === 403 || response?.status === 470);

const withoutFullStop = (text: string) => text.replace(/\.$/, '');

export function extractServerErrorMessageText({ status, statusText, body }: ErrorResponse) {
  const texts = LocalizedStrings.MobileClient_Main;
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

/** Shows and reports a failed request; true once the user has closed the box, false when no box is shown. */
export async function displayServerError(options: ServerErrorOptions): Promise<boolean> {
  const { errorResponse, header, message, objectName, data, whatHappened, whatNext } = options;
  if (hasOwnPage(errorResponse)) return false;
  if (errorResponse) reportServerError(errorResponse, objectName, data, whatHappened, whatNext);
  if (IsPrivateMode()) return false;

  const texts = LocalizedStrings.MobileClient_Main;
  const { headerText, messageText } = describe(errorResponse);
  const sentences = [
    message ? `${texts.Alert_Message} ${escapeMarkup(withoutFullStop(message))}.` : escapeMarkup(messageText),
    objectName && `${texts.Alert_ObjectName} ${escapeMarkup(objectName)}.`,
    texts.Error_DefaultResponse,
  ];
  await MessageBox.tell(header || headerText, sentences.filter(Boolean).join(' '), {
    parentPopup: options.parentPopup,
    ShowParentAfterOk: options.showParentAfterOK,
  });
  return true;
}

/** Shows why the web service refused; true once the user has closed the box. */
export async function displayAuthorizationError({
  header = '',
  message = '',
  parentPopup,
  showParentAfterOK,
}: ServerErrorOptions): Promise<boolean> {
  if (IsPrivateMode()) return false;
  const text = `${escapeMarkup(withoutFullStop(message))}. ${LocalizedStrings.MobileClient_Main.Error_AuthorizationResponse}`;
  await MessageBox.tell(header, text, { parentPopup, ShowParentAfterOk: showParentAfterOK });
  return true;
}
