import { registerPlugin } from '@capacitor/core';
import { absent } from './absent';
import { isApp } from './platform';

/** A plugin of this application's own: the same code on every platform, loaded at first use. */
function register<Operations extends object>(name: string, load: () => Promise<Operations>) {
  const loadOnApp = async () => {
    if (!isApp()) throw absent(name);
    return load();
  };
  return registerPlugin<Operations>(name, { android: loadOnApp, ios: loadOnApp, web: loadOnApp });
}

export const ImageUtils = register('ImageUtils', () => import('./image-utils'));

export const MLKit = register('MLKitPlugin', async () => {
  const recognition = await import('./recognition');
  const isReady = await recognition.ready().then(
    () => true,
    () => false,
  );
  console.log(`MLKitPlugin Ready ${isReady ? 'OK' : 'ERROR'}`);
  return recognition;
});

export const OpenCVPlugin = register('OpenCV', () => import('./receipt'));

export const CardScanner = register('CardScanner', () => import('./card-scanner'));
