import { vi } from 'vitest';
import { connection } from '../../lib/connection';
import { AppModel } from '../../models/app';
import { UserModel } from '../../models/user';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { application } from '../../services/application';
import { EventDispatcher } from '../../services/event-dispatcher';
import { popups } from '../../services/screen';
import { callService } from '../../services/web-service';

export const navigate = vi.fn();
export const goOn = vi.fn();
/** Hears every "timeUpdated". */
export const updated = vi.fn();

/** A user with every right, online; the test mocks the web service. */
export async function setUp() {
  await loadLocalizedStrings('en-US');
  Object.assign(connection, {
    baseUrl: '/',
    serviceRoot: '',
    headers: () => ({}),
    request: (method: 'GET', address: string, body?: unknown) => callService(method, address, { body }),
  });
  Object.assign(application, {
    AppModel,
    VUVeruda: { navigate, goOn, back: vi.fn() },
    Authenticator: { authenticate: (retry?: () => void) => retry?.() },
  });
  AppModel.set({ OnlineState: true, Features: {} });
  const rights = ['EditCallReport', 'AllowAddTimeOffEmployee', 'Edit_Schedule_Availability', 'SL_View_StoreCalendar'];
  UserModel.set('Permissions', Object.fromEntries(rights.map(right => [right, '1'])), { silent: true });
  EventDispatcher.on('timeUpdated', updated);
}

/** Waits for a popup, then presses its button with that text. */
export async function press(label: string) {
  const find = () =>
    [...(popups.open?.el.querySelectorAll('button') ?? [])].find(each => each.textContent.trim() === label);
  (await vi.waitUntil(find)).click();
}

export const openText = () => popups.open?.el.textContent.replace(/\s+/g, ' ').trim() ?? '';

/** Whatever needs no answer is over then. */
export const turn = () => new Promise(resolve => setTimeout(resolve));
