import { html, nothing } from 'lit-html';
import { markup } from '../../lib/markup';
import { AppModel } from '../../models/app';
import { LocalizedStrings } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import type { OfflinePage } from './offline';

const downloadOption = (page: OfflinePage) => html`
  <div class="card">
    <label class="row">
      <span class="grow">${LocalizedStrings.MobileClient_Views.OfflineView_lblDocuments}</span>
      <input type="checkbox" .checked=${AppModel.get('DownloadFiles') === true} @change=${page.chooseDocuments}>
    </label>
  </div>`;

function note() {
  const { Note, Colon } = LocalizedStrings.MobileClient_Literals;
  return html`<p class="soft">${Note}${Colon} ${LocalizedStrings.MobileClient_Views.OfflineView_NoteforStartStopWorkitems}</p>`;
}

export default (page: OfflinePage) => {
  const { GoOffline, GoOnline } = LocalizedStrings.MobileClient_Literals;
  const texts = LocalizedStrings.MobileClient_Views;
  const { online, isToggleInProcess } = page;
  return html`
    <main class="offline">
      <section class="card notice">
        ${icon(online ? 'cloud' : 'offline')}
        <h1>${online ? texts.OfflineView_OnlineStateNotification : texts.OfflineView_OfflineStateNotification}</h1>
        <progress aria-labelledby="sync-status" .value=${page.progress} ?hidden=${!isToggleInProcess}></progress>
        <p id="sync-status" role="status" class=${isToggleInProcess ? 'running' : nothing}><strong>${markup(page.status)}</strong></p>
      </section>
      ${online && !isToggleInProcess ? downloadOption(page) : nothing}
      ${page.isNoteShown ? note() : nothing}
    </main>
    <footer class="actions">
      <button class="main" ?disabled=${isToggleInProcess} @click=${page.toggle}>${online ? GoOffline : GoOnline}</button>
    </footer>`;
};
