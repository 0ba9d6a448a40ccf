import { html, nothing } from 'lit-html';
import type { JustificationEvidenceModel } from '../../models/justification-evidence';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { FormatDate } from '../../services/format';
import { icon } from './icon';
import type { JustificationEvidenceListPage } from './justification-evidence';

const detail = (label: string, value: string) =>
  value ? html`<small>${label}${LocalizedStrings.MobileClient_Literals.Colon} ${value}</small>` : nothing;

function item(dialog: JustificationEvidenceListPage, evidence: JustificationEvidenceModel) {
  const { FileName = '', DateEntered, EnteredBy = '' } = evidence.attributes;
  const texts = timeTexts();
  return html`
    <li class="row">
      <span class="grow">
        <button class="plain link" @click=${() => dialog.open(evidence)}>${FileName.replace(/^.*\\/, '')}</button>
        ${detail(texts.dlg_Evidence_hdrDateEnteredText, DateEntered ? FormatDate(DateEntered) : '')}
        ${detail(texts.dlg_Evidence_hdrEnteredByText, EnteredBy)}
      </span>
      <button class="plain" aria-label=${LocalizedStrings.MobileClient_Literals.Delete} @click=${() => dialog.delete(evidence)}>
        ${icon('remove')}
      </button>
    </li>`;
}

export default (dialog: JustificationEvidenceListPage) => {
  const { OK, Cancel, Add } = LocalizedStrings.MobileClient_Literals;
  return html`
    <h1 tabindex="-1">${timeTexts().dlg_Evidence_hdrEvidenceText}</h1>
    <button aria-label=${Add} @click=${dialog.add}>${icon('add')}</button>
    <ul class="rows evidence">${dialog.collection.models.map(evidence => item(dialog, evidence))}</ul>
    <div class="buttons">
      <button class="main" ?disabled=${!dialog.isChanged} @click=${dialog.accept}>${OK}</button>
      <button @click=${dialog.cancel}>${Cancel}</button>
    </div>`;
};
