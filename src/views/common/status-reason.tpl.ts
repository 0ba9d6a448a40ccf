import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { StatusReasonView } from './status-reason';

const scheduling = () => LocalizedStrings['Strings_Kelterra.Controls.TimeAttendance.Silverlight'];

function explanationLabel({ reason }: StatusReasonView) {
  const texts = scheduling();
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
        <option value="-1">${scheduling().dlg_SkipRequest_ddlStatusReason_Text}</option>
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
