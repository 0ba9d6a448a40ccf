import { beforeAll, expect, test, vi } from 'vitest';
import * as lifecycle from '../device/lifecycle';
import { loadLocalizedStrings } from '../nls/localized-strings';
import type { Shell } from '../services/application';
import { MessageBox } from '../services/message-box';
import { popups } from '../services/screen';
import { AssemblyPhotoDialog } from '../views/assembly/assemblyphoto-dialog';
import { PhotoViewerDialog } from '../views/common/photo-viewer';
import { MLKitPluginSelectTextDialog } from '../views/survey/select-text';
import { logout } from './logout';
import { listenForWaysBack } from './way-back';

vi.mock('../device/lifecycle', { spy: true });
vi.mock('./logout', () => ({ logout: vi.fn() }));

const UNIT = { disabled: false, serialNumber: '', snPrefixes: [] };

beforeAll(() => loadLocalizedStrings('en'));

test.each([
  ['a photo', () => new PhotoViewerDialog({ title: 'Shelf', photoNo: 5 })],
  ['the photo of a unit', () => new AssemblyPhotoDialog({ ...UNIT, parentPage: 'serialnumber', photoNo: 5 })],
  ['the text on a photo', () => new MLKitPluginSelectTextDialog({ imageUri: '', texts: [], selectLabel: 'Key Rec' })],
])("the phone's Back closes %s, and nothing else", async (_name, open) => {
  const back = vi.fn();
  listenForWaysBack({ back } as object as Shell);
  const photo = open();
  photo.show();
  await vi.waitUntil(() => popups.open === photo);
  vi.mocked(lifecycle.onBackButton).mock.lastCall?.[0]();
  expect([popups.open, back.mock.calls]).toEqual([undefined, []]);
});

test('who leaves the application sees that it is on its way, however long the logout takes', async () => {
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
  vi.mocked(lifecycle.onBackButton).mock.lastCall?.[0]();
  await vi.waitFor(() => expect(document.querySelector('.loading-prompt')).not.toBeNull());
  expect(lifecycle.exitApp).not.toHaveBeenCalled();
  loggedOut();
  await vi.waitFor(() => expect(lifecycle.exitApp).toHaveBeenCalledOnce());
  await vi.waitFor(() => expect(document.querySelector('.loading-prompt')).toBeNull());
});
