import { html, nothing, type TemplateResult } from 'lit-html';
import { bind } from '../../lib/bind';
import { UserModel } from '../../models/user';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { FormatDate, format } from '../../services/format';
import { icon } from '../common/icon';
import { saveAnswers } from './answers';
import type { CallReportView } from './callreport';
import { openHistory } from './child-pages';
import { childPages } from './child-pages.tpl';
import { type Disabled, disabledControls, isOutsideDay, isProjected } from './control-states';
import { validateCallReport } from './save';
import { setEditWorkTimeState, trySetEditWorkTimeMode, trySetStartStopWorkTimeMode } from './work-time-modes';

const RATINGS = [1, 2, 3, 4, 5];
const rating = {
  toField: (score?: number | null) => String(score ?? ''),
  toRecord: (text: string) => (text ? Number(text) : null),
};

/** Why the call report is not as free as others. */
function notices(page: CallReportView) {
  const { sja, model } = page;
  const texts = LocalizedStrings.MobileClient_Views;
  const cannotComplete = LocalizedStrings.Strings_Assignment.Validate_Assignment_CannotBeCompleted_BeforeWorkDate;
  if (!isOutsideDay(page) && !page.isAssemblyReadonly && !isProjected(page)) return nothing;
  const lines = [
    page.isSJAEditable && page.isAssembly && texts.CallReportView_CannotDisplayOrEdit,
    page.poidsDoNotLineUp && texts.CallReportView_PurchaseOrderIDsDoNotLineUp,
    model.get('Assignments').length > 1 && texts.CallReportView_MoreThanOneAssignment,
    !page.isSJAEditable && format(cannotComplete, FormatDate(sja.get('EarliestCompletionBeginDate'))),
    page.isRestrictWorkStart &&
      format(texts.CallReportView_CannotBeOpenedOtherThanScheduledDate, FormatDate(sja.get('OriginalBeginDate'))),
    isProjected(page) && texts.CallReportView_CannotEditProjectedSJA,
  ].filter(Boolean);
  return html`<section class="card padded error" id="skuMatch">${lines.map(line => html`<p>${line}</p>`)}</section>`;
}

/** The two ways to enter work times; each row leads to the other one. */
function workTime(page: CallReportView, off: Disabled) {
  const text = LocalizedStrings.MobileClient_Views.CallReportView_WorkTimes_Text;
  const isEditing = page.model.startStopMode === 'edit';
  const toEdit = html`
    <button class="row" id="setEditTime" ?disabled=${off.has('setEditTime')} @click=${() => trySetEditWorkTimeMode(page)}>
      <span class="grow">${text}</span>${icon('edit')}
    </button>`;
  const toStartStop = html`
    <button class="row" id="setStartStop" ?disabled=${off.has('setStartStop')} @click=${() => trySetStartStopWorkTimeMode(page)}>
      <span class="grow">${text}</span>${icon('time')}
    </button>`;
  return html`
    <section class="card work">
      ${isEditing ? toStartStop : setEditWorkTimeState(page) ? toEdit : nothing}
      <fieldset id="startstopWorkTime" ?disabled=${off.has('startstopWorkTime')}>${page.startstopView.el}</fieldset>
    </section>`;
}

function auditRating(page: CallReportView, off: Disabled) {
  const texts = timeTexts();
  return html`
    <details class="card" id="AuditScoreExpander">
      <summary class=${isOutsideDay(page) || isProjected(page) ? 'row soft' : 'row'}>${texts.dlg_CallReport_hdrAuditScore}${icon('next')}</summary>
      <fieldset class="padded" ?disabled=${off.has('AuditScoreExpander')}>
        <label class="field">
          ${texts.dlg_CallReport_lblAuditScoreExplanationContent}
          <select id="AuditRating" ${bind(page.model, 'AuditScore', rating)}>
            <option value=""></option>
            ${RATINGS.map(score => html`<option value=${score}>${score}</option>`)}
          </select>
        </label>
      </fieldset>
    </details>`;
}

function actions(page: CallReportView, off: Disabled) {
  const views = LocalizedStrings.MobileClient_Views;
  const save = (id: 'btnSave' | 'btnSaveDraft' | 'btnSaveQandA', text: string, run: () => unknown, style = '') => html`
    <button id=${id} class=${style} ?disabled=${off.has(id)} @click=${run}>${text}</button>`;
  return html`
    <footer class="actions">
      <button id="btnCancelCallReport" class="back">${LocalizedStrings.MobileClient_Literals.Cancel}</button>
      ${page.SaveOnlyAnswersAllowed ? save('btnSaveQandA', timeTexts().dlg_CallReport_btnSaveQAContent, () => saveAnswers(page)) : nothing}
      ${page.isAssembly ? save('btnSaveDraft', views.CallReportView_AssemblySaveDraft, () => validateCallReport(page, 'Save Draft')) : nothing}
      ${save('btnSave', timeTexts().dlg_CallReport_btnSaveContent, () => validateCallReport(page, 'Save'), 'main')}
    </footer>`;
}

function history(page: CallReportView) {
  if (!UserModel.HasPermission('SL_View_Audit_History')) return nothing;
  const text = timeTexts().dlg_CallReport_btnHistoryContent;
  return html`<button id="btnHistory" @click=${() => openHistory(page)}>${icon('history')}${text}</button>`;
}

const audited = ({ tccAudit }: CallReportView) => html`
  <h2>${timeTexts().dlg_CallReport_hdrAuditedAssignmentSummary}</h2>
  <section class="card padded">${tccAudit}</section>`;

const adminTimes = ({ adminTimeView }: CallReportView, off: Disabled) => html`
  <fieldset id="adminTimes" ?disabled=${off.has('adminTimes')}>${adminTimeView.el}</fieldset>`;

export default (page: CallReportView): TemplateResult => {
  const off = disabledControls(page);
  const isAudit = Boolean(page.tccAudit);
  return html`
    <main class="callreport">
      <section class="card padded">${page.tcc}</section>
      ${isAudit ? audited(page) : nothing}
      ${notices(page)}
      ${history(page)}
      ${workTime(page, off)}
      ${page.sja.get('AdminTimes')?.length ? adminTimes(page, off) : nothing}
      ${isAudit ? auditRating(page, off) : nothing}
      <ul class="card rows" id="myList">${childPages(page, off)}</ul>
    </main>
    ${actions(page, off)}`;
};
