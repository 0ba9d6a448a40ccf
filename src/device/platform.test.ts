import { afterEach, expect, test, vi } from 'vitest';
import {
  IsAndroid,
  IsAndroidLegacy,
  IsIOS,
  IsPrivateMode,
  IsSupportedIOSVersion,
  IsSVGSignatureSupported,
  IsWP8,
} from './platform';

const IPAD_AS_DESKTOP = 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) Version/17.0 Safari/605.1.15';
const IPHONE = 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_2 like Mac OS X) Version/17.2 Mobile/15E148 Safari/604.1';

afterEach(() => vi.restoreAllMocks());

function answers(userAgent: string, touchPoints: number) {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(userAgent);
  vi.spyOn(navigator, 'maxTouchPoints', 'get').mockReturnValue(touchPoints);
  const checks = { IsWP8, IsAndroid, IsAndroidLegacy, IsIOS, IsSupportedIOSVersion, IsSVGSignatureSupported };
  const fulfilled = Object.entries(checks).filter(([, check]) => check());
  return fulfilled.map(([name]) => name).join(' ');
}

test.each([
  ['Android 4.4.2', 'Linux; Android 4.4.2; Nexus', 5, 'IsAndroid IsSVGSignatureSupported'],
  ['Android 2.3.5', 'Linux; U; Android 2.3.5', 1, 'IsAndroid IsAndroidLegacy'],
  ['an Android without version', 'Linux; Android; Tablet', 5, 'IsAndroid IsSVGSignatureSupported'],
  ['an iPhone', IPHONE, 5, 'IsIOS IsSupportedIOSVersion IsSVGSignatureSupported'],
  ['an old iPhone', 'iPhone; CPU iPhone OS 5_1 like Mac OS X', 5, 'IsIOS IsSVGSignatureSupported'],
  ['an iPad in desktop mode', IPAD_AS_DESKTOP, 5, 'IsIOS IsSupportedIOSVersion IsSVGSignatureSupported'],
  ['a Mac', IPAD_AS_DESKTOP, 0, 'IsSVGSignatureSupported'],
  ['a phone that names others', 'Windows Phone 8.1; Android 4.2.1; like iPhone', 5, 'IsWP8 IsSVGSignatureSupported'],
])('tells %s', (_, userAgent, touchPoints, expected) => {
  expect(answers(userAgent, touchPoints)).toBe(expected);
});

test('a private window is one whose key-value store takes nothing, and only Safari is asked', () => {
  const write = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Firefox');
  expect([IsPrivateMode(), write.mock.calls.length]).toEqual([false, 0]);
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(IPHONE);
  expect(IsPrivateMode()).toBe(true);
});
