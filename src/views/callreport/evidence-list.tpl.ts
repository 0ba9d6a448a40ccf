import { html, nothing } from 'lit-html';
import type { EvidenceModel } from '../../models/evidence';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { FormatDate } from '../../services/format';
import { icon } from '../common/icon';
import type { EvidenceListPage } from './evidence-list';

function details({ attributes }: EvidenceModel) {
  const { Yes, No, Colon } = LocalizedStrings.MobileClient_Literals;
  const { StoreStamped, EvidenceStatus, StoreSigned, DateSigned, DateEntered, EnteredBy } = attributes;
  const texts = timeTexts();
  const lines = [
    [texts.dlg_Evidence_hdrStampedText, StoreStamped ? Yes : No],
    [texts.dlg_Evidence_hdrEvidenceStatusText, EvidenceStatus],
    [texts.dlg_Evidence_hdrSignedText, StoreSigned ? Yes : No],
    [texts.dlg_Evidence_hdrDateSignedText, DateSigned && FormatDate(DateSigned)],
    [texts.dlg_Evidence_hdrDateEnteredText, DateEntered && FormatDate(DateEntered)],
    [texts.dlg_Evidence_hdrEnteredByText, EnteredBy],
  ];
  return lines
    .filter(([, value]) => value != null)
    .map(([label, value]) => html`<small>${label}${Colon} ${value}</small>`);
}

function file(page: EvidenceListPage, evidence: EvidenceModel) {
  const { FileName = '', PageNumber } = evidence.attributes;
  if (page.isOnDevice) {
    return html`<strong>${LocalizedStrings.MobileClient_Views.AddEvidenceMenuView_PendingUpload}</strong><br>${FileName.replace(/^.*\//, '')}`;
  }
  const text = `${FileName} (${timeTexts().dlg_Evidence_hdrPageText}${PageNumber})`;
  return html`<button class="plain link" @click=${() => page.open(evidence)}>${text}</button>`;
}

const item = (page: EvidenceListPage, evidence: EvidenceModel) => html`
  <li class="row">
    <span class="grow">${file(page, evidence)}${details(evidence)}</span>
    ${
      evidence.get('Locked') === true
        ? nothing
        : html`
          <button class="plain" aria-label=${LocalizedStrings.MobileClient_Literals.Delete}
            @click=${() => page.deleteEvidence(evidence)}>${icon('remove')}</button>`
    }
  </li>`;

function notice(page: EvidenceListPage) {
  const { EvidenceListView_NoEvidence, EvidenceListView_OfflineMessage } = LocalizedStrings.MobileClient_Views;
  if (page.isOnDevice) return html`<p>${EvidenceListView_OfflineMessage}</p>`;
  return page.isEmptinessTold ? html`<p>${EvidenceListView_NoEvidence}</p>` : nothing;
}

export default (page: EvidenceListPage) => {
  const { Add, Back } = LocalizedStrings.MobileClient_Literals;
  return html`
    <main>
      ${notice(page)}
      <ul id="ulMyEvidenceList" class="card rows evidence" ?hidden=${!page.collection.length}>
        ${page.collection.models.map(evidence => item(page, evidence))}
      </ul>
    </main>
    <footer class="actions">
      <button id="btnEvidenceBack" class="back" @click=${() => reportButton('Evidence List', 'Back')}>${Back}</button>
      <button id="btnAddNewEvidence" class="main" aria-label=${Add} @click=${page.addEvidence}>${icon('add')}</button>
    </footer>`;
};
