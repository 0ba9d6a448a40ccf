import { html, nothing } from 'lit-html';
import { bind } from '../../lib/bind';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { icon } from './icon';
import type { JustificationDialog } from './justification-dialog';

const reasonNumber = {
  toField: (reason?: number) => (reason && reason > 0 ? String(reason) : ''),
  toRecord: Number,
};

function explanationLabel({ isReasonChosen, isExplanationRequired }: JustificationDialog) {
  const texts = LocalizedStrings['Strings_Mossgrave.Wendlecore.Connect.Silverlight'];
  if (!isReasonChosen) return texts.JustificationControl_lblExplanation_Text;
  return isExplanationRequired
    ? texts.JustificationControl_lblExplanationRequired_Text
    : texts.JustificationControl_lblExplanationOptional_Text;
}

const explanation = (dialog: JustificationDialog) => html`
  <label class="field">
    ${explanationLabel(dialog)}
    <textarea maxlength="2000" ?required=${dialog.isExplanationRequired} ${bind(dialog.model, 'Explanation')}></textarea>
  </label>
  <button @click=${dialog.showEvidence}>
    ${icon('attach')}
    ${timeTexts().dlg_CallReport_btnEvidenceContent}
    (${dialog.evidence.length})
  </button>`;

export default (dialog: JustificationDialog) => {
  const { header, question, disclaimer, footnote, isExplained } = dialog.texts;
  const { OK, Cancel } = LocalizedStrings.MobileClient_Literals;
  return html`
    <h1 tabindex="-1">${header}</h1>
    <label class="field">
      ${question}
      <select ${bind(dialog.model, 'JustificationReasonNo', reasonNumber)}>
        <option value="">${LocalizedStrings.DesktopClient_Views.Justification_PlaceHolder_Text}</option>
        ${dialog.reasons.map(reason => html`<option value=${reason.JustificationReasonNo}>${reason.Description}</option>`)}
      </select>
    </label>
    ${isExplained ? explanation(dialog) : nothing}
    ${
      disclaimer
        ? html`<div class="disclaimer" tabindex="0">${disclaimer}${footnote ? html`<small>${footnote}</small>` : nothing}</div>`
        : nothing
    }
    <div class="buttons">
      <button class="main" ?disabled=${!dialog.isComplete} @click=${dialog.accept}>${OK}</button>
      <button @click=${dialog.cancel}>${Cancel}</button>
    </div>`;
};
