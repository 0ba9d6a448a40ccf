import { sameKey } from '../lib/address';
import { AppModel } from '../models/app';

/** Work belongs to whoever went offline, and is never sent as another user's. */
export function isOwnWork() {
  const owner = AppModel.get('OfflineRDUserNo');
  return owner == null || sameKey(owner, AppModel.get('RDUserNo'));
}

/** Ends the switch when another user has logged in on its way. */
export function requireOwnWork() {
  if (!isOwnWork()) throw new Error('This device holds offline work of another user.');
}
