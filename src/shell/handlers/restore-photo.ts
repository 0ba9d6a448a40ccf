import type { RestoredCapture } from '../../device/lifecycle';
import { EmployeeModel } from '../../models/employee';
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

function restore({ btnid, options }: PendingPhotoCapture, { pluginStatus, result }: RestoredCapture) {
  const isTaken = pluginStatus === 'OK' && result !== undefined;
  const handOver = () => void validateFileType(result as string, btnid, { ...options, fromRestore: true });
  const { isFromEmployeeSkillEvidence, employeeModel, location: place } = options;
  pages.once('changed', () => {
    if (!isTaken) return;
    const needsProfile = isFromEmployeeSkillEvidence && parseRoute(location.hash) !== 'employeeprofile';
    if (needsProfile) void rebuildProfile(employeeModel as object, handOver);
    else handOver();
  });
  if (isFromEmployeeSkillEvidence) location.hash = String(place);
  else HistoryLog.loadPreviousRoute();
}

/** Brings back the page that had opened the camera when the system stopped the application, with the photo. */
function restorephoto(shell: AppRouter) {
  const { pendingPhotoCapture, pendingPluginResult } = shell;
  shell.navigate('#home', { replace: true });
  shell.pendingPhotoCapture = undefined;
  shell.pendingPluginResult = undefined;
  if (pendingPhotoCapture && pendingPluginResult) restore(pendingPhotoCapture, pendingPluginResult);
  else shell.goHome();
}

export const restorePhotoHandlers = { restorephoto };
