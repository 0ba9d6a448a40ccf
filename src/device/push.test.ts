import { Capacitor } from '@capacitor/core';
import { PushNotifications } from '@capacitor/push-notifications';
import { expect, test, vi } from 'vitest';
import { onToken, token } from './push';

vi.mock('@capacitor/push-notifications', () => ({
  PushNotifications: { addListener: vi.fn(), requestPermissions: vi.fn(), register: vi.fn() },
}));

test('a token that comes too late for the login is told afterwards', async () => {
  vi.useFakeTimers();
  vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true);
  vi.spyOn(Capacitor, 'getPlatform').mockReturnValue('ios');
  const hear = vi.fn();
  onToken(hear);
  const answer = token();
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await answer).toBe('');
  const [, receive] = vi.mocked(PushNotifications.addListener).mock.calls[0] as unknown as [
    string,
    (registration: { value: string }) => void,
  ];
  receive({ value: 'late' });
  expect(hear).toHaveBeenCalledWith('late');
  vi.useRealTimers();
});
