import { type FailedResponse, failures } from '../lib/http';
import { oneAtATime } from '../lib/one-at-a-time';
import { LocalizedStrings } from '../nls/localized-strings';
import { ActionLevel, reportAppActionLog } from '../services/app-action-log';
import type { Shell } from '../services/application';
import { EventDispatcher } from '../services/event-dispatcher';
import { MessageBox } from '../services/message-box';
import { popups } from '../services/screen';
import { displayAuthorizationError } from '../services/server-errors';
import { hasEdits } from '../views/common/leave-unsaved';
import { HistoryLog } from './history-log';

/** A refused log record must not lead to another one. */
const LOG_ADDRESS = /\/(errors|appactions)_new\//;

const record = (status: number) =>
  reportAppActionLog(
    ActionLevel.global,
    ['global event', String(status)],
    'event=failed jqxhr=response settings=request',
  );

const parentPopup = () => (popups.open?.isMessage ? undefined : popups.open); // behind a form the user would wait for ever

/** Unsaved work is asked about next: the user has to know why. */
const explain = (header: string, text: string) =>
  MessageBox.tell(header, text, { parentPopup: parentPopup(), ShowParentAfterOk: true });

/** Work that only lies on the way to the refused page goes on where it was. */
function leadTo(shell: Shell, fragment: string, options?: { replace: boolean }) {
  if (shell.isAwaitingPage && shell.openWork?.isUnsaved()) shell.back();
  else shell.navigate(fragment, { trigger: true, ...options });
}

/** Answers refused requests and an outdated client for the whole application, after the sender's own handling. */
export function listenForRefusals(shell: Shell) {
  const forbiddenResponseHandler = async (reasonForForbidden?: string | null) => {
    const fragment = location.hash;
    const { Authorization_Title: header, Error_AuthorizationResponse } = LocalizedStrings.MobileClient_Main;
    if (reasonForForbidden) {
      const options = { header, message: reasonForForbidden, parentPopup: parentPopup() };
      const isShown = await displayAuthorizationError(options);
      if (!isShown || location.hash !== fragment) return; // a notification may have led on
      if (shell.currentPageView?.forbiddenHandlerAction === 'GoBack') return shell.back();
    } else if (hasEdits(shell.openWork)) await explain(header, Error_AuthorizationResponse);
    leadTo(shell, '#unauthorized', { replace: true });
  };

  const askForNewVersion = oneAtATime(async () => {
    const { OutdatedView_Header, OutdatedView_Prompt } = LocalizedStrings.MobileClient_Views;
    if (hasEdits(shell.openWork) && !HistoryLog.setAside()) await explain(OutdatedView_Header, OutdatedView_Prompt);
    leadTo(shell, '#outdated');
  });

  failures.on('failed', (response: FailedResponse) => {
    if (LOG_ADDRESS.test(response.address)) return;
    if (response.status === 470) {
      record(470);
      void askForNewVersion();
    }
    if (response.status === 403 && !response.forbiddenResponseHandled) {
      record(403);
      void forbiddenResponseHandler(response.headers.get('reasonforforbidden'));
    }
  });
  EventDispatcher.on('forbiddenResponse', forbiddenResponseHandler);
}
