import { html } from 'lit-html';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { summaryCard } from '../common/tcc';
import type { DeclineOpportunityReasonDialog } from './opportunity-decline-reason';

export default (dialog: DeclineOpportunityReasonDialog) => {
  const texts = timeTexts();
  const { OK, Cancel } = LocalizedStrings.MobileClient_Literals;
  const { choice, isSaving } = dialog;
  return html`
    <h1 tabindex="-1">${texts.OpportunityContentControl_msgDeclineOpportunity_Title}</h1>
    ${summaryCard(dialog.model)}
    ${choice?.el}
    <div class="buttons">
      <button class="main" ?disabled=${isSaving || !choice?.isComplete} @click=${dialog.saveDeclineRequest}>${OK}</button>
      <button ?disabled=${isSaving} @click=${dialog.close}>${Cancel}</button>
    </div>`;
};
