import { html, nothing } from 'lit-html';
import { isApp } from '../../device/platform';
import { LocalizedStrings } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import type { AddAssemblyWorkPage } from './addassemblywork';

export default (page: AddAssemblyWorkPage) => {
  const { AddAssemblyWorkView_Title, AddAssemblyWorkView_ScanUPC } = LocalizedStrings.MobileClient_Views;
  return html`
    <main class="assembly">
      <div class="find">
        <label class="search">
          ${icon('search')}
          <input
            type="search"
            aria-label=${AddAssemblyWorkView_Title}
            autocomplete="off"
            enterkeyhint="search"
            @input=${page.search}
          >
        </label>
        ${isApp() ? html`<button @click=${page.scanUPC}>${icon('scan')}${AddAssemblyWorkView_ScanUPC}</button>` : nothing}
      </div>
      ${page.assemblyItemList.el}
    </main>
    <footer class="actions">
      <button class="main" @click=${page.btnOK_clicked}>${page.doneLabel}</button>
    </footer>`;
};
