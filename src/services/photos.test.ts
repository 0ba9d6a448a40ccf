import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { cleanUpCapture, pickPhoto, takePhoto } from '../device/camera';
import { readBytes, write } from '../device/files';
import { actAsPhone } from '../device/testing';
import { loadLocalizedStrings } from '../nls/localized-strings';
import { EventDispatcher } from './event-dispatcher';
import { getCameraPhoto, getGalleryPhoto, type PhotoCaptureOptions, type PhotoKind } from './photos';
import { popups } from './screen';

vi.mock('../device/camera', { spy: true });

const captured = vi.fn();

beforeAll(async () => {
  actAsPhone();
  await loadLocalizedStrings('en-US');
  EventDispatcher.on('photo_captured', captured);
});
beforeEach(() => {
  captured.mockReset();
  vi.mocked(cleanUpCapture).mockResolvedValue();
});
afterEach(() => popups.open?.finish());

const optionsFor = (targetType: PhotoKind) => ({ targetType, path: targetType, surveyQuestionNo: 7 });

async function capture(content: string, options: PhotoCaptureOptions) {
  const bytes = Uint8Array.from(content, sign => sign.charCodeAt(0));
  vi.mocked(pickPhoto).mockResolvedValueOnce(await write('camera', 'photo', bytes));
  return getGalleryPhoto('btn7', 1200, options);
}

test.each<[PhotoKind, string, string]>([
  ['PictureAnswer', '\xff\xd8\xff...', '.jpg'],
  ['Evidence', '\x89PNG', '.png'],
  ['Evidence', 'xBM', '.bmp'],
  ['Evidence', '%PDF', '.pdf'],
])('for %s the file %j is kept as %s', async (kind, content, extension) => {
  const photo = await capture(content, optionsFor(kind));
  expect(photo).toMatch(new RegExp(`/${kind}/\\d{13}\\${extension}$`));
  expect(String.fromCharCode(...(await readBytes(photo as string)))).toBe(content);
  expect(captured).toHaveBeenCalledExactlyOnceWith(photo, 'btn7', optionsFor(kind));
  expect(localStorage.getItem('pendingPhotoCapture')).toBeNull();
});

test.each<[PhotoKind, string]>([
  ['PictureAnswer', 'not a recognized JPEG'],
  ['KeyRecPO', 'Only Images and PDF'],
])('a PNG for %s is refused with a message', async (kind, text) => {
  const answer = capture('\x89PNG', optionsFor(kind));
  await vi.waitFor(() => expect(popups.open?.el.textContent).toContain(text));
  popups.open?.el.querySelector('button')?.click();
  expect([await answer, captured.mock.calls]).toEqual([undefined, []]);
});

test('a request is at hand after a restart, without popup and card numbers', async () => {
  vi.mocked(takePhoto).mockRejectedValueOnce(new Error('cancelled'));
  const options = { ...optionsFor('Evidence'), parent: popups.open, card: { ProductCardDigits: '4111' } };
  expect(await getCameraPhoto('btn9', 0, options)).toBeUndefined();
  expect(takePhoto).toHaveBeenCalledWith({ maxPixels: 0, quality: 100 });
  expect(JSON.parse(localStorage.getItem('pendingPhotoCapture') as string)).toEqual({
    btnid: 'btn9',
    options: { ...optionsFor('Evidence'), card: {} },
  });
});
