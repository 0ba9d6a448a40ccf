import { html, nothing, type TemplateResult } from 'lit-html';
import { ifDefined } from 'lit-html/directives/if-defined.js';
import { bind } from '../../lib/bind';
import { UserModel } from '../../models/user';
import { LocalizedStrings } from '../../nls/localized-strings';
import { FormatDate, format } from '../../services/format';
import { type IconName, icon } from '../common/icon';
import { saveAnswers } from './answers';
import { getAssemblyCountLabel } from './assembly';
import type { CallReportView } from './callreport';
import {
  AssemblyItemRequests,
  AssemblyWork,
  followLink,
  KeyRecPO,
  openHistory,
  Signature,
  StoreManagerSignature,
} from './child-pages';
import { type Control, disabledControls, hasQuestions, isOutsideDay, isProjected } from './control-states';
import { validateCallReport } from './save';
import { setEditWorkTimeState, trySetEditWorkTimeMode, trySetStartStopWorkTimeMode } from './work-time-modes';

type Disabled = ReadonlySet<Control>;

const RATINGS = [1, 2, 3, 4, 5];
const rating = {
  toField: (score?: number | null) => String(score ?? ''),
  toRecord: (text: string) => (text ? Number(text) : null),
};

const timeTexts = () => LocalizedStrings['Strings_Kelterra.Controls.TimeAttendance.Silverlight'];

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

const counted = (text: string, count: unknown) => html`${text} <span class="count">(${count})</span>`;

/** How much of it is done; in red while something is missing. */
function progress(text: string, done: number, all: number) {
  const ofAll = format(LocalizedStrings.MobileClient_Views.CallreportView_AssemblyCountLabel_Text, '', '', all);
  return counted(text, html`<span class=${done < all ? 'error' : ''}>${done}</span>${ofAll}`);
}

interface Row {
  id: string;
  picture: IconName;
  text: unknown;
  isDisabled?: boolean;
}

const content = ({ picture, text }: Row, end: unknown = icon('next')) =>
  html`${icon(picture)}<span class="grow">${text}</span>${end}`;

const button = (row: Row, run: (event: Event) => unknown, end?: unknown) => html`
  <li><button class="row" id=${row.id} ?disabled=${row.isDisabled} @click=${run}>${content(row, end)}</button></li>`;

function link(page: CallReportView, row: Row, below: string, isChecked = true) {
  const address = row.isDisabled ? undefined : `#${page.address}/${below}`;
  return html`
    <li>
      <a class="row" id=${row.id} href=${ifDefined(address)} aria-disabled=${row.isDisabled ? 'true' : 'false'}
        role="link" @click=${(event: Event) => followLink(page, event, isChecked)}>${content(row)}</a>
    </li>`;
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

function questions(page: CallReportView, off: Disabled) {
  const text = hasQuestions(page)
    ? LocalizedStrings['Strings_Kelterra.Controls.QandA.Silverlight']
        .Generic_xaml_SurveyControlTemplate_tblkQuestionText
    : LocalizedStrings.MobileClient_Views.CallReportView_NoQuestionsLabel;
  return link(page, { id: 'btnQAndA', picture: 'questions', text, isDisabled: off.has('btnQAndA') }, 'survey');
}

const RAMP_SIGNS = {
  Processing: html`<span class="spinner" role="img" aria-label="Processing"></span>`,
  Active: html`<span class="good" role="img" aria-label="Active">${icon('done')}</span>`,
  Failed: html`<span class="error" role="img" aria-label="Failed">${icon('failed')}</span>`,
};

function cards(page: CallReportView) {
  const { sja } = page;
  const texts = LocalizedStrings.MobileClient_Views;
  const activation = sja.get('CardActivation');
  const receipts = sja.get('CardTransactions')?.getReceiptInfo();
  const name = texts.CallReportView_BtnCardManagement;
  const text = receipts?.HasTransactions ? progress(name, receipts.ReceiptCount, receipts.TransactionCount) : name;
  const ramp = activation.get('RampCardStatus');
  return [
    activation.cardManagementAllowed()
      ? link(page, { id: 'btnCardManagement', picture: 'card', text }, 'cardmanagement', false)
      : nothing,
    ramp
      ? button(
          { id: 'btnRampCardActivation', picture: 'card', text: texts.CallReportView_BtnRampCardActivation },
          page.showRampCardActivationStatus,
          RAMP_SIGNS[ramp],
        )
      : nothing,
  ];
}

function evidence(page: CallReportView, off: Disabled) {
  if (!page.model.get('EvidenceRequired') && !page.model.get('EvidenceAllowed')) return nothing;
  const count = (page.sja.get('EvidenceCount') ?? 0) + page.storedEvidenceCount;
  const text = counted(timeTexts().dlg_CallReport_btnEvidenceContent, count);
  return link(page, { id: 'btnEvidence', picture: 'camera', text, isDisabled: off.has('evidenceli') }, 'evidencelist');
}

function documents(page: CallReportView, off: Disabled) {
  const count = Math.max(0, page.model.get('DocumentCount') || 0);
  const text = counted(LocalizedStrings.MobileClient_Views.CallReportView_DocumentsHeader, count);
  return link(
    page,
    { id: 'btnDocumentCount', picture: 'file', text, isDisabled: off.has('btnDocumentCount') },
    '0/docs',
  );
}

function ownRows(page: CallReportView, off: Disabled) {
  const text = LocalizedStrings.MobileClient_Views.CallReportView_btnSignature;
  const isDisabled = off.has('btnSignature');
  return [
    questions(page, off),
    cards(page),
    evidence(page, off),
    page.sja.jobPropertiesAllowSignature()
      ? button({ id: 'btnSignature', picture: 'signature', text, isDisabled }, () => Signature(page))
      : nothing,
    documents(page, off),
  ];
}

function assemblyRows(page: CallReportView, off: Disabled) {
  const texts = LocalizedStrings.MobileClient_Views;
  const units = getAssemblyCountLabel(page);
  const work = texts.CallReportView_AssemblyWorkLabel;
  const row = (id: Control, picture: IconName, text: unknown, run: () => unknown) =>
    button({ id, picture, text, isDisabled: off.has(id) }, run);
  const requests: Row = {
    id: 'btnAssemblyRequests',
    picture: 'requests',
    text: texts.CallReportView_AssemblyStoreRequestsLabel,
  };
  return [
    cards(page),
    evidence(page, off),
    row('btnAssemblyWork', 'assembly', units ? progress(work, units.done, units.all) : work, () => AssemblyWork(page)),
    button(requests, () => AssemblyItemRequests(page)),
    documents(page, off),
    row('btnStoreManagerSignature', 'signature', texts.CallReportView_StoreManagerSignatureLabel, () =>
      StoreManagerSignature(page),
    ),
    row('btnKeyRecAndPO', 'keyRec', texts.CallReportView_POAndKeyRecLabel, () => KeyRecPO(page)),
  ];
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

export default (page: CallReportView): TemplateResult => {
  const off = disabledControls(page);
  const { tccAudit, model, sja } = page;
  return html`
    <main class="callreport">
      <section class="card padded">${page.tcc}</section>
      ${tccAudit ? html`<h2>${timeTexts().dlg_CallReport_hdrAuditedAssignmentSummary}</h2><section class="card padded">${tccAudit}</section>` : nothing}
      ${notices(page)}
      ${workTime(page, off)}
      ${sja.get('AdminTimes')?.length ? html`<fieldset id="adminTimes" ?disabled=${off.has('adminTimes')}>${page.adminTimeView.el}</fieldset>` : nothing}
      ${model.get('AuditedAssignment') ? auditRating(page, off) : nothing}
      <ul class="card rows" id="myList">${page.isAssembly ? assemblyRows(page, off) : ownRows(page, off)}</ul>
      ${UserModel.HasPermission('SL_View_Audit_History') ? html`<button id="btnHistory" @click=${() => openHistory(page)}>${icon('history')}${timeTexts().dlg_CallReport_btnHistoryContent}</button>` : nothing}
    </main>
    ${actions(page, off)}`;
};
