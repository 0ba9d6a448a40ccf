import { Capacitor } from '@capacitor/core';

const LEGACY_ANDROID_BELOW = 4;
const SVG_SIGNATURES_FROM_ANDROID = 3;
const SUPPORTED_FROM_IOS = 6;
const IPAD_TOUCH_POINTS_ABOVE = 2;

/** The installed application, or a browser that is asked to behave like it. */
export function isApp() {
  return Capacitor.isNativePlatform() || new URLSearchParams(location.search).get('device') === 'phone';
}

const says = (pattern: RegExp) => pattern.test(navigator.userAgent);
const androidVersion = () => Number.parseInt(/android\s+(\d+)/i.exec(navigator.userAgent)?.[1] ?? '', 10);

export const IsWP8 = () => says(/wpdesktop|windows.phone/i) && !says(/windows.phone.os.7/i);

export const IsAndroid = () => says(/android/i) && !IsWP8();

/** An iPad whose browser gives itself out as a desktop's. */
const IsIPadInDesktopMode = () => says(/macintosh/i) && navigator.maxTouchPoints > IPAD_TOUCH_POINTS_ABOVE;

export const IsIOS = () => (says(/iphone|ipod|ipad/i) || IsIPadInDesktopMode()) && !IsWP8();

export const IsAndroidLegacy = () => IsAndroid() && androidVersion() < LEGACY_ANDROID_BELOW;

export const IsSVGSignatureSupported = () => !(IsAndroid() && androidVersion() < SVG_SIGNATURES_FROM_ANDROID);

export function IsSupportedIOSVersion() {
  if (!IsIOS()) return false;
  return IsIPadInDesktopMode() || Number(/OS (\d+)_\d+/.exec(navigator.userAgent)?.[1]) >= SUPPORTED_FROM_IOS;
}

/** Safari's private windows have a key-value store that takes nothing. */
export function IsPrivateMode() {
  if (!says(/Safari/)) return false;
  try {
    localStorage.setItem('test', '1');
    localStorage.removeItem('test');
    return false;
  } catch {
    return true;
  }
}
