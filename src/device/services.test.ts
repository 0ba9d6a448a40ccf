import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { position } from './location';
import { openDirections, openExternal, openMap, openSystemWindows } from './opening';
import { actAsPhone } from './testing';

let open: ReturnType<typeof vi.fn<typeof window.open>>;

beforeEach(() => {
  actAsPhone();
  open = vi.fn();
  vi.stubGlobal('open', open);
});

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

const opened = () => open.mock.calls.map(([address]) => address);

test('the system opens web, mail, telephone and map addresses, never a script', () => {
  openSystemWindows();
  for (const address of ['https://x.test/', 'tel:1', 'javascript:alert(1)', 'file:///DATA/1', 'data:text/html,x']) {
    openExternal(address);
    window.open(address, '_system');
  }
  expect(opened()).toEqual(['https://x.test/', 'https://x.test/', 'tel:1', 'tel:1']);
  expect(open.mock.calls[0]).toEqual(['https://x.test/', '_blank', 'noopener,noreferrer']);
});

test.each([
  ['Linux; Android 14', 'geo:0,0?q=1%20Main%20%26%20Side,+Lyon'],
  ['iPhone; CPU iPhone OS 17_2', 'https://maps.apple.com/?q=1%20Main%20%26%20Side,+Lyon'],
  ['Windows NT 10', 'https://maps.google.com/maps?q=1%20Main%20%26%20Side,+Lyon'],
])('a map opens on %s', (userAgent, address) => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(userAgent);
  openMap('1 Main & Side,+Lyon');
  openDirections('45.5,-73.2', '46,-74');
  expect(opened()).toEqual([address, expect.stringMatching(/^https.*\?saddr=45\.5,-73\.2&daddr=46,-74$/)]);
});

test('a position that takes too long tells so, whoever notices', async () => {
  const options = { highAccuracy: true, timeoutMs: 20, maximumAgeMs: 0 };
  const ask = vi.spyOn(navigator.geolocation, 'getCurrentPosition');
  ask.mockImplementationOnce((_, fail) => fail?.({ code: 3, message: 'Timeout' } as GeolocationPositionError));
  await expect(position(options)).rejects.toMatchObject({ code: 'timeout' });
  ask.mockImplementationOnce((_, fail) => fail?.({ code: 1, message: 'Denied' } as GeolocationPositionError));
  await expect(position(options)).rejects.toMatchObject({ code: 1 });
  ask.mockImplementationOnce(() => {}); // the user looks away from the question
  vi.useFakeTimers();
  const late = expect(position(options)).rejects.toMatchObject({ code: 'timeout' });
  await vi.advanceTimersByTimeAsync(60_000);
  await late;
  vi.useRealTimers();
});
