import type { FailedResponse } from '../lib/http';
import { application } from './application';
import { callService } from './web-service';

interface UnreadMessages {
  unreadCount: number;
  hasUrgentMessages: boolean;
}

const NONE: UnreadMessages = { unreadCount: 0, hasUrgentMessages: false };

let waiting: ((unread: UnreadMessages) => void)[] = [];
let isAsking = false;

async function fetchUnread(): Promise<UnreadMessages> {
  const answer = await callService('GET', 'unreadurgentmessages/');
  const { UnreadCount, HasUrgentMessages } = answer as { UnreadCount: number; HasUrgentMessages: boolean };
  return { unreadCount: UnreadCount, hasUrgentMessages: HasUrgentMessages };
}

async function answerWaiting(ignoreAuthenticate: boolean): Promise<void> {
  if (isAsking) return;
  isAsking = true;
  let unread = NONE; // nobody waits for this count, so its failure is not told
  try {
    unread = await fetchUnread();
  } catch (error) {
    if ((error as FailedResponse).status === 401 && !ignoreAuthenticate) {
      isAsking = false;
      return application.Authenticator.authenticate(() => void answerWaiting(ignoreAuthenticate));
    }
  }
  isAsking = false;
  const answers = waiting;
  waiting = [];
  for (const answer of answers) answer(unread);
}

/** Counts the unread mail; one request answers all who ask meanwhile, if need be after a new login. */
export function checkUnreadUrgent(ignoreAuthenticate = false) {
  return new Promise<UnreadMessages>(answer => {
    waiting.push(answer);
    void answerWaiting(ignoreAuthenticate);
  });
}
