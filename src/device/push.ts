import { Capacitor } from '@capacitor/core';
import { type PushNotificationSchema, PushNotifications } from '@capacitor/push-notifications';
import { Launch } from './launch';

const TOKEN_MS = 10_000;

interface PushNotice {
  /** The user tapped it in the system's list; false when it arrived while the application was in front. */
  wasTapped: boolean;
  route: string;
}

let known = '';
let waiting: ((token: string) => void)[] = [];
let tellNewToken: ((token: string) => unknown) | undefined;
let isListening = false;

function receive(token: string) {
  const isAnswer = waiting.length > 0;
  for (const answer of waiting) answer(token);
  waiting = [];
  if (!isAnswer && token && token !== known) tellNewToken?.(token);
  known = token || known;
}

function listen() {
  if (isListening || !Capacitor.isNativePlatform()) return;
  isListening = true;
  void PushNotifications.addListener('registration', ({ value }) => receive(value));
  void PushNotifications.addListener('registrationError', () => receive(''));
}

async function hasService() {
  if (!Capacitor.isNativePlatform()) return false;
  return Capacitor.getPlatform() !== 'android' || (await Launch.hasPushService()).value;
}

/** The device's push token; "" where there is none, so that login and logout go on. */
export async function token(): Promise<string> {
  try {
    if (!(await hasService())) return '';
    listen();
    await PushNotifications.requestPermissions();
    const answer = new Promise<string>(resolve => {
      waiting.push(resolve);
      setTimeout(() => {
        waiting = waiting.filter(each => each !== resolve); // a later token is a new one, and told as such
        resolve('');
      }, TOKEN_MS);
    });
    await PushNotifications.register();
    return await answer;
  } catch {
    return '';
  }
}

/** Hears of a token that replaces the known one, not of the answers to `token`. */
export function onToken(hear: (token: string) => unknown) {
  tellNewToken = hear;
  listen();
}

export function onNotification(hear: (notice: PushNotice) => unknown) {
  if (!Capacitor.isNativePlatform()) return;
  const tell = (wasTapped: boolean, { data }: PushNotificationSchema) =>
    hear({ wasTapped, route: String(data?.route ?? '') });
  void PushNotifications.addListener('pushNotificationReceived', notification => tell(false, notification));
  void PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) => tell(true, notification));
}
