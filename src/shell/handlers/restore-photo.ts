import type { RestoredCapture } from '../../device/lifecycle';
import { AppStateModel } from '../../models/appstate';
import { EmployeeModel } from '../../models/employee';
import { UserModel } from '../../models/user';
import { type PendingPhotoCapture, validateFileType } from '../../services/photos';
import { pages } from '../../services/screen';
import { HistoryLog } from '../history-log';
import type { RouteRun } from '../route-run';
import { parseRoute } from '../routes';
import { fetchCode } from './common';

/** The popup that took the photo stands on the profile popup, which has to be there to rebuild it. */
async function rebuildProfile(data: object, handOver: () => void) {
  const { EmployeeProfileDialog } = await fetchCode(import('../../views/employee/employeeprofile-dialog'));
  const model = new EmployeeModel(data);
  const dialog = new EmployeeProfileDialog({ model, employeeNo: model.id });
  dialog.once('activate', () => {
    dialog.hide(false);
    handOver();
  });
  dialog.show();
}

/** Waits for a page through the login, and whatever follows it; another user's page is not the one. */
function whenShown(run: RouteRun, fragment: string, goOn: () => void) {
  const user = UserModel.get('RDUserNo');
  const hear = () => {
    if (location.hash !== fragment || run.shell.currentPageView?.isLogin) return;
    pages.off('changed', hear);
    if (user === UserModel.get('RDUserNo')) goOn();
  };
  pages.on('changed', hear);
}

function restore(run: RouteRun, { btnid, options }: PendingPhotoCapture, { pluginStatus, result }: RestoredCapture) {
  const { isFromEmployeeSkillEvidence, employeeModel, location: place } = options;
  const fragment = isFromEmployeeSkillEvidence ? place : AppStateModel.get('CurrentView');
  if (!fragment) return run.shell.goHome(); // a page that is not kept over a restart had asked for the photo
  const handOver = () => void validateFileType(result as string, btnid, { ...options, fromRestore: true });
  if (pluginStatus === 'OK' && result !== undefined) {
    const needsProfile = isFromEmployeeSkillEvidence && parseRoute(String(fragment)) !== 'employeeprofile';
    const goOn = () => (needsProfile ? void rebuildProfile(employeeModel as object, handOver) : handOver());
    whenShown(run, String(fragment), goOn);
  }
  if (isFromEmployeeSkillEvidence) location.hash = String(fragment);
  else HistoryLog.loadPreviousRoute();
}

/** Brings back the page that had opened the camera when the system stopped the application, with the photo. */
function restorephoto(run: RouteRun) {
  const { pendingPhotoCapture, pendingPluginResult } = run.shell;
  run.shell.navigate('#home', { replace: true });
  run.shell.pendingPhotoCapture = undefined;
  run.shell.pendingPluginResult = undefined;
  if (pendingPhotoCapture && pendingPluginResult) restore(run, pendingPhotoCapture, pendingPluginResult);
  else run.shell.goHome();
}

export const restorePhotoHandlers = { restorephoto };
