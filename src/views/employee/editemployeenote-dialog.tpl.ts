import { html, nothing } from 'lit-html';
import { bind, type Converter } from '../../lib/bind';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { FormatDateTimeWithSeconds } from '../../services/format';
import { fact } from '../common/fact';
import type { EditEmployeeNoteDialog } from './editemployeenote-dialog';

const category: Converter<string | null> = {
  toField: value => value ?? '',
  toRecord: text => text || null,
};

const withColon = (label: string) => label + LocalizedStrings.MobileClient_Literals.Colon;
const timeText = (time?: string) => (time ? FormatDateTimeWithSeconds(time) : '');

function person(editor: EditEmployeeNoteDialog, name: string, employeeNo?: number | null) {
  if (!employeeNo) return name;
  return html`<button class="plain link" @click=${() => editor.openProfile(employeeNo)}>${name}</button>`;
}

/** Who wrote the note, and when. */
function history(editor: EditEmployeeNoteDialog) {
  const texts = timeTexts();
  const { PK, CreatedDateTime, CreatedUserName = '', CreatedUserEmployeeNo } = editor.model.attributes;
  const { ModifiedDateTime, ModifiedUserName = '', ModifiedUserEmployeeNo } = editor.model.attributes;
  const rows = [
    [LocalizedStrings.MobileClient_Views.EditEmployeeNoteView_NoteIDLabel, PK],
    [texts.dlg_ManageNotes_grdHeaderCreatedOnText, timeText(CreatedDateTime)],
    [texts.dlg_ManageNotes_grdHeaderCreatedByText, person(editor, CreatedUserName, CreatedUserEmployeeNo)],
    [texts.dlg_ManageNotes_grdHeaderModifiedOnText, timeText(ModifiedDateTime)],
    [texts.dlg_ManageNotes_grdHeaderModifiedByText, person(editor, ModifiedUserName, ModifiedUserEmployeeNo)],
  ] as const;
  return html`<dl>${rows.map(([label, value]) => fact(withColon(label), value))}</dl>`;
}

function buttons(editor: EditEmployeeNoteDialog) {
  const { OK, Cancel, Close } = LocalizedStrings.MobileClient_Literals;
  if (!editor.mayEdit) return html`<button @click=${editor.cancel}>${Close}</button>`;
  return html`
    <button class="main" @click=${editor.accept}>${OK}</button>
    <button @click=${editor.cancel}>${Cancel}</button>`;
}

export default (editor: EditEmployeeNoteDialog) => {
  const texts = LocalizedStrings.MobileClient_Views;
  const { ComboBoxControl2_NullValueText: none } =
    LocalizedStrings['Strings_Mossgrave.Wendlecore.Controls.Input.Silverlight'];
  const { isStored, mayEdit, model } = editor;
  return html`
    <h1 tabindex="-1">
      ${isStored ? texts.EditEmployeeNoteView_EditEmployeeNoteLabel : texts.EditEmployeeNoteView_AddEmployeeNoteLabel}
    </h1>
    <div class="form employee-record scrolling">
      <dl>${fact(withColon(texts.EditEmployeeNoteView_EmployeeLabel), editor.employee.get('NameFML'))}</dl>
      <label class="field">
        ${withColon(texts.EditEmployeeNoteView_CategoryLabel)}
        <select ?disabled=${!mayEdit} ${bind(model, 'Category', category)}>
          <option value="">${none}</option>
          ${editor.categories.map(name => html`<option>${name}</option>`)}
        </select>
      </label>
      <label class="field">
        ${withColon(texts.EmployeeInforView_NoteLabel)}
        <textarea rows="4" ?disabled=${!mayEdit} ${bind(model, 'Comment')}></textarea>
      </label>
      ${isStored ? history(editor) : nothing}
      ${isStored && mayEdit ? html`<button @click=${editor.delete}>${LocalizedStrings.MobileClient_Literals.Delete}</button>` : nothing}
    </div>
    <div class="buttons side-by-side">${buttons(editor)}</div>`;
};
