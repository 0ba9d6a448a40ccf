import { type Address, filesIn, remove } from '../device/files';
import { recordStore } from '../lib/record-store';

const FOLDERS = ['QandAPhoto', 'Evidence', 'SerialNumber', 'KeyRecPO', 'CardTransaction'];

/** The photos that earlier runs have left on the device. */
export const findOldPhotos = async () => (await Promise.all(FOLDERS.map(filesIn))).flat();

/** With its folder: the web service knows the photos that it has by the same names. */
const nameOf = (photo: Address) => photo.split('/').slice(-2).join('/');

/**
 * Removes those that no record names any more: they were sent, replaced or given up. Asked for before there is a
 * router, it reads every record as the earlier run has left it. When one store cannot be read, all photos stay.
 */
export async function removeForgottenPhotos(photos: Address[], stores: string[]) {
  if (!photos.length) return;
  const kept = Object.values(localStorage); // the router takes a photo request out of it
  const records = (await Promise.all(stores.map(recordStore.getAll))).flat();
  const texts = [...kept, ...records.map(record => JSON.stringify(record))];
  await Promise.all(photos.filter(photo => !texts.some(text => text.includes(nameOf(photo)))).map(remove));
}
