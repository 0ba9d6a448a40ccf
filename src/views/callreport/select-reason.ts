import { connection } from '../../lib/connection';
import type { FailedResponse } from '../../lib/http';
import type { Key } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import type { IncrementalSurveyModel } from '../../models/incremental-survey';
import { LocalizedStrings } from '../../nls/localized-strings';
import { VarnBaseDialog } from '../../services/dialog';
import { hideLoadingPrompt, showLoadingPrompt } from '../../services/loading-prompt';
import { displayServerError } from '../../services/server-errors';
import { fetchStatusReasons, type StatusReason, StatusReasonView } from '../common/status-reason';
import template from './select-reason.tpl';

/** Asks once why extra tasks are left out, and notes the reason on each of them. */
export class SelectReasonView extends VarnBaseDialog {
  readonly id = 'pupSelectReason';
  override maxWidth = 400;
  readonly choice: StatusReasonView;

  constructor(
    private readonly collection: readonly IncrementalSurveyModel[],
    reasons: readonly StatusReason[],
  ) {
    super();
    const label = LocalizedStrings.MobileClient_Views.IncrementalTask_SkipReason;
    this.choice = this.own(new StatusReasonView({ label, reasons }));
    this.listenTo(this.choice, 'change', this.render);
  }

  render() {
    this.draw(template(this));
  }

  saveSkipIncremnetalTask() {
    if (!this.choice.isComplete) return;
    for (const task of this.collection) task.set(this.choice.answer);
    this.dialogResult = true;
    this.close();
  }

  cancel() {
    this.close();
  }
}

/** The team's own; without an answer those of every team, which are kept on the device. */
async function loadReasons(teamno: Key | null) {
  const stored = (AppModel.get('IncrementalTaskStatusReasonList') ?? []) as StatusReason[];
  if (!connection.isOnline()) return stored;
  showLoadingPrompt();
  try {
    return await fetchStatusReasons({ teamno, incrementaltask: 1 });
  } catch (error) {
    if (!stored.length) throw error;
    return stored;
  } finally {
    hideLoadingPrompt();
  }
}

/** True once every task has its reason; false when the user cancels or the reasons cannot be had. */
export async function selectReason(tasks: readonly IncrementalSurveyModel[], teamNo: Key | null) {
  let reasons: StatusReason[];
  try {
    reasons = await loadReasons(teamNo);
  } catch (error) {
    await displayServerError({ errorResponse: error as FailedResponse, objectName: 'Status Reason List' });
    return false;
  }
  const dialog = new SelectReasonView(tasks, reasons);
  dialog.show();
  return (await dialog.finished) === true;
}
