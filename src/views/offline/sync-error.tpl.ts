import { html, nothing } from 'lit-html';
import { markup } from '../../lib/markup';
import { LocalizedStrings } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import type { SyncErrPage } from './sync-error';

export default (page: SyncErrPage) => {
  const texts = LocalizedStrings.MobileClient_Views;
  if (!page.collection.length) {
    return html`
      <main>
        <h1>${texts.SyncErrView_AssignmentsWithErrors}</h1>
        <section class="card notice">
          ${icon('done')}
          <p role="status">${markup(texts.SyncErrView_AssignmentUploadConflictsResolved)}</p>
        </section>
      </main>`;
  }
  return html`
    <main>
      <h1>${texts.SyncErrView_AssignmentsWithErrors}</h1>
      <p>${texts.SyncErrView_AssignmentUploadsHaveConflicts}</p>
      ${page.list.el}
    </main>
    <footer class="actions">
      ${page.isTriedAgain ? html`<a class="button main" href="#offline">${LocalizedStrings.MobileClient_Literals.GoOnline}</a>` : nothing}
      <button class="stop" ?disabled=${page.isDiscarding} @click=${page.discard}>${texts.SyncErrView_DiscardUnresolvedUpdates}</button>
    </footer>`;
};
