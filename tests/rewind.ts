import type { BrowserContext } from '@playwright/test';

/** What a page of the client has here, and a blank one too. */
interface Rewinding {
  /** How often the device has written. */
  writes: number;
  /** Brings the device back to where it was after so many writes; gives what it keeps for a restart. */
  rewind(count: number): Promise<string>;
}

declare global {
  interface Window extends Rewinding {}
}

interface Write {
  database: string;
  store: string;
  how: 'put' | 'delete' | 'clear';
  value?: unknown;
  key?: IDBValidKey;
}

/** Runs before the client: notes all that it writes, in a database that outlives the page. */
function noteWrites() {
  const NOTES = 'notes';
  const { put, delete: remove, clear } = IDBObjectStore.prototype;
  const done = <T>(request: IDBRequest<T>) =>
    new Promise<T>((resolve, reject) => {
      request.onsuccess = () => resolve(request.result);
      request.onerror = () => reject(request.error);
    });
  const open = (name: string) => {
    const opening = indexedDB.open(name);
    opening.onupgradeneeded = () => opening.result.createObjectStore(NOTES, { autoIncrement: true });
    return done(opening);
  };
  const notes = open(NOTES);

  const pending = new Map<IDBTransaction, (() => Write)[]>();
  window.writes = 0;
  const note = ({ transaction, name: store }: IDBObjectStore, what: () => Omit<Write, 'database' | 'store'>) => {
    const database = transaction.db.name;
    if (!pending.has(transaction)) {
      pending.set(transaction, []);
      transaction.addEventListener('complete', async () => {
        const writes = pending.get(transaction)?.map(write => write());
        window.writes += 1;
        put.call((await notes).transaction(NOTES, 'readwrite').objectStore(NOTES), writes);
      });
    }
    pending.get(transaction)?.push(() => ({ database, store, ...what() }));
  };
  Object.assign(IDBObjectStore.prototype, {
    put(this: IDBObjectStore, value: unknown, key?: IDBValidKey) {
      const written = structuredClone(value);
      const request = put.call(this, value, key);
      note(this, () => ({ how: 'put', value: written, key: this.keyPath ? undefined : request.result }));
      return request;
    },
    delete(this: IDBObjectStore, key: IDBValidKey) {
      note(this, () => ({ how: 'delete', key }));
      return remove.call(this, key);
    },
    clear(this: IDBObjectStore) {
      note(this, () => ({ how: 'clear' }));
      return clear.call(this);
    },
  });

  window.rewind = async count => {
    const all = await done<Write[][]>((await notes).transaction(NOTES).objectStore(NOTES).getAll());
    const databases = new Map<string, IDBDatabase>();
    const find = (database: string, store: string) =>
      (databases.get(database) as IDBDatabase).transaction(store, 'readwrite').objectStore(store);
    for (const { name = '' } of await indexedDB.databases()) {
      if (name === NOTES) continue;
      databases.set(name, await open(name));
      for (const store of databases.get(name)?.objectStoreNames ?? []) clear.call(find(name, store));
    }
    for (const { database, store, how, key, value } of all.slice(0, count).flat()) {
      const place = find(database, store);
      if (how === 'put') put.call(place, value, key);
      else if (how === 'delete') remove.call(place, key as IDBValidKey);
      else clear.call(place);
    }
    const kept = JSON.stringify(await done(find('records', 'AppState').getAll()));
    for (const database of databases.values()) database.close();
    return kept;
  };
}

const BLANK = '/blank';

export async function followWrites(context: BrowserContext) {
  await context.addInitScript(noteWrites);
  await context.route(`**${BLANK}`, route => route.fulfill({ contentType: 'text/html', body: '' }));
}

/** A new page on the device as it was after so many writes, with what was kept for a restart by then. */
export async function rewind(context: BrowserContext, count: number) {
  const page = await context.newPage();
  await page.goto(BLANK);
  return { page, kept: await page.evaluate(until => window.rewind(until), count) };
}
