import { App } from '@capacitor/app';
import { Capacitor } from '@capacitor/core';
import { Device } from '@capacitor/device';
import { findStoredFiles } from './files';
import { Launch } from './launch';
import { followNetwork } from './network';
import { isApp } from './platform';

export interface RestoredCapture {
  pluginStatus: 'OK' | 'Error';
  /** The photo's address. */
  result?: string;
}

let isReady = false;
let readiness: Promise<void> | undefined;

async function getReady() {
  if (document.readyState !== 'complete') await new Promise(loaded => addEventListener('load', loaded, { once: true }));
  await Promise.all([followNetwork(), findStoredFiles()]);
  isReady = true;
}

/** Runs a function once the device's services can answer; at once when they already can. */
export function whenReady(run: () => unknown) {
  if (isReady) return run();
  readiness ??= getReady();
  void readiness.then(run);
}

/** A phone may stop the application while its camera is open, and hand the photo to the next start. */
export function onRestoredCapture(hear: (capture: RestoredCapture) => void) {
  if (!Capacitor.isNativePlatform()) return;
  void App.addListener('appRestoredResult', ({ pluginId, success, data }) => {
    if (pluginId === 'Camera') hear({ pluginStatus: success ? 'OK' : 'Error', result: data?.path });
  });
}

export function onBackButton(hear: () => void) {
  if (!Capacitor.isNativePlatform()) return;
  void App.addListener('backButton', () => {
    const scanner = document.querySelector('dialog.scanner'); // it lies over every page
    if (scanner) scanner.dispatchEvent(new Event('cancel'));
    else hear();
  });
}

/** The route named by the Android intent that started the application, else "". */
export async function launchRoute() {
  return Capacitor.getPlatform() === 'android' ? (await Launch.getRoute()).route : '';
}

/** Routes that arrive from outside: Android names them in an intent, iOS in an address of the application's scheme. */
export function onRoute(open: (route: string) => void) {
  const tell = (route = '') => {
    if (route) open(route);
  };
  if (Capacitor.getPlatform() === 'android') Launch.addListener('route', ({ route }) => tell(route));
  if (Capacitor.getPlatform() === 'ios') {
    void App.addListener('appUrlOpen', ({ url }) => tell(/:\/\/(.*)/s.exec(url)?.[1]));
  }
}

export async function exitApp() {
  if (Capacitor.isNativePlatform()) await App.exitApp().catch(() => undefined);
  else window.close();
}

/** Moves the application to the background; nobody waits for an answer. */
export function suspendApp() {
  if (Capacitor.getPlatform() === 'ios') Launch.suspendApp().catch(() => undefined);
  if (Capacitor.getPlatform() === 'android') App.minimizeApp().catch(() => undefined);
}

/** Returns to the application that has opened this one, as far as the system allows it. */
export function closeWindow() {
  if (Capacitor.isNativePlatform()) suspendApp();
  else window.close();
}

export async function languageTag() {
  try {
    return isApp() ? (await Device.getLanguageTag()).value : navigator.language || 'en-US';
  } catch {
    return 'en-US';
  }
}

/** Works before any template or text is loaded. */
export const systemAlert = (text: string) => alert(text);
