import { isSame, type Json } from '../lib/plain';
import { DataRecord } from '../lib/record';
import { type Key, recordStore } from '../lib/record-store';

/** One record that lives for the whole run, and writes itself to its local store on every change. */
export abstract class StoredState<A extends object> extends DataRecord<A> {
  protected abstract readonly place: { store: string; key: Key };
  /** What the record held before an earlier run's state was read, as long as that has not succeeded. */
  #unread?: Partial<A>;
  #isWriting = false;
  #isWriteWanted = false;

  constructor() {
    super();
    this.on('change', () => this.write());
  }

  /** Takes over what an earlier run stored, but for changes since; one that cannot be read leaves the defaults. */
  async load() {
    this.#unread ??= { ...this.attributes };
    const before: Json = this.#unread;
    const stored = await this.read();
    const read = stored && this.parse(await this.revive(stored));
    const since = Object.entries(this.attributes).filter(([name, value]) => !isSame(before[name], value));
    if (read) this.set({ ...read, ...Object.fromEntries(since) }, { silent: true, received: true });
    this.#unread = undefined;
  }

  /** Tries again what could not be read at the start, else a device that was full then would lose what waits on it. */
  async readLate() {
    if (this.#unread) await this.load();
  }

  protected async read(): Promise<Json | null> {
    return recordStore.get(this.place.store, this.place.key);
  }

  /** Turns stored data back into records whose classes are not needed before. */
  protected async revive(stored: Json) {
    return stored;
  }

  /** At most one write runs; any number of changes meanwhile lead to exactly one more. */
  async write(): Promise<void> {
    this.#isWriteWanted = true;
    if (this.#isWriting) return;
    this.#isWriting = true;
    while (this.#isWriteWanted) {
      this.#isWriteWanted = false;
      try {
        await this.put();
      } catch (error) {
        this.writeFailed(error);
      }
    }
    this.#isWriting = false;
  }

  protected async put() {
    await this.readLate();
    await recordStore.put(this.place.store, this.toJSON(), this.place.key);
  }

  /** The values stay in memory, and the next change writes them again. */
  protected writeFailed(_error: unknown) {}
}
