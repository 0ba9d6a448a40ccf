import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { FilterView } from './filter';

export default (dialog: FilterView) => html`
  <h1 tabindex="-1">${dialog.options.dataPlaceHolder}</h1>
  <input aria-label=${dialog.options.dataPlaceHolder} autocomplete="off" @input=${dialog.search}>
  <div class="card rows" ?hidden=${dialog.entries.length === 0}>
    ${dialog.entries.map(entry => html`<button class="row" @click=${() => dialog.choose(entry)}>${entry.text}</button>`)}
  </div>
  <div class="buttons">
    <button @click=${() => dialog.close()}>${LocalizedStrings.MobileClient_Literals.Cancel}</button>
  </div>`;
