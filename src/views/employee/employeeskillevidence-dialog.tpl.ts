/*
 * Draws the list of documents that belong to a skill, with a button to open each one and OK and
 * Cancel beneath. Adding and deleting are offered only when the dialog's options allow editing.
 * Every button calls a method of the dialog, which owns the collection and redraws when it
 * changes.
 */
import { html, nothing } from 'lit-html';
import type { EmployeeSkillEvidenceModel } from '../../models/employee-skill';
import { LocalizedStrings } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import type { EmployeeSkillEvidenceDialog } from './employeeskillevidence-dialog';

function entry(dialog: EmployeeSkillEvidenceDialog, document: EmployeeSkillEvidenceModel) {
  // Cuts everything up to the last backslash, so 'C:\docs\a.pdf' shows as 'a.pdf'. A name without
  // one stays as it is, and a missing name becomes ''.
  const name = (document.get('FileName') ?? '').replace(/^.*\\/, '');
  const { Delete } = LocalizedStrings.MobileClient_Literals;
  return html`
    <li class="row">
      <span class="grow"><button class="plain link" @click=${() => dialog.open(document)}>${name}</button></span>
      ${
        dialog.options.editEmployeeSkill
          ? html`<button class="plain" aria-label="${Delete} ${name}" @click=${() => dialog.delete(document)}>${icon('remove')}</button>`
          : nothing
      }
    </li>`;
}

export default (dialog: EmployeeSkillEvidenceDialog) => {
  const { OK, Cancel, Add } = LocalizedStrings.MobileClient_Literals;
  const { collection, editEmployeeSkill } = dialog.options;
  return html`
    <h1 tabindex="-1">${LocalizedStrings['Strings_Kelterra.Controls.Silverlight'].dlg_EmployeeSkill_Evidence_Header}</h1>
    ${editEmployeeSkill ? html`<button aria-label=${Add} @click=${dialog.add}>${icon('add')}</button>` : nothing}
    <ul class="rows evidence">${collection.models.map(document => entry(dialog, document))}</ul>
    <div class="buttons side-by-side">
      <button class="main" @click=${dialog.accept}>${OK}</button>
      <button @click=${dialog.giveUp}>${Cancel}</button>
    </div>`;
};
