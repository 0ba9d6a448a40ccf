import { beforeEach, expect, test, vi } from 'vitest';
import { download, upload } from './file-transfer';
import * as files from './files';
import { actAsPhone, paint } from './testing';

const bytes = new TextEncoder().encode('hello');
const textOf = async (address: string) => new TextDecoder().decode(await files.readBytes(address));

beforeEach(async () => {
  actAsPhone();
  await files.removeFolder('Evidence');
});

test('files are written, copied, read in part and removed; folders come and go by themselves', async () => {
  await Promise.all(['a b.txt', 'c.txt'].map(name => files.write('Evidence', name, bytes)));
  const data = await files.dir('data');
  const written = files.joinAddress(`${data}/`, 'Evidence', 'a b.txt');
  expect(written).toBe(`${data}/Evidence/a%20b.txt`);
  const copy = await files.copy(written, 'Evidence', 'copy.txt');
  await files.remove(written);
  expect([await textOf(copy), [...(await files.head(copy, 2))]]).toEqual(['hello', [104, 101]]);
  expect([await files.exists(written), await files.exists(copy)]).toEqual([false, true]);
  await files.removeFolder('Evidence');
  await files.removeFolder('Evidence');
  expect(await files.exists(copy)).toBe(false);
  await expect(files.readBytes(copy)).rejects.toThrow();
});

test.each(['', '.', '..', 'up/..', 'up\\..', 'folder/'])('the file name "%s" is refused', async name => {
  await expect(files.write('Evidence', name, bytes)).rejects.toThrow('names no file');
});

test('a name from outside never leads to another folder', () => {
  const names = ['../../x.pdf', 'C:\\docs\\x.pdf', 'x%2F..pdf'];
  expect(names.map(name => files.joinAddress('file:///DATA', name))).toEqual([
    'file:///DATA/x.pdf',
    'file:///DATA/x.pdf',
    'file:///DATA/x%252F..pdf',
  ]);
});

test('an image element shows a stored photo, also one of an earlier run', async () => {
  const photo = await paint({ width: 3, height: 2 }, () => {});
  const address = await files.write('Evidence', '1.jpg', photo);
  vi.resetModules();
  const nextRun = await import('./files');
  await nextRun.findStoredFiles();
  for (const { toImageSource } of [files, nextRun]) {
    const image = new Image();
    image.src = toImageSource(address);
    await image.decode();
    expect([image.naturalWidth, image.naturalHeight]).toEqual([3, 2]);
  }
  expect(files.toImageSource('https://x.test/1.jpg')).toBe('https://x.test/1.jpg');
});

test('a browser alone has no file system', async () => {
  actAsPhone(false);
  await expect(files.write('Evidence', 'a.txt', bytes)).rejects.toMatchObject({ code: 'absent' });
  await expect(files.dir('data')).rejects.toMatchObject({ code: 'absent' });
});

test('a file is posted as one form field and fetched to its place', async () => {
  const send = vi.spyOn(XMLHttpRequest.prototype, 'send');
  const path = await files.write('Evidence', '7.jpg', bytes);
  const headers = { PXAuth: 'session', Connection: 'close' };
  const answer = await upload({ path, address: 'data:,stored', field: 'image_7', type: 'image/jpeg', headers });
  expect(answer).toEqual({ response: 'stored' });
  const form = send.mock.calls[0][0] as FormData;
  const file = form.get('image_7') as File;
  expect([[...form.keys()], file.name, file.type, await file.text()]).toEqual([
    ['image_7'],
    '7.jpg',
    'image/jpeg',
    'hello',
  ]);
  const target = files.joinAddress(await files.dir('data'), 'Evidence', 'document.txt');
  expect(await download({ address: 'data:,content', target, headers: {} })).toBe(target);
  expect(await textOf(target)).toBe('content');
});

test('a failed transfer tells its ends and the answer, and spares the file of before', async () => {
  const path = await files.write('Evidence', '7.jpg', bytes);
  const [missing, headers] = [`${location.origin}/src/nothing.ts`, {}];
  const target = path;
  await expect(upload({ path, address: missing, field: 'image_7', type: '', headers })).rejects.toMatchObject({
    source: path,
    target: missing,
    http_status: 404,
  });
  vi.spyOn(window, 'fetch').mockResolvedValueOnce(new Response('expired', { status: 401 }));
  const refused = { source: missing, target, http_status: 401, body: 'expired' };
  await expect(download({ address: missing, target, headers })).rejects.toMatchObject(refused);
  expect(await textOf(path)).toBe('hello');
  await expect(download({ address: 'http://localhost:1/', target, headers })).rejects.toMatchObject({ http_status: 0 });
});
