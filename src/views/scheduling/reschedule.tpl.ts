import { html, nothing } from 'lit-html';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { summaryCard } from '../common/tcc';
import type { RescheduleDialog } from './reschedule';

const audited = ({ AuditedAssignment }: RescheduleDialog) => html`
  <h2>${timeTexts().dlg_Reschedule_lblAuditedAssignmentText}</h2>
  ${
    Number(AuditedAssignment?.id) > 0
      ? html`<section class="card padded">${summaryCard(AuditedAssignment as never, { DisplayEmployeeName: true })}</section>`
      : nothing
  }`;

export default (page: RescheduleDialog) => {
  const { sjamodel } = page;
  const words = LocalizedStrings.MobileClient_Literals;
  return html`
    <main>
      <section class="card padded">${summaryCard(sjamodel.original ?? sjamodel)}</section>
      ${sjamodel.get('JobInfo')?.get('SchedulingMode') === 'MgrAudit' ? audited(page) : nothing}
      <section class="card padded">${page.picker.el}</section>
      ${page.schedule.el}
    </main>
    <footer class="actions">
      <button class="back">${words.Cancel}</button>
      <button class="main" ?disabled=${page.isBusy} @click=${page.btnReschedule_clicked}>${words.OK}</button>
    </footer>`;
};
