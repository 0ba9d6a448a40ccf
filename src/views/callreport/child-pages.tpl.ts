import { html, nothing } from 'lit-html';
import { ifDefined } from 'lit-html/directives/if-defined.js';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { doneOfAll } from '../common/done-of-all';
import { type IconName, icon } from '../common/icon';
import { getAssemblyCountLabel } from './assembly';
import type { CallReportView } from './callreport';
import {
  AssemblyItemRequests,
  AssemblyWork,
  followLink,
  KeyRecPO,
  Signature,
  StoreManagerSignature,
  showRampCardActivationStatus,
} from './child-pages';
import { type Control, type Disabled, hasQuestions } from './control-states';

const counted = (text: string, count: unknown) => html`${text} <span class="count">(${count})</span>`;

const progress = (text: string, done: number, all: number) => counted(text, doneOfAll(done, all));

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
  const follow = (event: Event) => followLink(page, event, isChecked);
  return html`
    <li>
      <a class="row" id=${row.id} href=${ifDefined(address)} aria-disabled=${row.isDisabled ? 'true' : 'false'}
        role="link" @click=${row.isDisabled ? nothing : follow}>${content(row)}</a>
    </li>`;
}

function questions(page: CallReportView, off: Disabled) {
  const text = hasQuestions(page)
    ? LocalizedStrings['Strings_Kelterra.Controls.QandA.Silverlight']
        .Generic_xaml_SurveyControlTemplate_tblkQuestionText
    : LocalizedStrings.MobileClient_Views.CallReportView_NoQuestionsLabel;
  return link(page, { id: 'btnQAndA', picture: 'questions', text, isDisabled: off.has('btnQAndA') }, 'survey');
}

const RAMP_SIGNS = {
  Processing: ['spinner', nothing],
  Active: ['good', icon('done')],
  Failed: ['error', icon('failed')],
} as const;

function rampSign(status: keyof typeof RAMP_SIGNS) {
  const [tone, picture] = RAMP_SIGNS[status];
  return html`<span class=${tone} role="img" aria-label=${LocalizedStrings.MobileClient_Views[`RampCard_${status}`]}>${picture}</span>`;
}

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
          () => showRampCardActivationStatus(page),
          rampSign(ramp),
        )
      : nothing,
  ];
}

function evidence(page: CallReportView, off: Disabled) {
  if (!page.model.get('EvidenceRequired') && !page.model.get('EvidenceAllowed')) return nothing;
  const count = (page.sja.get('EvidenceCount') ?? 0) + page.storedEvidenceCount;
  const text = counted(timeTexts().dlg_CallReport_btnEvidenceContent, count);
  return link(page, { id: 'evidenceli', picture: 'camera', text, isDisabled: off.has('evidenceli') }, 'evidencelist');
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

/** The ways to the pages below. */
export const childPages = (page: CallReportView, off: Disabled) =>
  page.isAssembly ? assemblyRows(page, off) : ownRows(page, off);
