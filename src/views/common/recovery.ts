import { isApp } from '../../device/platform';
import { AppStateModel } from '../../models/appstate';
import { application } from '../../services/application';

/** A call report that had no edits above this page has none after it. */
export function resetModelDirty() {
  if (!isApp() || AppStateModel.get('OriginalModelDirty') !== false) return;
  const CurrentViewModel = application.VUVeruda.currentCallReport;
  AppStateModel.set({ CurrentModelDirty: false, CurrentViewModel });
}
