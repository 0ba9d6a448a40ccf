import { html, nothing } from 'lit-html';
import type { EmployeeNotesModel } from '../../models/employee-note';
import { UserModel } from '../../models/user';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { FormatDateTime } from '../../services/format';
import { icon } from '../common/icon';
import type { EmployeeNotesInfoDialog } from './employeenotes-dialog';
import { line } from './line';

function entry(dialog: EmployeeNotesInfoDialog, note: EmployeeNotesModel) {
  const { Category, Comment, CreatedDateTime, CreatedUserName } = note.attributes;
  const texts = LocalizedStrings.MobileClient_Views;
  const created = CreatedDateTime ? FormatDateTime(CreatedDateTime) : '';
  return html`
    <li>
      <button class="row" @click=${() => dialog.open(note)}>
        <span class="grow">
          ${line(timeTexts().dlg_ManageNotes_grdHeaderCategoryText, Category)}
          ${line(texts.EmployeeInforView_NoteLabel, Comment)}
          ${line(texts.EmployeeNotesDialog_Created_Text, `${created} ${texts.EmployeeNotesListView_By_Text} ${CreatedUserName ?? ''}`)}
        </span>
      </button>
    </li>`;
}

export default (dialog: EmployeeNotesInfoDialog) => {
  const { Add, Back } = LocalizedStrings.MobileClient_Literals;
  return html`
    <h1 tabindex="-1">${timeTexts().dlg_ManageNotes_grdHeaderText}${dialog.employee.get('NameFML')}</h1>
    ${
      UserModel.HasPermission('EditContactNote')
        ? html`<button aria-label=${Add} @click=${() => dialog.open()}>${icon('add')}</button>`
        : nothing
    }
    <ul class="rows employee-records scrolling">${dialog.notes.models.map(note => entry(dialog, note))}</ul>
    <div class="buttons"><button class="main" @click=${() => dialog.close()}>${Back}</button></div>`;
};
