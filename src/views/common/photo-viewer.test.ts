import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { saveAddress, saveBytes } from '../../device/chosen-files';
import { connection } from '../../lib/connection';
import { AppModel } from '../../models/app';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { application } from '../../services/application';
import { PhotoViewerDialog, toFileName } from './photo-viewer';

vi.mock('../../device/chosen-files', { spy: true });
beforeAll(() => loadLocalizedStrings('en-US'));
beforeEach(() => {
  AppModel.set({ SessionID: 'S1', Features: { AppAction_LoggingLevel: 0 } });
  Object.assign(application, { AppModel });
  connection.serviceRoot = '/svc/';
  vi.mocked(saveAddress).mockReturnValue();
  vi.mocked(saveBytes).mockReturnValue();
});

const file = new File(['photo'], 'mine.jpg', { type: 'image/jpeg' });

async function open(options: Partial<ConstructorParameters<typeof PhotoViewerDialog>[0]>) {
  const dialog = new PhotoViewerDialog({ title: '3. <b>Tea</b> &amp; ice & more/less', ...options });
  const shown = new Promise(resolve => dialog.once('activate', resolve));
  dialog.show();
  await shown;
  const [download] = dialog.el.querySelectorAll<HTMLButtonElement>('.buttons button:not(.main)');
  const source = dialog.el.querySelector('img')?.getAttribute('src');
  download?.click();
  dialog.close();
  return { source, canDownload: Boolean(download), text: dialog.el.textContent };
}

test('the stored photo goes before one of the device, and that before a chosen file', async () => {
  const all = { photoNo: 7, photoFilePath: 'file:///new.jpg', photoFormData: file };
  expect(await open(all)).toMatchObject({ source: '/svc/photo/7?SessionID=S1', canDownload: true });
  expect(saveAddress).toHaveBeenCalledWith('/svc/photo/7?sessionID=S1', '3. Tea and ice & more_less.jpg');
  expect(await open({ ...all, photoNo: 0 })).toMatchObject({ source: 'file:///new.jpg', canDownload: false });
  expect((await open({ photoFormData: file })).source).toMatch(/^data:image\/jpeg/);
  expect(saveBytes).toHaveBeenCalledWith(file, 'mine.jpg', 'image/jpeg');
  expect(await open({})).toMatchObject({ source: undefined, canDownload: false });
  expect((await open({})).text).toContain('Photo Data Missing');
});

test('a photo of a long question is named so that a device can keep it', () => {
  const name = toFileName(`3. ${'Où est le présentoir ? 📷 '.repeat(20)}`);
  expect(new TextEncoder().encode(name).length).toBeLessThan(255);
  expect(name).toMatch(/^3\. Où est.*\.jpg$/);
});
