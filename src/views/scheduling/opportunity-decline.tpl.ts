import { html } from 'lit-html';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import type { DeclineOpportunityDialog } from './opportunity-decline';

export default (dialog: DeclineOpportunityDialog) => {
  const texts = timeTexts();
  const { OK, Cancel } = LocalizedStrings.MobileClient_Literals;
  return html`
    <h1 tabindex="-1">${texts.OpportunityContentControl_msgDeclineOpportunity_Title}</h1>
    <p class="message">${texts.OpportunityContentControl_msgDeclineOpportunity}</p>
    <div class="buttons">
      <button class="main" ?disabled=${dialog.isSaving} @click=${dialog.DeclineOpportunity}>${OK}</button>
      <button ?disabled=${dialog.isSaving} @click=${dialog.close}>${Cancel}</button>
    </div>`;
};
