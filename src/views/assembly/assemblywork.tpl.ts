import { html, nothing } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { AssemblyWorkPage } from './assemblywork';

function buttons(page: AssemblyWorkPage) {
  const { Done, Add, Back } = LocalizedStrings.MobileClient_Literals;
  if (page.disabled && !page.hasfailedSNPhotos) return html`<button class="back main">${Back}</button>`;
  return html`
    ${page.hasfailedSNPhotos ? nothing : html`<button @click=${page.btnAdd_clicked}>${Add}</button>`}
    <button class="main" @click=${page.btnOK_clicked}>${Done}</button>`;
}

export default (page: AssemblyWorkPage) => html`
  <main class="assembly">${page.assemblyItemList.el}</main>
  <footer class="actions">${buttons(page)}</footer>`;
