import { systemAlert } from '../device/lifecycle';
import { hasInternetConnection } from '../device/network';
import { isApp } from '../device/platform';
import { connection } from '../lib/connection';
import { type Key, recordStore } from '../lib/record-store';
import { AppModel } from '../models/app';
import type { CallReportModel } from '../models/callreport';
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
    await recordStore.clear(['CallReport', 'Document', 'Signature', 'IncrementalSurvey']);
    return true;
  } catch {
    systemAlert(LocalizedStrings.MobileClient_Views.SyncEngine_ClearError);
    return false;
  }
}

async function tell({ callback, ...failure }: OfflineOffer) {
  if (await displayServerError(failure)) callback?.();
  return false;
}

async function goOffline(report: CallReportModel, failure: OfflineOffer) {
  showLoadingPrompt();
  try {
    if (!(await ClearLocalStorageData())) return false;
    // Whoever was saving something then saves it on the device; other edits wait for their own save.
    await recordStore.put('CallReport', { ...report.withoutEdits(), IsDirty: true }, report.id as Key);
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
