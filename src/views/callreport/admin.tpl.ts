import { html, nothing } from 'lit-html';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import type { adminView } from './admin';
import { isProjected } from './control-states';
import { validateCallReport } from './save-admin';

const audited = ({ tccAudit }: adminView) => html`
  <h2>${timeTexts().dlg_CallReport_hdrAuditedAssignmentSummary}</h2>
  <section class="card padded">${tccAudit}</section>`;

export default (page: adminView) => {
  const isUnassigned = isProjected(page);
  return html`
    <main class="admin">
      <section class="card padded">${page.tcc}</section>
      ${page.tccAudit ? audited(page) : nothing}
      ${isUnassigned ? html`<p class="error">${LocalizedStrings.MobileClient_Views.AdminView_CannotEditProjectedSJA}</p>` : nothing}
      <fieldset id="adminTimes" ?disabled=${isUnassigned}>${page.adminTimeView.el}</fieldset>
    </main>
    <footer class="actions">
      <button id="btnCancelAdmin" @click=${page.cancelAdmin}>${LocalizedStrings.MobileClient_Literals.Cancel}</button>
      <button id="btnSave" class="main" ?disabled=${page.isFrozen || !page.changesPending} @click=${() => validateCallReport(page)}>
        ${timeTexts().dlg_CallReport_btnSaveContent}
      </button>
    </footer>`;
};
