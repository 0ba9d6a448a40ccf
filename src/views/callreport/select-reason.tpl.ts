import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { SelectReasonView } from './select-reason';

function explanationLabel({ reason }: SelectReasonView) {
  const texts = LocalizedStrings['Strings_Kelterra.Controls.TimeAttendance.Silverlight'];
  if (!reason) return texts.dlg_SkipRequest_lblExplanationContent;
  return reason.RequiresExplanation
    ? texts.dlg_SkipRequest_lblExplanationRequiredContent
    : texts.dlg_SkipRequest_lblExplanationOptionalContent;
}

export default (dialog: SelectReasonView) => {
  const texts = LocalizedStrings['Strings_Kelterra.Controls.TimeAttendance.Silverlight'];
  const views = LocalizedStrings.MobileClient_Views;
  return html`
    <h1 tabindex="-1">${views.IncrementalTask_SkipIncrementalTitle}</h1>
    <label class="field">
      ${views.IncrementalTask_SkipReason}
      <select @change=${dialog.chooseReason}>
        <option value="-1">${texts.dlg_SkipRequest_ddlStatusReason_Text}</option>
        ${dialog.reasons.map(({ PK, Description }) => html`<option value=${PK}>${Description}</option>`)}
      </select>
    </label>
    <label class="field">
      ${explanationLabel(dialog)}
      <textarea id="reasonText" rows="3" maxlength="255" @input=${dialog.explain}></textarea>
    </label>
    <div class="buttons">
      <button class="main" ?disabled=${!dialog.isComplete} @click=${dialog.saveSkipIncremnetalTask}>OK</button>
      <button @click=${dialog.cancel}>${texts.dlg_SkipRequest_btnCancelContent}</button>
    </div>`;
};
