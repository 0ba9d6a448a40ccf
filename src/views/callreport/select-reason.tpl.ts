import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { SelectReasonView } from './select-reason';

export default (dialog: SelectReasonView) => {
  const { OK, Cancel } = LocalizedStrings.MobileClient_Literals;
  return html`
    <h1 tabindex="-1">${LocalizedStrings.MobileClient_Views.IncrementalTask_SkipIncrementalTitle}</h1>
    ${dialog.choice.el}
    <div class="buttons">
      <button class="main" ?disabled=${!dialog.choice.isComplete} @click=${dialog.saveSkipIncremnetalTask}>${OK}</button>
      <button @click=${dialog.cancel}>${Cancel}</button>
    </div>`;
};
