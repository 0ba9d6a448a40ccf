import type { Json } from '../lib/plain';
import { toPlain } from '../lib/plain';
import type { SetOptions } from '../lib/record';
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

const attributesToClone = ['CurrentViewModel', 'CurrentModelState', 'ParentCallReport', 'ParentModelState'];

/** Unsaved work as it stands, so that it can be offered again after a crash. */
class RecoveryRecord extends StoredState<RecoveryState> {
  protected readonly place = { store: 'AppState', key: 'current' };

  override get<K extends keyof RecoveryState>(name: K) {
    const value = super.get(name);
    return (attributesToClone.includes(name) ? toPlain(value) : value) as RecoveryState[K];
  }

  /** Records are held as data: a later change of the live record differs from it, and so is written. */
  override set<K extends keyof RecoveryState>(name: K, value: Taken[K], options?: SetOptions): this;
  override set(values: Partial<Taken>, options?: SetOptions): this;
  override set(first: keyof RecoveryState | Partial<Taken>, ...rest: unknown[]) {
    const isOne = typeof first === 'string';
    const values: Json = isOne ? { [first]: rest[0] } : { ...first };
    for (const name of attributesToClone) if (name in values) values[name] = toPlain(values[name]);
    return super.set(values as Partial<RecoveryState>, (isOne ? rest[1] : rest[0]) as SetOptions);
  }

  /** All of it is data already, and a call report too large to be copied without need. */
  override toJSON() {
    return this.attributes as Json;
  }

  protected override writeFailed(error: unknown) {
    const data = `storage=sql, response=${error}`;
    reportErrorEx(null, 'AppStateModel', data, 'An error occurred while saving the AppStateModel.');
  }
}

export const AppStateModel = new RecoveryRecord();
export type AppStateModel = typeof AppStateModel;
