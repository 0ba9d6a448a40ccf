import { path, sameKey } from '../../lib/address';
import { oneAtATime } from '../../lib/one-at-a-time';
import type { Popup } from '../../lib/popups';
import { DataRecord } from '../../lib/record';
import { View } from '../../lib/view';
import { SJAModel } from '../../models/assignment';
import type { SaveReply } from '../../models/save-reply';
import { warningMessage } from '../../models/validation-message';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { EventDispatcher } from '../../services/event-dispatcher';
import { MessageBox } from '../../services/message-box';
import { callService } from '../../services/web-service';
import { pickEmployee } from '../common/filter-employee';
import { sendChange } from '../common/send-change';
import { CandidateGridView } from './candidate-grid';
import type { CandidateOptions } from './candidate-options';
import { EmployeePickerOptionsDialog } from './employee-picker-options';
import template from './reassign.tpl';
import { SkipRequestDialog } from './skip-request-dialog';

interface ReassignOptions {
  model: SJAModel;
  parentPopup: Popup;
}

/** Why the employee need not do the work, when that is approved with the change. */
interface SkipApproval {
  StatusReasonNo: string;
  StatusReason: string;
}

/** The new work is somebody else's already, and the user does not see it here. */
const givenBefore = (): SaveReply => ({
  SaveSucceeded: true,
  ValidationMessages: [
    warningMessage(undefined, LocalizedStrings.MobileClient_Views.ReassignDialog_SkipApprovedBefore),
  ],
});

/** Chooses who does an assignment, from its candidates or from all employees. */
export class ReassignView extends View {
  readonly model: SJAModel;
  readonly parentPopup: Popup;
  readonly grid: CandidateGridView;
  /** 0 leaves the assignment without an employee. */
  candidateEmployeeNo = 0;
  employeeName?: string;
  isOkEnabled = false;
  /** For whom an approved skip, which makes new work for the candidate, was sent without an answer. */
  #unansweredSkip?: number;

  constructor({ model, parentPopup }: ReassignOptions) {
    super();
    this.model = model;
    this.parentPopup = parentPopup;
    const selectEmployee = (employeeNo: number, name: string) => this.selectEmployee(employeeNo, name);
    this.grid = this.own(new CandidateGridView({ model, parentPopup, selectEmployee }));
    this.el.className = 'reassign';
  }

  render() {
    this.grid.render();
    const { EmployeeNo, EmployeeInfo } = this.model.attributes;
    this.selectEmployee(EmployeeNo, EmployeeInfo?.get('NameLFM'));
    void this.grid.populateEmployees();
  }

  /** Only another employee than the present one can be chosen; nobody, only if there is one. */
  selectEmployee(employeeNo?: number | null, name?: string) {
    const present = this.model.get('EmployeeNo');
    const isOther = employeeNo != null && (employeeNo <= 0 || !sameKey(employeeNo, present));
    this.isOkEnabled = employeeNo == null ? present != null : isOther;
    this.candidateEmployeeNo = isOther ? employeeNo : 0;
    this.employeeName = name;
    this.draw(template(this));
  }

  clearEmployee() {
    this.selectEmployee();
  }

  showEmployeePicker() {
    pickEmployee({
      parentPopup: this.parentPopup,
      callback: (name, employeeNo) => this.selectEmployee(employeeNo, name),
    });
  }

  async showEmployeePickerOptions() {
    const dialog = new EmployeePickerOptionsDialog({ parentPopup: this.parentPopup });
    dialog.show();
    const options = await dialog.finished;
    if (options) await this.grid.populateEmployees(options as CandidateOptions);
  }

  readonly reassignOK_Clicked = oneAtATime(async () => {
    reportButton('ReAssign', 'ReAssign - OK');
    const isSkip = this.model.get('Status') === 'Skip Requested';
    if (!(await this.#confirm(!isSkip))) return;
    const approval = isSkip ? await this.skipRequest() : undefined;
    if (!isSkip || approval) await this.saveReassignment(approval);
  });

  #confirm(ShowParentAfterOk: boolean) {
    const texts = timeTexts();
    const options = { parentPopup: this.parentPopup, ShowParentAfterOk };
    if (!this.model.get('EmployeeInfo')?.id) {
      const { dlg_Reassign_msgAssignAssignmentText_Title: title, dlg_Reassign_msgAssignAssignmentText: text } = texts;
      return MessageBox.confirm(title, text, options);
    }
    // Neither hours that were saved in part nor those of a clock that runs go along with who did the work.
    const isBegun = this.model.isWorkedInPart() || this.model.get('Punches')?.length > 0;
    const loss = isBegun ? [LocalizedStrings.MobileClient_Views.ReassignDialog_LosesWorkTime] : [];
    const text = [...loss, texts.dlg_Reassign_msgReassignAssignmentText].join('<br><br>');
    return MessageBox.confirm(texts.dlg_Reassign_msgReassignAssignmentText_Title, text, options);
  }

  /** Asks why the present employee may skip the work; nothing when the user gives up. */
  async skipRequest(): Promise<SkipApproval | undefined> {
    const { model, parentPopup } = this;
    const dialog = new SkipRequestDialog({ model, mode: 'Approve', updateAssignmentOnOK: false, parentPopup });
    dialog.show();
    const isChosen = await dialog.finished;
    parentPopup.show(); // a reason that could not be asked for leaves it hidden
    return isChosen === true ? dialog.getSkipStatus() : undefined;
  }

  async saveReassignment(approval?: SkipApproval) {
    const { model, parentPopup, candidateEmployeeNo: CandidateEmployeeNo } = this;
    const { TeamNo, ParentTimeNo } = model.attributes;
    const record = new DataRecord({ TeamNo, ParentTimeNo, Justifications: [] as object[] });
    const isSaved = await sendChange({
      isDoneWhenStored: true,
      isRefusalSilent: true,
      isAcceptanceKept: true,
      record,
      send: async IgnoreWarnings => {
        const before = this.#unansweredSkip;
        if (approval && before !== undefined && !(await this.#isSkipOpen()))
          return before === CandidateEmployeeNo ? {} : givenBefore();
        this.#unansweredSkip = approval && CandidateEmployeeNo;
        const reply = await callService('PUT', path`time/assignment/${model.id}/reassign/`, {
          body: {
            CandidateEmployeeNo,
            CreateNew: false,
            SkipApprove: Boolean(approval),
            SkipApproveStatusReasonNo: approval?.StatusReasonNo ?? null,
            SkipApproveStatusReason: approval?.StatusReason ?? null,
            Justifications: record.get('Justifications'),
            IgnoreWarnings,
          },
        });
        this.#unansweredSkip = undefined;
        return reply;
      },
      objectName: 'ReassignView (saveReassignment)',
      data: `SJA: ${model.id}`,
      whatHappened: 'An error occurred while doing Reassignment.',
      parentPopup,
    });
    if (!isSaved) return;
    EventDispatcher.trigger('timeUpdated');
    parentPopup.close();
  }

  async #isSkipOpen() {
    const stored = new SJAModel({ PK: Number(this.model.id) });
    await stored.fetch();
    return stored.get('Status') === 'Skip Requested';
  }

  reassignCancel_Clicked() {
    reportButton('ReAssign', 'Cancel ReAssign');
    this.parentPopup.close();
  }
}
