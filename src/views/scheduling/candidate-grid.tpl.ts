import { html, nothing, type TemplateResult } from 'lit-html';
import { guard } from 'lit-html/directives/guard.js';
import { repeat } from 'lit-html/directives/repeat.js';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import type { CandidateGridView } from './candidate-grid';
import { type Candidate, capacity, conflictsIn, distanceText, type SortField } from './candidates';

/** An icon, where one is given, stands in place of the name. */
function header(grid: CandidateGridView, field: SortField, name: string, picture: TemplateResult | typeof nothing) {
  const isSorted = grid.order?.field === field;
  const direction = grid.order?.isAscending ? 'ascending' : 'descending';
  return html`
    <th aria-sort=${isSorted ? direction : nothing}>
      <button class="plain" aria-label=${name} title=${name} @click=${() => grid.sortBy(field)}>${picture}</button>
    </th>`;
}

const conflict = ({ text, picture }: ReturnType<typeof conflictsIn>[number]) =>
  html`<span class="conflict" role="img" aria-label=${text} title=${text}>${icon(picture)}</span>`;

function hours(row: Candidate) {
  const { text, isOver } = capacity(row.AvailableHoursRemaining);
  return html`<td class=${isOver ? 'error' : nothing}>${text}</td>`;
}

export default (grid: CandidateGridView) => {
  const names = LocalizedStrings['Strings_Kelterra.Resources.Silverlight'];
  const { MobileClient_Views: texts } = LocalizedStrings;
  const { dlg_PersonalProfile_hdrEmployeeProfileText: profile } = timeTexts();
  const { hasSkill, hasCapacity, selected } = grid;
  const row = (candidate: Candidate) => html`
    <tr class=${candidate === selected ? 'selected' : nothing} @click=${() => grid.select(candidate)}>
      <td>
        <button class="plain profile" aria-label="${profile} ${candidate.EmployeeNameLFMN}" @click=${(event: Event) => {
          event.stopPropagation();
          grid.openEmployeeProfile(candidate);
        }}>${icon('info')}</button>
      </td>
      <td class="relation-${candidate.EmployeeTeamRelationship}">
        <span class="name">
          <button class="plain" aria-pressed=${candidate === selected}>${candidate.EmployeeNameLFMN}</button>
          ${conflictsIn(candidate.ConflictText).map(conflict)}
        </span>
      </td>
      <td>${distanceText(candidate.Distance)}</td>
      ${hasSkill ? html`<td>${candidate.SkillPercentage}</td>` : nothing}
      ${hasCapacity ? hours(candidate) : nothing}
    </tr>`;
  return html`
    <table class="candidates">
      <thead>
        <tr>
          <td></td>
          ${header(grid, 'EmployeeNameLFMN', names.Literal_Employee, nothing)}
          ${header(grid, 'Distance', names.Literal_Distance, icon('directions'))}
          ${hasSkill ? header(grid, 'SkillPercentage', texts.EmployeeSkillsView_lblSkill, icon('training')) : nothing}
          ${hasCapacity ? header(grid, 'AvailableHoursRemaining', texts.EmployeePickerListView_SortByCapacity, icon('time')) : nothing}
        </tr>
      </thead>
      <tbody>
        ${repeat(
          grid.rows,
          candidate => candidate,
          candidate => guard([candidate === selected, hasSkill], () => row(candidate)),
        )}
      </tbody>
    </table>`;
};
