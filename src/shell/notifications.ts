import { onNotification, onToken } from '../device/push';
import { connection } from '../lib/connection';
import { LocalizedStrings } from '../nls/localized-strings';
import { carryOut } from '../services/ask';
import { MessageBox } from '../services/message-box';
import { callService } from '../services/web-service';

interface Notification {
  /** The user tapped it, so the application was not in front. */
  wasTapped: boolean;
  route?: string;
}

/** Opens what a tapped notification names; only the application's own routes count. */
export function openNotification({ wasTapped, route }: Notification) {
  if (!wasTapped || !route?.startsWith('#')) return;
  if (route === '#inbox' && !connection.isOnline()) {
    const texts = LocalizedStrings.MobileClient_Views;
    void MessageBox.tell(texts.Notification_NewMessageHeaderText, texts.Notification_OfflineNewUnreadMessageText);
  } else if (location.hash === route) location.reload();
  else location.hash = route;
}

async function registerToken(token: string) {
  if (!token) return;
  await carryOut(() => callService('PUT', 'registerToken/', { body: { token }, answer: 'text' }), {
    objectName: 'FCM.onTokenRefresh',
    data: `TokenID: ${token.slice(-4)}`,
    whatHappened: 'An error occurred while refreshing the TokenID.',
    isAskedOnce: true,
  });
}

export const NotificationManager = {
  initialize() {
    onNotification(openNotification);
    onToken(registerToken);
  },
};
