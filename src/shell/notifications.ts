import { onNotification, onToken } from '../device/push';
import type { FailedResponse } from '../lib/http';
import { LocalizedStrings } from '../nls/localized-strings';
import { application } from '../services/application';
import { hideLoadingPrompt, showLoadingPrompt } from '../services/loading-prompt';
import { MessageBox } from '../services/message-box';
import { displayServerError } from '../services/server-errors';
import { callService } from '../services/web-service';

interface Notification {
  /** The user tapped it, so the application was not in front. */
  wasTapped: boolean;
  route?: string;
}

/** Opens what a tapped notification names; only the application's own routes count. */
export function openNotification({ wasTapped, route }: Notification) {
  if (!wasTapped || !route?.startsWith('#')) return;
  if (route === '#inbox' && !application.VUVeruda.onlineState()) {
    const texts = LocalizedStrings.MobileClient_Views;
    void MessageBox.tell(texts.Notification_NewMessageHeaderText, texts.Notification_OfflineNewUnreadMessageText);
  } else if (location.hash === route) location.reload();
  else location.hash = route;
}

async function registerToken(token: string) {
  if (!token) return;
  showLoadingPrompt();
  try {
    await callService('PUT', 'registerToken/', { body: { token } });
    hideLoadingPrompt();
  } catch (error) {
    hideLoadingPrompt();
    const errorResponse = error as FailedResponse;
    if (errorResponse.status === 401) return application.Authenticator.authenticate();
    await displayServerError({
      errorResponse,
      objectName: 'FCM.onTokenRefresh',
      data: `TokenID: ${token.slice(-4)}`,
      whatHappened: 'An error occurred while refreshing the TokenID.',
    });
  }
}

export const NotificationManager = {
  initialize() {
    onNotification(openNotification);
    onToken(registerToken);
  },
};
