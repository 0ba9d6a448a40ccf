import { html } from 'lit-html';
import { suspendApp } from '../../device/lifecycle';
import { openExternal } from '../../device/opening';
import { IsAndroid, IsAndroidLegacy, IsIOS, IsSupportedIOSVersion, isApp } from '../../device/platform';
import { LocalizedStrings } from '../../nls/localized-strings';
import { application } from '../../services/application';

export interface AppLinks {
  AndroidLink: string;
  /** For Android below version 4. */
  AndroidLegacyLink: string;
  /** A web address, or an install link of the platform. */
  IOSLink: string;
}

const isWebAddress = (address: string) => /^https?:/i.test(address);

const logOut = (fragment: string) => application.VUVeruda.navigate(fragment, { trigger: true, replace: true });

/** Loaded in a frame of its own, the download leaves the page where it is. */
function download(address: string) {
  if (!isWebAddress(address)) return;
  const frame = document.createElement('iframe');
  Object.assign(frame, { src: address, width: 1, height: 1 });
  frame.style.cssText = 'position: absolute; left: -10px';
  document.body.append(frame);
}

function getAndroidApp({ AndroidLink, AndroidLegacyLink }: AppLinks) {
  const address = IsAndroidLegacy() ? AndroidLegacyLink : AndroidLink;
  logOut(isApp() ? 'logout' : 'logout?suppressautofocus=1');
  if (isApp()) openExternal(address);
  else download(address);
}

function getIOSApp({ IOSLink }: AppLinks) {
  logOut('logout');
  openExternal(IOSLink);
  if (isApp() && !isWebAddress(IOSLink)) suspendApp(); // the system installs once the application is out of its way
}

const latestVersionButton = (get: () => void) =>
  html`<button class="main" @click=${get}>${LocalizedStrings.MobileClient_Views.GetTheAppView_GetLatestVersion}</button>`;

/** The way to the application for this device, or why there is none. */
export function downloadAppLink(links: AppLinks) {
  const texts = LocalizedStrings.MobileClient_Views;
  if (IsAndroid()) return latestVersionButton(() => getAndroidApp(links));
  if (!IsIOS()) return html`<p>${texts.GetTheAppView_Unsupported}</p>`;
  if (!IsSupportedIOSVersion()) return html`<p>${texts.GetTheAppView_UnsupportedIOSVersion}</p>`;
  return latestVersionButton(() => getIOSApp(links));
}

/** The way to the newest version: the store's, or in a browser a fresh load from the server. */
export const newVersionLink = (links: AppLinks) =>
  isApp() ? downloadAppLink(links) : latestVersionButton(() => location.assign(location.href.replace(/#.*/, '')));
