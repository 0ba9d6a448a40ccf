import {
  languageTag,
  launchRoute,
  onRestoredCapture,
  onRoute,
  type RestoredCapture,
  systemAlert,
  whenReady,
} from '../device/lifecycle';
import { openSystemWindows } from '../device/opening';
import { application } from '../services/application';
import { loadOfflinePages } from './offline-pages';
import { startUp } from './start-up';

/** Before the router exists, routing simply starts on the route. */
function openRoute(route: string) {
  if (!route) return;
  if (application.VUVeruda) application.VUVeruda.navigate(route, { trigger: true });
  else history.replaceState(null, '', `#${route.replace(/^#/, '')}`);
}

async function readLaunchRoute() {
  try {
    openRoute(await launchRoute());
  } catch (error) {
    return error;
  }
}

/** Nothing can be shown without a missing module; the texts themselves may be missing. */
function tellMissingModule(error: Error): never {
  systemAlert(error.message);
  systemAlert(/[^/]+\.js/.exec(error.message)?.[0] ?? '');
  throw error;
}

/** The installed application, on Android and iOS alike. */
export function startOnPhone() {
  let pendingPluginResult: RestoredCapture | undefined;
  onRestoredCapture(capture => {
    pendingPluginResult = capture;
  });
  whenReady(async () => {
    void navigator.storage?.persist?.(); // else a phone that runs out of space may clear unsent work
    onRoute(openRoute);
    const intentError = await readLaunchRoute();
    openSystemWindows();
    await startUp({
      languageTag: await languageTag(),
      restoresWork: true,
      intentError,
      takePendingResult: () => pendingPluginResult,
    }).catch(tellMissingModule);
    await loadOfflinePages();
  });
}
