import { Capacitor } from '@capacitor/core';
import { Directory, Filesystem } from '@capacitor/filesystem';
import { absent } from './absent';
import { readAsDataUrl } from './chosen-files';
import { isApp } from './platform';

/** As the device gives it: "file://..." */
export type Address = string;

const DIRECTORIES = {
  data: Directory.Data,
  documents: Directory.Documents,
  externalCache: Directory.ExternalCache,
  cache: Directory.Cache,
};

/** A browser's image elements cannot load its stored files by their address, so each has an object address. */
const imageSources = new Map<Address, string>();

/** Where iOS keeps all files of the application: an update puts them into a new place, and records know the old one. */
const CONTAINER = /^.*\/Application\/[^/]+/;
let container: string | undefined;

const present = (address: Address) => (container ? address.replace(CONTAINER, container) : address);

/** The last part of a name from outside; never one that leads to another folder. */
export function fileName(name: string) {
  const last = name.slice(Math.max(name.lastIndexOf('/'), name.lastIndexOf('\\')) + 1);
  if (['', '.', '..'].includes(last)) throw new Error(`"${name}" names no file.`);
  return last;
}

export const joinAddress = (folder: Address, ...names: string[]) =>
  [folder.replace(/\/+$/, ''), ...names.map(name => encodeURIComponent(fileName(name)))].join('/');

/** How the plugin names a file: a phone by its address, a browser by its directory and path. */
function locate(address: Address) {
  if (!isApp()) throw absent('The file system');
  if (Capacitor.isNativePlatform()) return { path: present(address) };
  const [directory, ...path] = decodeURIComponent(new URL(address).pathname).split('/').slice(1);
  return { path: path.join('/'), directory: directory as Directory };
}

/** The plugins that transfer and open files read an Android address as it stands, without decoding it. */
export function toPluginPath(address: Address) {
  return Capacitor.getPlatform() === 'android' ? decodeURIComponent(address.replace('file://', '')) : present(address);
}

export async function dir(name: keyof typeof DIRECTORIES): Promise<Address> {
  if (!isApp()) throw absent('The file system');
  if (!Capacitor.isNativePlatform()) return `file:///${DIRECTORIES[name]}`;
  const { uri } = await Filesystem.getUri({ path: '', directory: DIRECTORIES[name] });
  return uri.replace(/\/+$/, '');
}

/** An address that an image element may load; any other than a local file's stays as it is. */
export function toImageSource(path: string) {
  if (!path.startsWith('file://')) return path;
  return Capacitor.isNativePlatform() ? Capacitor.convertFileSrc(present(path)) : (imageSources.get(path) ?? path);
}

export async function readBlob(address: Address): Promise<Blob> {
  const file = locate(address);
  if (!Capacitor.isNativePlatform()) return (await Filesystem.readFile(file)).data as Blob;
  await Filesystem.stat(file); // tells what is wrong with the file; the web view would not
  return (await fetch(toImageSource(address))).blob();
}

export async function readBytes(file: Address | Blob) {
  const blob = typeof file === 'string' ? await readBlob(file) : file;
  return new Uint8Array(await blob.arrayBuffer());
}

export async function head(address: Address, count: number) {
  return readBytes((await readBlob(address)).slice(0, count));
}

function route(address: Address, target: Address) {
  const [from, to] = [locate(address), locate(target)];
  return { from: from.path, directory: from.directory, to: to.path, toDirectory: to.directory };
}

async function makeParent(address: Address) {
  const folder = locate(address.slice(0, address.lastIndexOf('/')));
  await Filesystem.mkdir({ ...folder, recursive: true }).catch(() => undefined); // as a rule it exists
}

export async function makeFolder(address: Address) {
  if (!(await exists(address))) await Filesystem.mkdir({ ...locate(address), recursive: true });
}

async function noteImageSource(address: Address) {
  if (Capacitor.isNativePlatform()) return;
  URL.revokeObjectURL(imageSources.get(address) ?? '');
  imageSources.set(address, URL.createObjectURL(await readBlob(address)));
}

export async function writeAt(address: Address, content: Blob): Promise<Address> {
  await makeParent(address);
  const data = Capacitor.isNativePlatform() ? (await readAsDataUrl(content)).replace(/^.*,/, '') : content;
  await Filesystem.writeFile({ ...locate(address), data });
  await noteImageSource(address);
  return address;
}

/** Writes into a folder of the application's own data. */
export async function write(folder: string, name: string, bytes: BlobPart) {
  return writeAt(joinAddress(await dir('data'), folder, name), new Blob([bytes]));
}

/** Copies a file into a folder of the application's own data. */
export async function copy(address: Address, folder: string, name: string): Promise<Address> {
  const target = joinAddress(await dir('data'), folder, name);
  await makeParent(target);
  await Filesystem.copy(route(address, target));
  await noteImageSource(target);
  return target;
}

export async function exists(address: Address) {
  try {
    await Filesystem.stat(locate(address));
    return true;
  } catch {
    return false;
  }
}

/** Puts a file in the place of another one. */
export async function move(address: Address, target: Address) {
  await remove(target);
  await Filesystem.rename(route(address, target));
  await noteImageSource(target);
}

/** Nobody is told when there was nothing to remove. */
export async function remove(address: Address) {
  try {
    await Filesystem.deleteFile(locate(address));
    URL.revokeObjectURL(imageSources.get(address) ?? '');
    imageSources.delete(address);
  } catch {}
}

/** Removes a folder of the application's own data with everything in it, in silence. */
export async function removeFolder(name: string) {
  try {
    await Filesystem.rmdir({ ...locate(joinAddress(await dir('data'), name)), recursive: true });
  } catch {}
}

/** Finds the files that an earlier run left, so that image elements can show them. */
export async function findStoredFiles() {
  if (!isApp()) return;
  if (Capacitor.isNativePlatform()) {
    container = CONTAINER.exec(await dir('data').catch(() => ''))?.[0];
    return;
  }
  const visit = async (folder: Address): Promise<void> => {
    const { files } = await Filesystem.readdir(locate(folder));
    const visits = files.map(({ name, type }) => {
      const address = joinAddress(folder, name);
      return type === 'directory' ? visit(address) : noteImageSource(address);
    });
    await Promise.all(visits);
  };
  await visit(await dir('data')).catch(() => undefined);
}
