import type { RestoredCapture } from '../../device/lifecycle';
import { AppStateModel } from '../../models/appstate';
import { EmployeeModel } from '../../models/employee';
import { UserModel } from '../../models/user';
import { type PendingPhotoCapture, validateFileType } from '../../services/photos';
import { pages } from '../../services/screen';
import type { AppRouter } from '../app-router';
import { HistoryLog } from '../history-log';
import { parseRoute } from '../routes';

/** The popup that took the photo stands on the profile popup, which has to be there to rebuild it. */
async function rebuildProfile(data: object, handOver: () => void) {
  const { EmployeeProfileDialog } = await import('../../views/employee/employeeprofile-dialog');
  const model = new EmployeeModel(data);
  const dialog = new EmployeeProfileDialog({ model, employeeNo: model.id });
  dialog.once('activate', () => {
    dialog.hide(false);
    handOver();
  });
  dialog.show();
}

/** Waits for a page through the login, and whatever follows it; another user's page is not the one. */
function whenShown(shell: AppRouter, fragment: string, run: () => void) {
  const user = UserModel.get('RDUserNo');
  const hear = () => {
    if (location.hash !== fragment || shell.currentPageView?.isLogin) return;
    pages.off('changed', hear);
    if (user === UserModel.get('RDUserNo')) run();
  };
  pages.on('changed', hear);
}

function restore(shell: AppRouter, { btnid, options }: PendingPhotoCapture, { pluginStatus, result }: RestoredCapture) {
  const { isFromEmployeeSkillEvidence, employeeModel, location: place } = options;
  const fragment = isFromEmployeeSkillEvidence ? place : AppStateModel.get('CurrentView');
  if (!fragment) return shell.goHome(); // a page that is not kept over a restart had asked for the photo
  const handOver = () => void validateFileType(result as string, btnid, { ...options, fromRestore: true });
  if (pluginStatus === 'OK' && result !== undefined) {
    const needsProfile = isFromEmployeeSkillEvidence && parseRoute(String(fragment)) !== 'employeeprofile';
    const goOn = () => (needsProfile ? void rebuildProfile(employeeModel as object, handOver) : handOver());
    whenShown(shell, String(fragment), goOn);
  }
  if (isFromEmployeeSkillEvidence) location.hash = String(fragment);
  else HistoryLog.loadPreviousRoute();
}

/** Brings back the page that had opened the camera when the system stopped the application, with the photo. */
function restorephoto(shell: AppRouter) {
  const { pendingPhotoCapture, pendingPluginResult } = shell;
  shell.navigate('#home', { replace: true });
  shell.pendingPhotoCapture = undefined;
  shell.pendingPluginResult = undefined;
  if (pendingPhotoCapture && pendingPluginResult) restore(shell, pendingPhotoCapture, pendingPluginResult);
  else shell.goHome();
}

export const restorePhotoHandlers = { restorephoto };
