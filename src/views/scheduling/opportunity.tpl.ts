import { html, nothing } from 'lit-html';
import { ifDefined } from 'lit-html/directives/if-defined.js';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import { summaryCard } from '../common/tcc';
import type { OpportunityView } from './opportunity';
import { warningText } from './opportunity-pay';

function documents({ model, documentsRoute }: OpportunityView) {
  const count = Math.max(0, model.get('DocumentCount') || 0);
  return html`
    <div class="card">
      <a class="row" role="link" href=${ifDefined(count ? `#${documentsRoute}` : undefined)} aria-disabled=${!count}>
        ${icon('file')}
        <span class="grow">
          ${LocalizedStrings.MobileClient_Views.CallReportView_DocumentsHeader} <span class="soft">(${count})</span>
        </span>
        ${icon('next')}
      </a>
    </div>`;
}

export default (page: OpportunityView) => {
  const texts = timeTexts();
  const { model, isStopped, isBusy } = page;
  const pay = warningText(model);
  return html`
    <main>
      <section class="card padded">${summaryCard(model)}</section>
      ${pay ? html`<p class="error">${pay}</p>` : nothing}
      <section class="card padded">${page.picker.el}</section>
      ${documents(page)}
    </main>
    <footer class="actions">
      <button class="back">${LocalizedStrings.MobileClient_Literals.Cancel}</button>
      <button ?disabled=${isBusy} @click=${page.declineOpportunity}>${texts.dlg_Opportunity_btnDeclineContent}</button>
      <button class="main" ?disabled=${isBusy || isStopped} @click=${page.validateAndAccept}>${texts.dlg_Opportunity_btnAcceptContent}</button>
    </footer>`;
};
