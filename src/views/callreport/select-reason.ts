import type { FailedResponse } from '../../lib/http';
import type { Key } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import type { IncrementalSurveyModel } from '../../models/incremental-survey';
import { VarnBaseDialog } from '../../services/dialog';
import { hideLoadingPrompt, showLoadingPrompt } from '../../services/loading-prompt';
import { displayServerError } from '../../services/server-errors';
import { callService } from '../../services/web-service';
import template from './select-reason.tpl';

export interface StatusReason {
  PK: number;
  Description: string;
  RequiresExplanation: boolean;
}

const EXPLANATION_MIN_LENGTH = 4;

/** Asks once why extra tasks are left out, and notes the reason on each of them. */
export class SelectReasonView extends VarnBaseDialog {
  readonly id = 'pupSelectReason';
  override dismissible = false;
  override isAwaited = true;
  override maxWidth = 400;
  reason?: StatusReason;
  explanation = '';

  constructor(
    private readonly collection: readonly IncrementalSurveyModel[],
    readonly reasons: readonly StatusReason[],
  ) {
    super();
  }

  render() {
    this.draw(template(this));
  }

  get isComplete() {
    if (!this.reason) return false;
    return !this.reason.RequiresExplanation || this.explanation.length >= EXPLANATION_MIN_LENGTH;
  }

  chooseReason({ target }: Event) {
    const key = Number((target as HTMLSelectElement).value);
    this.reason = this.reasons.find(({ PK }) => PK === key);
    this.render();
  }

  explain({ target }: Event) {
    this.explanation = (target as HTMLTextAreaElement).value;
    this.render();
  }

  saveSkipIncremnetalTask() {
    const { reason, explanation: StatusReason } = this;
    if (!reason || !this.isComplete) return;
    for (const task of this.collection) task.set({ StatusReasonNo: String(reason.PK), StatusReason });
    this.dialogResult = true;
    this.close();
  }

  cancel() {
    this.close();
  }
}

/** Offline the reasons of every team are at hand. */
async function loadReasons(teamno: Key | null) {
  if (!AppModel.get('OnlineState')) return (AppModel.get('IncrementalTaskStatusReasonList') ?? []) as StatusReason[];
  showLoadingPrompt();
  try {
    const answer = await callService('GET', 'statusreasons/', { query: { teamno, incrementaltask: 1 } });
    return (answer as { Collection?: StatusReason[] }).Collection ?? [];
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
