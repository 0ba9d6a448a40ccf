import { html } from 'lit-html';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import { summaryCard } from '../common/tcc';
import type { AuditAssignmentSelectionView, AuditJob } from './audit-assignment-selection';

export default (page: AuditAssignmentSelectionView) => {
  const texts = timeTexts();
  const job = (auditJob: AuditJob) => html`
    <li>
      <button class="row" @click=${() => page.createAuditJob(auditJob)}>
        ${icon('add')}<span class="grow">${auditJob.JobDescription}</span>
      </button>
    </li>`;
  return html`
    <main class="audits">
      <section class="card padded">${summaryCard(page.model)}</section>
      <h2>${texts.dlg_AuditSelectionAndReview_expCreateNewAudit}</h2>
      <ul class="card rows">${page.auditJobs.map(job)}</ul>
      <h2>${texts.dlg_AuditSelectionAndReview_expExistingAudits}</h2>
      ${page.timeListView.el}
    </main>
    <footer class="actions">
      <button class="back">${LocalizedStrings.MobileClient_Literals.Cancel}</button>
    </footer>`;
};
