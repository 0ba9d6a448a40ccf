import { IsAndroid, IsIOS, isApp } from '../../device/platform';
import { AppModel } from '../../models/app';
import { ActionLevel, reportAppActionLog } from '../../services/app-action-log';
import { fetchCode } from './common';

/** Offers the application to a phone's browser, once after each login; false when the user has gone to get it. */
export async function checkDownLoadApp() {
  const isDue = !isApp() && AppModel.get('IsEncourageMessageLoaded') === false && (IsAndroid() || IsIOS());
  if (!isDue) return true;
  reportAppActionLog(ActionLevel.dialog, ['Dialog', 'main', 'DownloadAppDialog']);
  const { DownloadAppDialog } = await fetchCode(import('../../views/shell/download-app'));
  const dialog = new DownloadAppDialog();
  dialog.show();
  return (await dialog.finished) === true;
}
