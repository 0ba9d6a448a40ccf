import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { jobCard } from './cards';
import { waiting } from './picker.tpl';
import type { SelectJobView } from './select-job';

export default (picker: SelectJobView) => {
  const { jobs = [] } = picker;
  const texts = LocalizedStrings.MobileClient_Views;
  return html`
    <h1 tabindex="-1">${texts.AddassignmentView_SelectJob}</h1>
    <p role="status" ?hidden=${picker.jobs?.length !== 0}>${texts.SelectJobView_NoJobtoSelectLabel}</p>
    <ul class="card rows limited" ?hidden=${jobs.length === 0}>
      ${jobs.map(
        job => html`
          <li>
            <button class="row" aria-pressed=${picker.isSelected(job)} @click=${() => picker.FilterOption_Clicked(job)}>
              ${jobCard(job)}
            </button>
          </li>`,
      )}
    </ul>
    ${waiting(picker)}
    <div class="buttons">
      <button ?disabled=${picker.selectedStoreNos.length === 0} @click=${picker.Clear_clicked}>
        ${texts.SelectJobView_ShowAllJobs}
      </button>
      <button @click=${() => picker.close()}>${LocalizedStrings.MobileClient_Literals.Cancel}</button>
    </div>`;
};
