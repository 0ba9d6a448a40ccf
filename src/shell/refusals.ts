import { type FailedResponse, failures } from '../lib/http';
import { LocalizedStrings } from '../nls/localized-strings';
import { ActionLevel, reportAppActionLog } from '../services/app-action-log';
import type { Shell } from '../services/application';
import { EventDispatcher } from '../services/event-dispatcher';
import { popups } from '../services/screen';
import { displayAuthorizationError } from '../services/server-errors';

/** A refused log record must not lead to another one. */
const LOG_ADDRESS = /\/(errors|appactions)_new\//;

const record = (status: number) =>
  reportAppActionLog(
    ActionLevel.global,
    ['global event', String(status)],
    'event=failed jqxhr=response settings=request',
  );

/** Answers refused requests and an outdated client for the whole application, after the sender's own handling. */
export function listenForRefusals(shell: Shell) {
  const forbiddenResponseHandler = async (reasonForForbidden?: string | null) => {
    if (reasonForForbidden) {
      const header = LocalizedStrings.MobileClient_Main.Authorization_Title;
      const parentPopup = popups.open?.isMessage ? undefined : popups.open; // behind a form the user would wait for ever
      const options = { header, message: reasonForForbidden, parentPopup };
      const isShown = await displayAuthorizationError(options);
      if (!isShown) return;
      if (shell.currentPageView?.forbiddenHandlerAction === 'GoBack') return shell.back();
    }
    shell.navigate('#unauthorized', { trigger: true, replace: true });
  };

  failures.on('failed', (response: FailedResponse) => {
    if (LOG_ADDRESS.test(response.address)) return;
    if (response.status === 470) {
      record(470);
      shell.navigate('#outdated', { trigger: true });
    }
    if (response.status === 403 && !response.forbiddenResponseHandled) {
      record(403);
      void forbiddenResponseHandler(response.headers.get('reasonforforbidden'));
    }
  });
  EventDispatcher.on('forbiddenResponse', forbiddenResponseHandler);
}
