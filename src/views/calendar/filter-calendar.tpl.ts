import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { FilterCalendarDialog } from './filter-calendar';

function sortOptions(hasTimes: boolean) {
  const texts = LocalizedStrings.MobileClient_Views;
  return [
    ['optDate', texts.FilterCalendarView_SortByDate],
    ...(hasTimes ? [['optTime', texts.FilterCalendarView_SortByTime]] : []),
    ['optPostalCode', texts.FilterCalendarView_SortByPostalCode],
    ['optStore', texts.FilterCalendarView_SortByStore],
    ['optProjectJobNo', texts.FilterCalendarView_SortByProjectJobNo],
    ['optProjectJobDesc', texts.FilterCalendarView_SortByProjectJobDesc],
    ['optDistance', texts.FilterCalendarView_SortByDistance],
  ];
}

const chosen = (event: Event) => (event.target as HTMLSelectElement).value;

export default (dialog: FilterCalendarDialog) => {
  const { OK, Cancel } = LocalizedStrings.MobileClient_Literals;
  const texts = LocalizedStrings.MobileClient_Views;
  const chooseSort = (event: Event) => {
    dialog.selectedSortID = chosen(event);
  };
  const chooseJob = (event: Event) => {
    dialog.selectedJobNo = Number.parseInt(chosen(event), 10);
  };
  return html`
    <h1 tabindex="-1">${texts.FilterCalendarView_hdrSortandFilter}</h1>
    <select aria-label=${texts.FilterCalendarView_hdrSortandFilter} @change=${chooseSort}>
      ${sortOptions(dialog.hasTimes).map(
        ([value, label]) => html`<option value=${value} ?selected=${value === dialog.selectedSortID}>${label}</option>`,
      )}
    </select>
    <select aria-label=${texts.CalendarView_FilterText} @change=${chooseJob}>
      <option value="-1">${texts.FilterCalendarView_ShowAllJobs}</option>
      ${dialog.jobs.map(
        ({ PK, Description }) =>
          html`<option value=${PK} ?selected=${PK === dialog.selectedJobNo}>${Description}</option>`,
      )}
    </select>
    <div class="buttons side-by-side">
      <button class="main" ?disabled=${dialog.isEmpty} @click=${dialog.accept}>${OK}</button>
      <button @click=${dialog.cancel}>${Cancel}</button>
    </div>`;
};
