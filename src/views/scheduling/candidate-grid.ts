import { isSame } from '../../lib/plain';
import type { Popup } from '../../lib/popups';
import { View } from '../../lib/view';
import type { SJAModel } from '../../models/assignment';
import { LocalizedStrings } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { LatestRequest } from '../../services/latest-request';
import { MessageBox } from '../../services/message-box';
import { callService } from '../../services/web-service';
import { EmployeeProfileDialog } from '../employee/employeeprofile-dialog';
import template from './candidate-grid.tpl';
import { type CandidateOptions, keepOptions, readOptions } from './candidate-options';
import {
  type Candidate,
  candidateRequest,
  orderOf,
  type SortField,
  type SortOrder,
  showAvailableCapacity,
  sortCandidates,
} from './candidates';

interface CandidateGridOptions {
  model: SJAModel;
  parentPopup: Popup;
  /** A row was tapped. */
  selectEmployee(employeeNo: number, name: string): void;
}

/** Lists who could do an assignment. */
export class CandidateGridView extends View {
  rows: Candidate[] = [];
  order?: SortOrder;
  selected?: Candidate;
  readonly hasCapacity: boolean;
  #lastFetchParameters?: CandidateOptions;
  readonly #request = this.own(new LatestRequest());

  constructor(private readonly options: CandidateGridOptions) {
    super();
    this.hasCapacity = showAvailableCapacity(options.model);
  }

  /** Of use only while employees without the skills are listed too. */
  get hasSkill() {
    return readOptions().IgnoreSkills === 'True';
  }

  render() {
    this.draw(template(this));
  }

  /** Asks for candidates; the same options again would bring nothing new. */
  async populateEmployees(options?: CandidateOptions) {
    if (options) keepOptions(options);
    const parameters = options ?? readOptions();
    if (isSame(parameters, this.#lastFetchParameters)) return;
    this.#lastFetchParameters = parameters;
    const { model, parentPopup } = this.options;
    const body = candidateRequest(model, parameters);
    const reply = (await this.#request.ask(() => callService('POST', 'assignmentcandidates/', { body }), {
      objectName: 'ReassignView (populateEmployees)',
      data: `SJA: ${model.id}`,
      whatHappened: 'An error occurred while selecting Assignment Candidates.',
      parentPopup,
    })) as { Collection: Candidate[] } | undefined;
    if (!reply) return;
    this.order = orderOf(parameters);
    this.rows = this.order ? sortCandidates(reply.Collection, this.order) : reply.Collection;
    this.selected = undefined;
    this.render();
    if (!this.rows.length) this.#tellNobody();
  }

  #tellNobody() {
    const texts = LocalizedStrings.MobileClient_Views;
    const options = { parentPopup: this.options.parentPopup, ShowParentAfterOk: true };
    void MessageBox.tell(
      texts.ReassignDialog_ValidationHeaderText,
      texts.ReassignDialog_ValidationMessageText,
      options,
    );
  }

  sortBy(field: SortField) {
    this.order = { field, isAscending: this.order?.field !== field || !this.order.isAscending };
    this.rows = sortCandidates(this.rows, this.order);
    this.render();
  }

  select(row: Candidate) {
    this.selected = row;
    this.render();
    this.options.selectEmployee(row.EmployeeNo, row.EmployeeNameLFMN);
  }

  openEmployeeProfile({ EmployeeNo: employeeNo }: Candidate) {
    reportButton('ReAssign', 'openEmployeeProfile', `EmployeeNo=${employeeNo}.`);
    new EmployeeProfileDialog({ employeeNo, parentPopup: this.options.parentPopup }).show();
  }
}
