import { html, nothing } from 'lit-html';
import type { EmployeeSkillsModel } from '../../models/employee-skill';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { FormatDate } from '../../services/format';
import { icon } from '../common/icon';
import type { EmployeeSkillDialog } from './employeeskills-dialog';
import { line } from './line';
import { mayManageSkill } from './rights';

function entry(dialog: EmployeeSkillDialog, skill: EmployeeSkillsModel) {
  const { EmployeeNo, Category, Skill, Proficiency = '', AssignDate, ExpireDate } = skill.attributes;
  const skillLabel =
    LocalizedStrings['Strings_Kelterra.Controls.Silverlight'].dlg_EmployeeSkill_BulkAssign_lblSkill_Content;
  const { Delete } = LocalizedStrings.MobileClient_Literals;
  const texts = LocalizedStrings.MobileClient_Views;
  return html`
    <li class="entry">
      <button class="row" @click=${() => dialog.open(skill)}>
        <span class="grow">
          ${line(timeTexts().dlg_ManageNotes_grdHeaderCategoryText, Category)}
          ${line(skillLabel, Skill)}
          ${/^(yes|no)$/i.test(Proficiency) ? nothing : line(texts.EmployeeSkillsView_lblProficiency, Proficiency)}
          ${AssignDate ? line(texts.EmployeeSkillsView_Begins, FormatDate(AssignDate)) : nothing}
          ${ExpireDate ? line(texts.EmployeeSkillsView_Expires, FormatDate(ExpireDate)) : nothing}
        </span>
      </button>
      ${
        mayManageSkill(EmployeeNo, skill.attributes)
          ? html`<button class="plain" aria-label="${Delete} ${Skill}" @click=${() => dialog.delete(skill)}>${icon('remove')}</button>`
          : nothing
      }
    </li>`;
}

export default (dialog: EmployeeSkillDialog) => {
  const { Add, Back } = LocalizedStrings.MobileClient_Literals;
  return html`
    <h1 tabindex="-1">${timeTexts().dlg_PersonalProfile_lblSkills_Text} - ${dialog.employee.get('NameFML')}</h1>
    ${dialog.mayManage ? html`<button aria-label=${Add} @click=${() => dialog.add()}>${icon('add')}</button>` : nothing}
    <ul class="rows employee-records scrolling">${dialog.skills.models.map(skill => entry(dialog, skill))}</ul>
    <div class="buttons"><button class="main" @click=${() => dialog.close()}>${Back}</button></div>`;
};
