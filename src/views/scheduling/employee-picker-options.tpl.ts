import { html } from 'lit-html';
import { bind } from '../../lib/bind';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { type Choices, type EmployeePickerOptionsDialog, OFFERED } from './employee-picker-options';

type ListName = keyof typeof OFFERED;
type BoxName = Exclude<keyof Choices, ListName>;

/** Entries are texts; without a text of its own an entry shows its value. */
const list = ({ choices }: EmployeePickerOptionsDialog, name: ListName, label: string, texts = OFFERED[name]) => html`
  <label class="field">
    ${label}
    <select ${bind(choices, name)}>
      ${OFFERED[name].map((value, index) => html`<option value=${value}>${texts[index]}</option>`)}
    </select>
  </label>`;

const box = ({ choices }: EmployeePickerOptionsDialog, name: BoxName, label: string, disabled = false) => html`
  <label class="check"><input type="checkbox" ?disabled=${disabled} ${bind(choices, name)}>${label}</label>`;

export default (dialog: EmployeePickerOptionsDialog) => {
  const { MobileClient_Views: texts, MobileClient_Literals: words } = LocalizedStrings;
  const times = timeTexts();
  const names = LocalizedStrings['Strings_Kelterra.Resources.Silverlight'];
  const teams = [
    names.Literal_ShowEmployeesFromAllTeams,
    names.Literal_ShowEmployeesFromJobsTeam,
    names.Literal_ShowEmployeesFromTeamDistrict,
  ];
  const orders = [
    texts.EmployeePickerListView_SortByDefault,
    names.Literal_Distance,
    texts.EmployeePickerListView_SortByCapacity,
    names.Literal_Employee,
  ];
  return html`
    <h1 tabindex="-1">${texts.EmployeePickerListView_EmployeePickerOptions_Header}</h1>
    <div class="form between">
      ${list(dialog, 'CandidatesToShow', times.AssignmentEmployeePicker_lblCandidatesToShow_Content)}
      ${list(dialog, 'MaxDistanceFromStore', times.AssignmentEmployeePicker_lblDistanceFromStore_Content)}
      ${list(dialog, 'TeamDistrict', times.AssignmentEmployeePicker_lblTeamDistrict_Content, teams)}
      <div>
        ${box(dialog, 'IgnoreSkills', times.AssignmentEmployeePicker_chkIgnoreSkills_Content)}
        ${box(dialog, 'IgnoreAvailability', times.AssignmentEmployeePicker_chkIgnoreAvailability_Content)}
        ${box(dialog, 'ShowInactive', times.AssignmentEmployeePicker_chkShowInactive_Content)}
      </div>
      <div @change=${dialog.setSortCheckboxState}>
        ${list(dialog, 'SortBy', texts.EmployeePickerListView_SortBy_Header, orders)}
        ${box(dialog, 'SortAscending', texts.EmployeePickerListView_chkSortAscending, dialog.isSortFixed)}
      </div>
    </div>
    <div class="buttons">
      <button class="main" @click=${dialog.btnClose_Clicked}>${words.Close}</button>
    </div>`;
};
