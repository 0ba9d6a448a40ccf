import { html } from 'lit-html';
import { bind } from '../../lib/bind';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { summaryCard } from '../common/tcc';
import type { TimeOffDialog } from './timeoff';

const REASON_MAX_LENGTH = 2000;

export default (page: TimeOffDialog) => {
  const { OK, Cancel } = LocalizedStrings.MobileClient_Literals;
  const { dlg_BlackOut_lblReasonContent: reason } = timeTexts();
  return html`
    <main>
      <section class="card padded">${summaryCard(page.timeoffmodel)}</section>
      <section class="card padded">${page.period.el}</section>
      <section class="card padded">
        <label class="field">
          ${reason}
          <textarea rows="3" maxlength=${REASON_MAX_LENGTH} ?disabled=${page.isReadOnly} ${bind(page.model, 'Reason')}></textarea>
        </label>
      </section>
    </main>
    <footer class="actions">
      <button @click=${() => page.cancel()}>${Cancel}</button>
      <button class="main" ?disabled=${page.isReadOnly || page.isBusy} @click=${page.btnOK_clicked}>${OK}</button>
    </footer>`;
};
