import { html } from 'lit-html';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import { summaryCard } from '../common/tcc';
import type { ReassignView } from './reassign';

export default (view: ReassignView) => {
  const { MobileClient_Literals: words, MobileClient_Views: texts } = LocalizedStrings;
  const times = timeTexts();
  const title =
    view.model.get('EmployeeNo') == null
      ? LocalizedStrings['Strings_Kelterra.Resources.Silverlight'].AssignmentTemplate_PART_Assign_Content
      : times.dlg_Reassign_hdrReassignText;
  return html`
    <h1 tabindex="-1">${title}</h1>
    <div class="between">
      ${summaryCard(view.model)}
      <div class="chosen">
        <button @click=${view.showEmployeePicker}>${view.employeeName || words.SelectEmployee}</button>
        <button class="plain" aria-label=${words.Clear} @click=${view.clearEmployee}>${icon('remove')}</button>
      </div>
      <button aria-label=${texts.EmployeePickerListView_EmployeePickerOptions_Header} @click=${view.showEmployeePickerOptions}>
        ${icon('sort')}
      </button>
      ${view.grid.el}
    </div>
    <div class="buttons side-by-side">
      <button class="main" ?disabled=${!view.isOkEnabled} @click=${view.reassignOK_Clicked}>${words.OK}</button>
      <button @click=${view.reassignCancel_Clicked}>${words.Cancel}</button>
    </div>`;
};
