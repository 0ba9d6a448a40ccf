import { html, nothing } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import type { WorkListData } from './work-list';

/** In place of cards. */
export const notice = (text?: string) => (text ? html`<p class="soft">${text}</p>` : nothing);

function jobLine({ jobName, btnDelete_click }: WorkListData) {
  const { MobileClient_Literals: words, MobileClient_Views: texts } = LocalizedStrings;
  return html`
    <div class="job-filter">
      <span>${texts.CalendarView_FilterText}${jobName && `${words.Colon} ${jobName}`}</span>
      <button class="plain" aria-label=${words.Clear} @click=${btnDelete_click}>${icon('cross')}</button>
    </div>`;
}

export default (list: WorkListData) => {
  const { MobileClient_Literals: words, MobileClient_Views: texts } = LocalizedStrings;
  return html`
    <div class="list-buttons">
      <button @click=${list.btnFilterJobs_click}>${icon('sort')}${texts.FilterCalendarView_hdrSortandFilter}</button>
      ${
        list.isAddOffered
          ? html`<button class="main" @click=${() => list.owner.btnAddNewTask_click?.()}>${icon('add')}${words.Add}</button>`
          : nothing
      }
    </div>
    ${list.jobName === undefined ? nothing : jobLine(list)}
    ${notice(list.owner.emptyText)}
    ${list.timeList.el}`;
};
