import { isApp } from '../../device/platform';
import type { Json } from '../../lib/plain';
import { AppStateModel } from '../../models/appstate';
import { application } from '../../services/application';
import type { CardManagementPage } from './cardmanagement';

/** Has a changed receipt kept for a restart. It is no edit of the work itself, whose times may still be open. */
export function updateModel({ model, sja, cardTransactions }: CardManagementPage) {
  sja.set({ cardTransactions }, { received: true, silent: true });
  sja.triggerBaseChange();
  model.trigger('statechange');
}

/** A call report that had no edits above this page has none after it. */
export function resetModelDirty() {
  if (!isApp() || AppStateModel.get('OriginalModelDirty') !== false) return;
  const CurrentViewModel = application.VUVeruda.currentCallReport as unknown as Json;
  AppStateModel.set({ CurrentModelDirty: false, CurrentViewModel });
}
