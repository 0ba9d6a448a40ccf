import { expect, test, vi } from 'vitest';
import * as lifecycle from '../device/lifecycle';
import { loadLocalizedStrings } from '../nls/localized-strings';
import type { Shell } from '../services/application';
import { MessageBox } from '../services/message-box';
import { logout } from './logout';
import { listenForWaysBack } from './way-back';

vi.mock('../device/lifecycle', { spy: true });
vi.mock('./logout', () => ({ logout: vi.fn() }));

test('who leaves the application sees that it is on its way, however long the logout takes', async () => {
  await loadLocalizedStrings('en');
  vi.mocked(lifecycle.exitApp).mockResolvedValue();
  vi.spyOn(MessageBox, 'confirm').mockResolvedValue(true);
  let loggedOut = () => {};
  vi.mocked(logout).mockReturnValue(
    new Promise(resolve => {
      loggedOut = resolve;
    }),
  );
  location.hash = '#calendar';
  listenForWaysBack({} as Shell);
  vi.mocked(lifecycle.onBackButton).mock.calls[0][0]();
  await vi.waitFor(() => expect(document.querySelector('.loading-prompt')).not.toBeNull());
  expect(lifecycle.exitApp).not.toHaveBeenCalled();
  loggedOut();
  await vi.waitFor(() => expect(lifecycle.exitApp).toHaveBeenCalledOnce());
  await vi.waitFor(() => expect(document.querySelector('.loading-prompt')).toBeNull());
});
