import { expect, test, vi } from 'vitest';
import { token } from '../device/push';
import { connection } from '../lib/connection';
import { openRecordStore, recordStore } from '../lib/record-store';
import { AppModel } from '../models/app';
import { logout } from './logout';

vi.mock('../device/push', () => ({ token: vi.fn() }));

openRecordStore({ version: 1, stores: ['App'], secrets: [] });
Object.assign(connection, { serviceRoot: connection.baseUrl, headers: () => AppModel.requestHeaders() });

const storedSession = async () => (await recordStore.get('App', 'vuveruda'))?.SessionID;

test('the device forgets the session before anybody has answered, and the web service still learns which one ends', async () => {
  AppModel.set('SessionID', 'morning');
  await expect.poll(storedSession).toBe('morning');
  let giveToken = (_token: string) => {};
  vi.mocked(token).mockReturnValue(
    new Promise(resolve => {
      giveToken = resolve;
    }),
  );
  const send = vi.spyOn(window, 'fetch').mockReturnValue(new Promise(() => {}));

  void logout();
  await expect.poll(storedSession).toBeUndefined();
  giveToken('phone');
  await vi.waitFor(() => expect(send).toHaveBeenCalledOnce());
  expect(send.mock.calls[0]).toMatchObject([
    expect.stringMatching(/auth\/\?TokenID=phone$/),
    { method: 'DELETE', headers: { PXAuth: 'morning' } },
  ]);
});
