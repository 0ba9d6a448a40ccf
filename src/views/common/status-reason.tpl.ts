import { html } from 'lit-html';
import { timeTexts } from '../../nls/localized-strings';
import type { StatusReasonView } from './status-reason';

function explanationLabel({ reason }: StatusReasonView) {
  const texts = timeTexts();
  if (!reason) return texts.dlg_SkipRequest_lblExplanationContent;
  return reason.RequiresExplanation
    ? texts.dlg_SkipRequest_lblExplanationRequiredContent
    : texts.dlg_SkipRequest_lblExplanationOptionalContent;
}

export default (view: StatusReasonView) => {
  const { label, reasons, StatusReasonNo, StatusReason } = view.options;
  return html`
    <label class="field">
      ${label}
      <select @change=${view.chooseReason}>
        <option value="-1">${timeTexts().dlg_SkipRequest_ddlStatusReason_Text}</option>
        ${reasons.map(
          ({ PK, Description }) =>
            html`<option value=${PK} ?selected=${String(PK) === String(StatusReasonNo)}>${Description}</option>`,
        )}
      </select>
    </label>
    <label class="field">
      ${explanationLabel(view)}
      <textarea rows="3" maxlength="255" .value=${StatusReason ?? ''} @input=${view.explain}></textarea>
    </label>`;
};
