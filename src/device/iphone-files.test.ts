import { Capacitor } from '@capacitor/core';
import { Filesystem } from '@capacitor/filesystem';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { findStoredFiles, remove, toImageSource, toPluginPath } from './files';

const placeOf = (update: string) => `file:///var/mobile/Containers/Data/Application/${update}/Documents`;

vi.mock('@capacitor/filesystem', () => ({
  Directory: {},
  Filesystem: { getUri: vi.fn(), deleteFile: vi.fn() },
}));

beforeAll(() => {
  vi.spyOn(Capacitor, 'isNativePlatform').mockReturnValue(true);
  vi.spyOn(Capacitor, 'getPlatform').mockReturnValue('ios');
});

afterAll(() => vi.restoreAllMocks());

test('files are found where an update of the application has put them', async () => {
  vi.mocked(Filesystem.getUri).mockResolvedValue({ uri: `${placeOf('2B')}/` });
  await findStoredFiles();
  const photo = `${placeOf('1A')}/Evidence/1.jpg`;
  const found = `${placeOf('2B')}/Evidence/1.jpg`;
  await remove(photo);
  expect(Filesystem.deleteFile).toHaveBeenCalledWith({ path: found });
  expect([toPluginPath(photo), toImageSource(photo)]).toEqual([found, found]);
});
