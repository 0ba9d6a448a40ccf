import { sameKey } from '../lib/address';
import { connection } from '../lib/connection';
import { AppModel } from '../models/app';
import { LocalizedStrings } from '../nls/localized-strings';
import { MessageBox } from '../services/message-box';

/** Offline work belongs to whoever went offline: nobody else sees or changes it, or sends it. Online there is none. */
export function isOwnWork(user: unknown = AppModel.get('RDUserNo')) {
  const owner = AppModel.get('OfflineRDUserNo');
  return connection.isOnline() || owner == null || sameKey(owner, user);
}

export const tellOthersWork = () =>
  MessageBox.tell(
    LocalizedStrings.MobileClient_Literals.Errors,
    LocalizedStrings.MobileClient_Views.SyncEngine_OtherUsersWork,
  );
