import { html } from 'lit-html';
import { LocalizedStrings } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import { storeCard } from './cards';
import { storePicker } from './picker.tpl';
import type { SelectStoreView } from './select-store';

export default (picker: SelectStoreView) => {
  const texts = LocalizedStrings.MobileClient_Views;
  const field = html`
    <label class="field" for="storeSearch">${texts.SelectStoreView_TypeStoreName}</label>
    <div class="search with-button">
      <input id="storeSearch" autocomplete="off" enterkeyhint="search" @input=${picker.search}>
      <button class="plain" aria-label=${LocalizedStrings.MobileClient_Literals.Clear} @click=${picker.clearText}>
        ${icon('cross')}
      </button>
    </div>`;
  const rows = picker.storeInfo.map(
    store => html`
      <li>
        <label class="row">
          <input type="checkbox" .checked=${store.get('IsSelected')} @change=${() => picker.FilterOption_Changed(store)}>
          ${storeCard(store)}
        </label>
      </li>`,
  );
  return storePicker(picker, texts.AddassignmentView_SelectStore, field, rows);
};
