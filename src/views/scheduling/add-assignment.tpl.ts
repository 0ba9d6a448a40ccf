import { html, nothing } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import type { AddassignmentView } from './add-assignment';
import { jobCard, storeCard } from './cards';

const MOST_VISITS = 10;

function stores(page: AddassignmentView) {
  const { Delete } = LocalizedStrings.MobileClient_Literals;
  return html`
    <ul class="card rows" ?hidden=${page.selectedStores.length === 0}>
      ${page.selectedStores.map(
        store => html`
          <li class="row">
            ${storeCard(store)}
            <button class="plain" aria-label=${`${Delete} ${store.get('LongName')}`} @click=${() => page.clearButton(store)}>
              ${icon('remove')}
            </button>
          </li>`,
      )}
    </ul>`;
}

function tabs(page: AddassignmentView) {
  if (!page.jobinfo?.get('AddCompletedWorkAllowed')) return nothing;
  const texts = LocalizedStrings.MobileClient_Views;
  const tab = (label: string, isChosen: boolean, choose: () => void) =>
    html`<button role="tab" aria-selected=${isChosen} @click=${choose}>${label}</button>`;
  const { ScheduleFutureWork: isFuture, displayScheduleFutureWork, displayRecordCompletedWork } = page;
  return html`
    <div class="tabs work-kinds" role="tablist">
      ${tab(texts.AddAssignmentView_ScheduleFutureWorkTabTitle, isFuture, displayScheduleFutureWork)}
      ${tab(texts.AddAssignmentView_RecordCompleteWorkTabTitle, !isFuture, displayRecordCompletedWork)}
    </div>`;
}

function visits(page: AddassignmentView) {
  const label = LocalizedStrings.MobileClient_Views.AddAssignmentView_VisitPerStoreLabel;
  const choices = Array.from({ length: MOST_VISITS }, (_, index) => index + 1);
  return html`
    <label class="field">
      ${label}${LocalizedStrings.MobileClient_Literals.Colon}
      <select @change=${page.visitPerStoreChanged}>${choices.map(count => html`<option>${count}</option>`)}</select>
    </label>`;
}

function saveButton(page: AddassignmentView) {
  const texts = LocalizedStrings.MobileClient_Views;
  const [label, save] = page.hasSeveralVisits
    ? [texts.AddAssignmentView_btnCreateAssignments, page.createUnscheduledAssignments]
    : [texts.AddAssignmentView_btnScheduleAssignment, page.scheduleAssignment];
  return html`<button class="main" ?disabled=${page.isBusy || !page.isComplete} @click=${save}>${label}</button>`;
}

export default (page: AddassignmentView) => {
  const texts = LocalizedStrings.MobileClient_Views;
  return html`
    <main>
      <fieldset class="form" ?disabled=${page.isBusy}>
        <button @click=${page.btnSelectJob_clicked}>${texts.AddassignmentView_SelectJob}</button>
        ${page.jobinfo ? html`<section class="card padded">${jobCard(page.jobinfo)}</section>` : nothing}
        <div class="columns">
          <button @click=${page.btnSelectStore_clicked}>${texts.AddassignmentView_SelectStore}</button>
          <button @click=${page.btnPasteTDLinxIDs_clicked}>${texts.AddAssignmentView_PasteTDLinxIDs}</button>
        </div>
        ${stores(page)} ${tabs(page)} ${visits(page)}
        <section class="card padded" ?hidden=${!page.isTimeShown}>${page.worktimeView.el}</section>
      </fieldset>
      ${page.schedule.el}
    </main>
    <footer class="actions">
      <button @click=${page.addAssigmentCancel_clicked}>${LocalizedStrings.MobileClient_Literals.Cancel}</button>
      ${saveButton(page)}
    </footer>`;
};
