import { type Address, dir, joinAddress, makeFolder, writeAt } from '../device/files';
import { LocalizedStrings } from '../nls/localized-strings';
import { callService } from '../services/web-service';
import { orEnd, type Tell } from './switch-step';

export const THUMBNAIL_FOLDER = 'ProductThumbnails';
/** Most of the time goes into waiting for the file system. */
const WRITERS = 4;

interface Thumbnail {
  /** The product. */
  Key: number;
  /** Bytes of a JPEG picture. */
  Value: number[];
}

interface PictureFile {
  name: string;
  picture: Blob;
}

const objectName = 'Get Product Photo Thumbnails Offline';

/** The log tells what the file system said. */
const because = (whatHappened: string) => (error: Error) => ({
  objectName,
  whatHappened,
  data: `error=${error.message}`,
});

const toFile = ({ Key, Value }: Thumbnail): PictureFile => ({
  name: `${Key}.jpg`,
  picture: new Blob([new Uint8Array(Value)], { type: 'image/jpeg' }),
});

async function openFolder() {
  const data = await orEnd(dir('data'), because('An error occurred while accessing the file system.'));
  const folder = joinAddress(data, THUMBNAIL_FOLDER);
  await orEnd(makeFolder(folder), because('An error occurred while creating the ProductThumbnails directory.'));
  return folder;
}

async function writeFiles(folder: Address, files: PictureFile[]) {
  const write = async () => {
    for (let file = files.pop(); file; file = files.pop()) {
      const { name, picture } = file;
      await writeAt(joinAddress(folder, name), picture).catch((error: Error) => {
        files.length = 0; // the switch is over
        throw new Error(`${error.message}, filename=${name}`);
      });
    }
  };
  await Promise.all(Array.from({ length: WRITERS }, write));
}

/** Takes the pictures of all products along. */
export async function getProductPhotoThumbnails(tell: Tell) {
  tell(LocalizedStrings.MobileClient_Views.SyncEngine_DownloadSKUAssets);
  const answer = (await orEnd(callService('GET', 'productthumbnails/', { cache: false }), {
    objectName,
    whatHappened: 'An error occurred while fetching Product Photo Thumbnails.',
  })) as { ProductPhotoThumbnails: Thumbnail[] };
  const folder = await openFolder();
  tell(LocalizedStrings.MobileClient_Views.SyncEngine_PrepareSKUAssets);
  const prepare = async () => answer.ProductPhotoThumbnails.map(toFile);
  const files = await orEnd(prepare(), because('An error occurred while preparing the ProductThumbnail files.'));
  if (!files.length) return;
  tell(LocalizedStrings.MobileClient_Views.SyncEngine_SaveSKUAssets);
  const whatHappened = 'An error occurred while writing to the next ProductThumbnail file.';
  await orEnd(writeFiles(folder, files), because(whatHappened));
}
