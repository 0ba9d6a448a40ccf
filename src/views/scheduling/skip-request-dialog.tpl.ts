import { html, nothing } from 'lit-html';
import { timeTexts } from '../../nls/localized-strings';
import { summaryCard } from '../common/tcc';
import type { SkipRequestDialog } from './skip-request-dialog';

export default ({ mode, model, choice, confirm, cancel }: SkipRequestDialog) => {
  const texts = timeTexts();
  return html`
    <h1 tabindex="-1">${texts[`dlg_SkipRequest_hdrSkip${mode}Text`]}</h1>
    ${model ? summaryCard(model) : nothing}
    ${choice?.el}
    <div class="buttons">
      <button class="main" ?disabled=${!choice?.isComplete} @click=${confirm}>${texts[`dlg_SkipRequest_btnOKContent_${mode}Skip`]}</button>
      <button @click=${cancel}>${texts.dlg_SkipRequest_btnCancelContent}</button>
    </div>`;
};
