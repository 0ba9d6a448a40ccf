import { expect, test } from 'vitest';
import { exists, write } from '../device/files';
import { actAsPhone } from '../device/testing';
import { openRecordStore, recordStore } from '../lib/record-store';
import { findOldPhotos, removeForgottenPhotos } from './old-photos';

test('photos go once no record names them, and none while a store cannot be read', async () => {
  actAsPhone();
  openRecordStore({ version: 1, stores: ['CallReport', 'AppState'], secrets: [] });
  const names = ['1.jpg', '2.jpg', '3.jpg', '4.jpg'];
  const photos = await Promise.all(names.map(name => write('SerialNumber', name, 'photo')));
  const [waiting, recovered, asked] = photos;
  await recordStore.put('CallReport', { AssemblyItems: [{ Details: [{ PhotoFilePath: waiting }] }] }, 1);
  const EvidenceItems = [{ FileName: '4.jpg' }]; // stored by the web service
  await recordStore.put('AppState', { CurrentViewModel: { AnswerText: recovered, EvidenceItems } }, 'current');
  localStorage.setItem('pendingPhotoCapture', JSON.stringify({ options: { FilePath: asked } }));

  const found = await findOldPhotos();
  await expect(removeForgottenPhotos(found, ['CallReport', 'Missing'])).rejects.toThrow();
  expect(await Promise.all(photos.map(exists))).toEqual([true, true, true, true]);
  const removal = removeForgottenPhotos(found, ['CallReport', 'AppState']);
  localStorage.removeItem('pendingPhotoCapture'); // the page that had asked for the photo goes on with it
  await removal;
  expect(await Promise.all(photos.map(exists))).toEqual([true, true, true, false]);
});
