import { systemAlert } from '../device/lifecycle';
import { sameKey } from '../lib/address';
import { connection } from '../lib/connection';
import { openRecordStore } from '../lib/record-store';
import { AppModel } from '../models/app';
import { AppStateModel } from '../models/appstate';
import { UserModel } from '../models/user';
import { LocalizedStrings, loadLocalizedStrings, setDateLanguage } from '../nls/localized-strings';
import { application } from '../services/application';
import { reportErrorEx, reportUncaughtErrors } from '../services/error-log';
import { bridgeWindowEvents } from '../services/event-dispatcher';
import { pages } from '../services/screen';
import { callAddress } from '../services/web-service';
import { AppRouter, type AppRouterOptions } from '../shell/app-router';
import { Authenticator } from '../shell/authenticator';
import { listenForMissingParts } from '../shell/missing-page';
import { NotificationManager } from '../shell/notifications';
import { createMenu } from '../views/shell/menu';

const STORES = [
  'App',
  'User',
  'AppState',
  'CallReport',
  'Evidence',
  'IncrementalSurvey',
  'Signature',
  'Document',
  'addresses',
  'contactaddresses',
  'Punches',
  'Answers',
];
const SECRETS = ['SessionID', 'ProductCardDigits', 'SupplyCardDigits'];

interface StartUpOptions extends AppRouterOptions {
  languageTag: string;
  /** Work from before a crash is kept on the installed application alone. */
  restoresWork: boolean;
  /** A launch intent that could not be read. */
  intentError?: unknown;
}

function connect() {
  openRecordStore({ version: 2, stores: STORES, secrets: SECRETS });
  Object.assign(connection, {
    serviceRoot: `${connection.baseUrl}svc/kelterra.svc/`,
    headers: () => ({ ...AppModel.requestHeaders(), ...UserModel.requestHeaders() }),
    request: (method, address, body, query) => callAddress(method, address, { body, query }),
  } satisfies Partial<typeof connection>);
  Object.assign(application, {
    AppModel,
    UserModel,
    AppStateModel,
    CheckServerErrorForOfflineOption: async options =>
      (await import('../offline/offline-offer')).CheckServerErrorForOfflineOption(options),
  } satisfies Partial<typeof application>);
}

/** Dates and numbers follow the device's language, as the texts do. */
async function setLanguage(tag: string) {
  AppModel.set('Language', tag);
  try {
    [document.documentElement.lang] = Intl.getCanonicalLocales(tag); // fails where no number could be written
    await setDateLanguage(tag);
  } catch (error) {
    const text = LocalizedStrings.MobileClient_Main.LoaderSetLanguageError;
    systemAlert(text);
    reportErrorEx(error, 'loaderSetLanguage', '', text);
  }
}

/** Reads the work of an earlier run; a failure is told once the application can send it. */
async function restoreWork() {
  try {
    await AppStateModel.load();
  } catch (error) {
    return () =>
      reportErrorEx(error, 'AppStateModelFetch', '', 'An error occurred loading the Application State Model.');
  }
}

/** A state that cannot be read leaves its defaults: the user logs in again. */
async function loadState() {
  await Promise.allSettled([AppModel.load(), UserModel.load()]);
  // Two windows with two users write into the same stores: nobody goes on with the session of the other.
  const [user, other] = [UserModel.get('RDUserNo'), AppModel.get('RDUserNo')];
  if (user && other && !sameKey(user, other)) AppModel.unset('SessionID');
}

/** Has at hand what is needed without a connection, and sends the work time that an earlier run could not. */
async function prepareOfflineWork() {
  try {
    const [{ PunchPoll }] = await Promise.all([import('../offline/punch-poll'), import('../offline/offline-offer')]);
    await PunchPoll.load();
  } catch (error) {
    reportErrorEx(error, 'prepareOfflineWork', '', 'An error occurred while preparing offline work.');
  }
}

/** Fragments written earlier would add no entry to the history. */
async function documentLoaded() {
  if (document.readyState !== 'complete') await new Promise(done => addEventListener('load', done, { once: true }));
  await new Promise(done => setTimeout(done));
}

/** The steps that every platform shares, in their order; each failure leaves the rest to go on. */
export async function startUp({ languageTag, restoresWork, intentError, ...options }: StartUpOptions) {
  reportUncaughtErrors();
  connect();
  const [reportLostWork] = await Promise.all([
    restoresWork ? restoreWork() : undefined,
    loadState(),
    loadLocalizedStrings(languageTag),
  ]);
  if (intentError) {
    reportErrorEx(intentError, 'getLaunchIntent', String(intentError), 'An error occurred reading the launch intent.');
  }
  await setLanguage(languageTag);
  reportLostWork?.();

  await documentLoaded();
  bridgeWindowEvents();
  createMenu();
  const shell = new AppRouter(options);
  application.VUVeruda = shell;
  application.Authenticator = new Authenticator();
  NotificationManager.initialize();
  listenForMissingParts();
  pages.once('shown', () => void prepareOfflineWork()); // the first page need not wait for it
  shell.start();
}
