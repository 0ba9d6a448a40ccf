import { html } from 'lit-html';
import { path } from '../../lib/address';
import { SJAModel } from '../../models/assignment';
import { TimeCollection } from '../../models/time-collection';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { ask } from '../../services/ask';
import { VarnBaseDialog } from '../../services/dialog';
import { MessageBox } from '../../services/message-box';
import { callService } from '../../services/web-service';
import { summaryCard } from '../common/tcc';
import './scheduling.css';

interface AssistedSchedulingOptions {
  /** Was just moved to another day. */
  model: SJAModel;
  /** Other work at the same store. */
  assignmentCollection: TimeCollection;
}

/** Work that could be done on the same way. It is moved all together, and hours that are saved already would be replaced. */
export async function fetchSameStore(model: SJAModel) {
  const found = (await callService('GET', path`scheduling/samestore/${model.id}`)) as object[];
  return new TimeCollection(found.filter(each => !new SJAModel(each).isWorkedInPart()));
}

/** Offers to move other work at the store too; its result is true unless the request for that has failed. */
export class AssistedSchedulingView extends VarnBaseDialog {
  readonly id = 'pupAssistedScheduling';
  override minWidth = 280;
  override maxWidth = 600;
  #isSending = false;

  constructor(private readonly options: AssistedSchedulingOptions) {
    super();
    this.el.classList.add('wide');
  }

  render() {
    const texts = LocalizedStrings.MobileClient_Views;
    this.draw(html`
      <h1 tabindex="-1">${texts.AssistedSchedulingView_Header}</h1>
      <ul class="card rows time-list limited">
        ${[...this.options.assignmentCollection].map(record => html`<li class="liTimeListItem">${summaryCard(record)}</li>`)}
      </ul>
      <div class="buttons">
        <button class="main" @click=${this.btnOK_click}>${texts.AssistedSchedulingView_ScheduleAssignments}</button>
        <button @click=${this.btnCancel_click}>${LocalizedStrings.MobileClient_Literals.Cancel}</button>
      </div>`);
  }

  async btnOK_click() {
    if (this.#isSending) return;
    this.#isSending = true;
    reportButton('AssistedScheduling', 'Schedule These Too');
    const { model, assignmentCollection } = this.options;
    const body = { timeno: model.id, oMobileAssignments: assignmentCollection.toJSON() };
    const reply = await ask(async () => (await callService('POST', 'scheduling/samestore/', { body })) ?? {}, {
      objectName: 'Assisted Scheduling Save',
      data: '',
      whatHappened: 'An error occurred while saving Assisted Scheduling.',
      parentPopup: this,
      showParentAfterOK: false,
    });
    if (reply && (reply as { SaveSucceeded?: boolean }).SaveSucceeded === false) await this.#tellRefused();
    this.schedulingCompleted(Boolean(reply));
  }

  #tellRefused() {
    const text = LocalizedStrings.MobileClient_Views.AssistedSchedulingView_ValidationError;
    return MessageBox.tell(LocalizedStrings.MobileClient_Literals.Errors, text, { parentPopup: this });
  }

  btnCancel_click() {
    if (this.#isSending) return;
    reportButton('AssistedScheduling', 'Cancel');
    this.schedulingCompleted(true);
  }

  schedulingCompleted(isCompleted: boolean) {
    this.dialogResult = isCompleted;
    this.close();
  }
}
