import { DataRecord } from '../lib/record';
import { RecordList } from '../lib/record-list';
import { LocalizedStrings, timeTexts } from '../nls/localized-strings';
import { format } from '../services/format';
import { AppModel } from './app';
import { SJAModel } from './assignment';
import { mayAccept } from './assignment-checks';
import { isOffGrid } from './clock-time';
import { compareTimes } from './time-order';
import { UserModel } from './user';
import { foundErrors, type ValidationMessage } from './validation-message';

export interface Opportunity {
  OpportunityNo: number;
  Type: 'Opportunity';
  Assignment: SJAModel;
  EmployeeNo: number;
  /** Accepted or declined; "" while open. */
  Response: 'A' | 'D' | '';
  StatusReasonNo: number | string;
  StatusReason: string;
  EmpCompRate: number | null;
  EmpCompRateBasis: string;
  DisplayPay: string;
  DocumentCount: number;
  Distance: number | null;
  IgnoreWarnings: boolean;
  Justifications: object[];
}

/** Work that is offered to an employee. */
export class OpportunityModel extends DataRecord<Opportunity> {
  static override readonly key = 'OpportunityNo';
  static override readonly path = 'opportunity/';
  static override readonly children = { Assignment: SJAModel };
  /** The user changed the record since it was loaded. */
  changedAfterFetch = false;

  getAssignment() {
    return this.get('Assignment');
  }

  /** Whether this user may accept the offer in its present state. */
  isAcceptable() {
    return mayAccept(this.getAssignment(), ['MgrWhen_RepWho', 'MgrWhoWhen']);
  }

  /** The manager has set day and time, or they are of no matter. */
  isTimeFixed() {
    const mode = this.#schedulingMode;
    return mode === 'RepWho' || (mode === 'MgrWhen_RepWho' && !UserModel.HasPermission('OverrideMgrWhenDateTime'));
  }

  get #schedulingMode() {
    return this.getAssignment().get('JobInfo')?.get('SchedulingMode');
  }

  /** Appends what the user still has to give before accepting. */
  beforeUpdate(messages: ValidationMessage[]) {
    const assignment = this.getAssignment();
    if (this.#schedulingMode === 'RepWho') return;
    const texts = timeTexts();
    const intervalText = LocalizedStrings.MobileClient_Views.CallreportViewValidate_BeginTimeViolatesTimeInterval;
    const interval = AppModel.get('TimeInterval');
    const begin = assignment.get('BeginTime');
    const findings = foundErrors('Time', [
      [!assignment.get('BeginDate'), texts.dlg_Opportunity_msgMissingAssignmentBeginDateError_Text],
      [!begin, texts.dlg_Opportunity_msgMissingAssignmentBeginTimeError_Text],
      [!this.isTimeFixed() && isOffGrid(begin, interval), format(intervalText, interval)],
    ]);
    messages.push(...findings);
  }

  /** The assignment's data, over which the offer's own wins. */
  getTemplateData() {
    return { ...this.getAssignment().getTemplateData(), ...this.toJSON() };
  }
}

export class OpportunityCollection extends RecordList<OpportunityModel> {
  static override readonly record = OpportunityModel;
  static override readonly path = 'opportunity/';

  override comparator(a: OpportunityModel, b: OpportunityModel) {
    return compareTimes(a.getAssignment(), b.getAssignment());
  }
}
