import { SJAModel } from '../../models/assignment';
import { timeTexts } from '../../nls/localized-strings';
import { ActionLevel, reportAppActionLog, reportButton, reportDialog } from '../../services/app-action-log';
import { ask } from '../../services/ask';
import type { DialogOptions } from '../../services/dialog';
import { EventDispatcher } from '../../services/event-dispatcher';
import { EditorDialog } from '../common/editor-dialog';
import { fetchToChange } from '../common/fetch-to-change';
import { sendChange } from '../common/send-change';
import { fetchStatusReasons, StatusReasonView } from '../common/status-reason';
import template from './skip-request-dialog.tpl';

interface SkipRequestOptions extends DialogOptions {
  model?: SJAModel;
  /** A link from outside names the assignment by its key, and waits for the answer. */
  sjaid?: string;
  callback?(answer: 'ok' | 'unauth' | 'error'): void;
  /** The employee asks for a skip, unless a manager approves one. */
  mode?: 'Request' | 'Approve';
  /** False: the opener sends the choice itself. */
  updateAssignmentOnOK?: boolean;
}

/** Asks why an assignment is skipped; raises "btnClicked" with true once that is chosen, or with nothing in it. */
export class SkipRequestDialog extends EditorDialog {
  readonly id = 'pupSkipRequest';
  override deferShow = true;
  override maxWidth = 400;
  readonly mode: 'Request' | 'Approve';
  model?: SJAModel;
  choice?: StatusReasonView;
  readonly #savesChoice: boolean;
  #isSaving = false;

  constructor({ model, sjaid, callback, mode, updateAssignmentOnOK = true, parentPopup }: SkipRequestOptions) {
    super({ parentPopup });
    this.mode = mode === 'Approve' ? mode : 'Request';
    this.#savesChoice = updateAssignmentOnOK;
    reportDialog(this.#name);
    if (model) void this.#load(model);
    else void this.#follow(Number(sjaid)).then(callback);
  }

  get #name() {
    return `Skip${this.mode}`;
  }

  async #follow(PK: number) {
    reportAppActionLog(ActionLevel.function, ['Function', this.#name, 'statusReasonListLoaded'], `SJANo=${PK}.`);
    const model = new SJAModel({ PK });
    const answer = await ask(() => model.fetch(), {
      objectName: 'SkipRequest (Assignment)',
      data: `assignment ID: ${PK}`,
      whatHappened: 'An error occurred while fetching Assignment.',
    });
    if (!answer) return 'error';
    if (!model.get('AllowSkipRequest')) return 'unauth';
    return (await this.#load(model)) ? 'ok' : 'error';
  }

  /** Without reasons there is nothing to choose, and the popup never opens. */
  async #load(model: SJAModel) {
    const { TeamNo: teamno, StatusReasonNo, StatusReason } = model.attributes;
    const request = () => fetchStatusReasons({ teamno, mode: this.mode });
    const reasons = await ask(request, { objectName: 'Status Reason List' });
    if (!reasons) {
      this.cancelShow();
      return false;
    }
    const label = timeTexts().dlg_SkipRequest_lblReasonContent;
    const requested = this.mode === 'Approve' ? { StatusReasonNo, StatusReason } : {};
    this.model = model;
    this.choice = this.own(new StatusReasonView({ label, reasons, ...requested }));
    this.listenTo(this.choice, 'change', this.render);
    this.deferShow = false;
    return true;
  }

  render() {
    this.isChanged = Boolean(this.choice?.reason || this.choice?.explanation);
    this.draw(template(this));
  }

  getSkipStatus() {
    return this.choice?.answer;
  }

  #report(action: string) {
    reportButton(this.#name, `${action} ${this.#name}`, `SJANo=${this.model?.id}.`);
  }

  /** Told at once: whoever needs the saved assignment listens to "timeUpdated". */
  confirm() {
    const { model, choice } = this;
    if (this.#isSaving || !model || !choice?.isComplete) return;
    this.#report('Save');
    this.dialogResult = true;
    if (this.#savesChoice) void this.#save(model, choice.answer);
    else this.close();
    this.trigger('btnClicked', true);
  }

  async #save(model: SJAModel, choice: StatusReasonView['answer']) {
    this.#isSaving = true;
    const time = await this.#send(model, choice).finally(() => {
      this.#isSaving = false;
    });
    if (!time) return;
    EventDispatcher.trigger('timeUpdated', { time });
    this.close();
  }

  async #send(model: SJAModel, { StatusReasonNo, StatusReason }: StatusReasonView['answer']) {
    const failure = {
      objectName: 'Assignment (saveSkipRequest)',
      data: `SJA: ${model.id}`,
      whatHappened: 'An error occurred while saving SkipRequest.',
      parentPopup: this,
    };
    const record = await fetchToChange(model, failure, this.mode === 'Approve' ? 'Skip Approved' : 'Skip Requested');
    if (!record) return undefined;
    let time = record;
    const isSaved = await sendChange({
      ...failure,
      isDoneWhenStored: true,
      isRefusalSilent: true,
      record,
      send: IgnoreWarnings => {
        time = record.clone();
        if (this.mode === 'Approve') time.skipApprove(StatusReasonNo, StatusReason);
        else time.skipRequest(StatusReasonNo, StatusReason);
        return time.save({ IgnoreWarnings });
      },
      isAskedOnce: true,
    });
    return isSaved ? time : undefined;
  }

  override async cancel() {
    if (this.#isSaving) return; // too late
    this.#report('Cancel');
    await super.cancel();
    if (this.isOver) this.trigger('btnClicked', {});
  }
}
