import type { Json } from '../lib/plain';
import { DataRecord } from '../lib/record';
import { type Key, recordStore } from '../lib/record-store';

/** One record that lives for the whole run, and writes itself to its local store on every change. */
export abstract class StoredState<A extends object> extends DataRecord<A> {
  protected abstract readonly place: { store: string; key: Key };
  #isWriting = false;
  #isWriteWanted = false;

  constructor() {
    super();
    this.on('change', () => this.write());
  }

  /** Takes over what an earlier run stored; a record that cannot be read leaves the defaults. */
  async load() {
    const stored = await recordStore.get(this.place.store, this.place.key);
    if (stored) this.set(this.parse(await this.revive(stored)), { silent: true, received: true });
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
    await recordStore.put(this.place.store, this.toJSON(), this.place.key);
  }

  /** The values stay in memory, and the next change writes them again. */
  protected writeFailed(_error: unknown) {}
}
