import { systemAlert } from '../device/lifecycle';
import { hasInternetConnection } from '../device/network';
import { isApp } from '../device/platform';
import { connection } from '../lib/connection';
import { recordStore } from '../lib/record-store';
import { AppModel } from '../models/app';
import { CallReportModel } from '../models/callreport';
import { LocalizedStrings } from '../nls/localized-strings';
import { hideLoadingPrompt, showLoadingPrompt } from '../services/loading-prompt';
import { MessageBox } from '../services/message-box';
import { displayServerError, type ErrorResponse, type ServerErrorOptions } from '../services/server-errors';

interface OfflineOffer extends ServerErrorOptions {
  /** The call report being worked on. */
  model?: CallReportModel;
  /** Runs once the user has closed the message about the failure. */
  callback?(): void;
}

/** Deletes what earlier offline work has left on the device; false when that failed, which the user is told. */
export async function ClearLocalStorageData() {
  try {
    await recordStore.clear(['CallReport', 'Document', 'Signature']);
    return true;
  } catch {
    systemAlert('Error clearing out LocalStorage');
    return false;
  }
}

async function tell({ callback, ...failure }: OfflineOffer) {
  if (await displayServerError(failure)) callback?.();
  return false;
}

/**
 * Writes the call report as it stands. The calendar cannot place work without a day, so untouched work is stored
 * with its schedule; on the open page it stays without times.
 */
async function keepOnDevice(report: CallReportModel) {
  report.get('Signature')?.set('online', false, { silent: true });
  const copy = new CallReportModel({ ...report.attributes, online: false });
  copy.stopListening();
  const assignment = copy.getSJAByID(copy.get('OriginalSJA')?.id ?? '');
  const { BeginDate, BeginTime, EndTime } = assignment?.attributes ?? {};
  const isUntouched = assignment && !BeginDate && !BeginTime && !EndTime;
  if (isUntouched) assignment.restoreTime();
  const saving = copy.save({ IsDirty: true });
  if (isUntouched) assignment.clearTime();
  await saving;
}

async function goOffline(report: CallReportModel, failure: OfflineOffer) {
  showLoadingPrompt();
  try {
    if (!(await ClearLocalStorageData())) return false;
    await keepOnDevice(report);
    AppModel.set('OnlineState', false);
    return true;
  } catch (error) {
    hideLoadingPrompt();
    return tell({
      ...failure,
      errorResponse: error as ErrorResponse,
      objectName: 'Check server error for Offline Option(CheckServerErrorForOfflineOption)',
      whatHappened: 'An error occurred while loading CheckServerErrorForOfflineOption.',
    });
  } finally {
    hideLoadingPrompt();
  }
}

/**
 * Shows a failed request. When the phone has lost its connection, it first offers to go on offline with the open call
 * report: true once that has happened.
 */
export async function CheckServerErrorForOfflineOption({ model, ...failure }: OfflineOffer): Promise<boolean> {
  const isLost = isApp() && !hasInternetConnection() && connection.isOnline();
  if (!isLost || !model?.get('JobInfo')) return tell(failure);
  const isAccepted = await MessageBox.confirm(
    LocalizedStrings.MobileClient_Literals.Errors,
    LocalizedStrings.MobileClient_Main.NoInternetConnection_ChangeModeText,
    { parentPopup: failure.parentPopup, ShowParentAfterOk: failure.showParentAfterOK !== false },
  );
  return isAccepted ? goOffline(model, failure) : tell(failure);
}
