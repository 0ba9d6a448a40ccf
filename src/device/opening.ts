import { Capacitor } from '@capacitor/core';
import { FileViewer } from '@capacitor/file-viewer';
import { type Address, toImageSource, toPluginPath } from './files';
import { IsAndroid, IsIOS } from './platform';

const NO_APP = 'OS-PLUG-FLVW-0010';
const ALLOWED = /^(https?|mailto|tel|geo|itms-\w+):/i; // the last installs an application on iOS

export const mayOpen = (address: string) => ALLOWED.test(address);

/** Hands an address to the system: its browser, mail, telephone or map application. */
export function openExternal(address: string) {
  if (mayOpen(address)) window.open(address, '_blank', 'noopener,noreferrer');
}

/** Lets whatever opens a window with the target "_system" reach the system too. */
export function openSystemWindows() {
  const open = window.open.bind(window);
  window.open = (address, target, features) => {
    if (target !== '_system') return open(address, target, features);
    openExternal(String(address));
    return null;
  };
}

/** Shows a document with another application. */
export async function openFile(path: Address): Promise<'opened' | 'noApp'> {
  if (!Capacitor.isNativePlatform()) {
    window.open(toImageSource(path), '_blank', 'noopener');
    return 'opened';
  }
  try {
    await FileViewer.openDocumentFromLocalPath({ path: toPluginPath(path) });
  } catch (error) {
    if ((error as { code?: string }).code === NO_APP) return 'noApp';
  }
  return 'opened';
}

const WEB_MAP = 'https://maps.google.com/maps';
const IOS_MAP = 'https://maps.apple.com/';
const mapAddress = () => (IsIOS() ? IOS_MAP : WEB_MAP);

/** Encodes a value, but leaves the separators of coordinates and addresses as maps expect them. */
const encode = (value: string) => encodeURIComponent(value).replaceAll('%2C', ',').replaceAll('%2B', '+');

/** Where the phone's map application, or a map in the browser, shows a place. */
export const mapLink = (query: string) =>
  IsAndroid() ? `geo:0,0?q=${encode(query)}` : `${mapAddress()}?q=${encode(query)}`;

export const openMap = (query: string) => openExternal(mapLink(query));

export function openDirections(from: string, to?: string) {
  openExternal(`${mapAddress()}?saddr=${encode(from)}${to ? `&daddr=${encode(to)}` : ''}`);
}
