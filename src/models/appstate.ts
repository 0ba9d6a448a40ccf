import { isApp } from '../device/platform';
import type { Json } from '../lib/plain';
import { toPlain } from '../lib/plain';
import type { SetOptions } from '../lib/record';
import { recordStore } from '../lib/record-store';
import { reportErrorEx } from '../services/error-log';
import { StoredState } from './stored-state';

interface RecoveryState {
  /** Fragment of the edit page that is open, with its "#". */
  CurrentView: string;
  /** Fragments that led there, joined by ",", the oldest first. */
  EditViewHistory: string;
  /** A page from before a crash may still be offered. */
  AllowPreviousView: boolean;
  CurrentViewModel: Json;
  CurrentModelState: Json;
  CurrentModelDirty: boolean;
  OriginalModelDirty: boolean;
  CurrentViewData: unknown;
  ParentCallReport: Json;
  ParentModelDirty: boolean;
  ParentModelState: Json;
}

/** Records are taken as they are. */
type Taken = { [K in keyof RecoveryState]: RecoveryState[K] extends Json ? object | undefined : RecoveryState[K] };

/** Large: copies are made once, and each is stored by itself. */
const PARTS = ['CurrentViewModel', 'CurrentModelState', 'ParentCallReport', 'ParentModelState'] as const;
type Part = (typeof PARTS)[number];

const isPart = (name: string): name is Part => PARTS.includes(name as Part);

/** Unsaved work as it stands, so that it can be offered again after a crash. */
class RecoveryRecord extends StoredState<RecoveryState> {
  protected readonly place = { store: 'AppState', key: 'current' };
  readonly #unwritten = new Set<Part>(PARTS);

  override get<K extends keyof RecoveryState>(name: K) {
    const value = super.get(name);
    return (isPart(name) ? toPlain(value) : value) as RecoveryState[K];
  }

  /** Records are held as data: a later change of the live record differs from it, and so is written. */
  override set<K extends keyof RecoveryState>(name: K, value: Taken[K], options?: SetOptions): this;
  override set(values: Partial<Taken>, options?: SetOptions): this;
  override set(first: keyof RecoveryState | Partial<Taken>, ...rest: unknown[]) {
    const isOne = typeof first === 'string';
    const values: Json = isOne ? { [first]: rest[0] } : { ...first };
    for (const name of PARTS) if (name in values) values[name] = toPlain(values[name]);
    return super.set(values as Partial<RecoveryState>, (isOne ? rest[1] : rest[0]) as SetOptions);
  }

  override async load() {
    await super.load();
    for (const name of PARTS) {
      const part = await recordStore.get(this.place.store, name);
      if (part) super.set(name, part, { silent: true, received: true });
    }
  }

  /** Only the installed application ever reads it. */
  override async write() {
    for (const name of this.lastChanged.filter(isPart)) this.#unwritten.add(name);
    if (isApp()) await super.write();
  }

  /** At once, so that no page meets the record of another; but a call report only when it has changed. */
  protected override async put() {
    const parts = [...this.#unwritten];
    this.#unwritten.clear();
    const others = Object.entries(this.attributes).filter(([name]) => !isPart(name));
    const changed = parts.map(name => [name, this.attributes[name] ?? null]);
    try {
      await recordStore.putAll(this.place.store, {
        [this.place.key]: Object.fromEntries(others),
        ...Object.fromEntries(changed),
      });
    } catch (error) {
      for (const name of parts) this.#unwritten.add(name);
      throw error;
    }
  }

  protected override writeFailed(error: unknown) {
    const data = `storage=sql, response=${error}`;
    reportErrorEx(null, 'AppStateModel', data, 'An error occurred while saving the AppStateModel.');
  }
}

export const AppStateModel = new RecoveryRecord();
export type AppStateModel = typeof AppStateModel;
