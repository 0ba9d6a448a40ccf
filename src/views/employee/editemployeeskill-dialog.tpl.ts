import { html, nothing } from 'lit-html';
import { live } from 'lit-html/directives/live.js';
import { sameKey } from '../../lib/address';
import { LocalizedStrings } from '../../nls/localized-strings';
import { DateBinding } from '../../services/format';
import { fact } from '../common/fact';
import { icon } from '../common/icon';
import { pickTime, timeField } from '../common/time-field';
import type { EditEmployeeSkillDialog } from './editemployeeskill-dialog';

const withColon = (label: string) => label + LocalizedStrings.MobileClient_Literals.Colon;

const picker = (label: string, value: string, open: () => void) => html`
  <div class="field">
    <span aria-hidden="true">${withColon(label)}</span>
    <button class="time-button" aria-label="${label} ${value}" @click=${open}>${value || icon('search')}</button>
  </div>`;

function whichSkill(editor: EditEmployeeSkillDialog) {
  const texts = LocalizedStrings.MobileClient_Views;
  const { category, skillName, isNew } = editor;
  const employee = fact(withColon(texts.EmployeeSkillsView_lblEmployee), editor.employee.get('NameFML'));
  const description = fact(withColon(texts.EmployeeSkillsView_lblDescription), editor.model.get('Description'));
  if (isNew) {
    return html`
      <dl>${employee}</dl>
      ${picker(texts.EmployeeSkillsView_lblCategory, category, editor.openFilterCategoryDialog)}
      ${picker(texts.EmployeeSkillsView_lblSkill, skillName, editor.openFilterSkillDialog)}
      <dl>${description}</dl>`;
  }
  return html`
    <dl>
      ${employee}
      ${fact(withColon(texts.EmployeeSkillsView_lblCategory), category)}
      ${fact(withColon(texts.EmployeeSkillsView_lblSkill), skillName)}
      ${description}
    </dl>`;
}

function proficiency({ levels, model, mayEdit, chooseLevel }: EditEmployeeSkillDialog) {
  const label = withColon(LocalizedStrings.MobileClient_Views.EmployeeSkillsView_lblProficiency);
  if (!mayEdit) return html`<dl>${fact(label, model.get('Proficiency'))}</dl>`;
  const { ComboBoxControl2_NullValueText: none } =
    LocalizedStrings['Strings_Mossgrave.Wendlecore.Controls.Input.Silverlight'];
  const isChosen = (value: number) => sameKey(value, model.get('Score'));
  return html`
    <label class="field">
      ${label}
      <select @change=${chooseLevel}>
        <option value="" .selected=${live(!levels.some(({ NominalValue }) => isChosen(NominalValue)))}>${none}</option>
        ${levels.map(
          ({ Proficiency, NominalValue }) =>
            html`<option value=${NominalValue} .selected=${live(isChosen(NominalValue))}>${Proficiency}</option>`,
        )}
      </select>
    </label>`;
}

function date({ model, mayEdit }: EditEmployeeSkillDialog, name: 'AssignDate' | 'ExpireDate', text: string) {
  const label = withColon(text);
  if (!mayEdit) return html`<dl>${fact(label, DateBinding.toField(model.get(name)))}</dl>`;
  return timeField({
    label,
    record: model,
    name,
    pick: () => pickTime(model, name, text),
    clear: () => model.set(name, ''),
  });
}

export default (editor: EditEmployeeSkillDialog) => {
  const texts = LocalizedStrings.MobileClient_Views;
  const { OK, Cancel, Close } = LocalizedStrings.MobileClient_Literals;
  const { isNew, mayEdit } = editor;
  return html`
    <h1 tabindex="-1">
      ${isNew ? texts.EmployeeSkillsView_AddSkill_HeaderText : texts.EmployeeSkillsView_EditSkill_HeaderText}
    </h1>
    <div class="form employee-record scrolling">
      ${whichSkill(editor)}
      ${editor.hasChoiceOfLevels ? proficiency(editor) : nothing}
      ${date(editor, 'AssignDate', texts.EmployeeSkillsView_lblBeginDate)}
      ${date(editor, 'ExpireDate', texts.EmployeeSkillsView_lblExpirationDate)}
      <button @click=${editor.openDocuments}>${texts.EmployeeSkillsView_lblDocumentation} (${editor.documentCount})</button>
      ${isNew || !mayEdit ? nothing : html`<button @click=${editor.removeSkill}>${texts.EmployeeSkillsView_btnRemoveSkill}</button>`}
    </div>
    <div class="buttons side-by-side">
      ${mayEdit ? html`<button class="main" @click=${editor.accept}>${OK}</button>` : nothing}
      <button @click=${editor.cancel}>${mayEdit ? Cancel : Close}</button>
    </div>`;
};
