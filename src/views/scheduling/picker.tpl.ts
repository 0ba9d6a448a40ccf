import { html, type TemplateResult } from 'lit-html';
import { live } from 'lit-html/directives/live.js';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { PickerView } from './picker';
import type { StorePickerView } from './store-picker';

export const waiting = ({ isLoading }: PickerView) => html`
  <span class="spinner" role="img" aria-label=${LocalizedStrings.MobileClient_Literals.Loading} ?hidden=${!isLoading}></span>`;

/** The frame of both popups that find stores, around what is typed or pasted and the rows that were found. */
export function storePicker(picker: StorePickerView, title: string, field: TemplateResult, rows: TemplateResult[]) {
  const texts = LocalizedStrings.MobileClient_Views;
  return html`
    <h1 tabindex="-1">${title}</h1>
    ${field}
    <p class="soft" role="status" ?hidden=${!picker.countText}>${picker.countText}</p>
    <ul class="card rows limited" ?hidden=${rows.length === 0}>${rows}</ul>
    ${waiting(picker)}
    <label class="check">
      <input type="checkbox" .checked=${live(picker.isRestricted)} @change=${picker.restrictionChanged}>
      ${texts.SelectStoreView_RestrictToMyStores}
    </label>
    <div class="buttons">
      <button class="main" ?disabled=${picker.storesToAdd.length === 0} @click=${picker.addStores_Clicked}>
        ${texts.SelectStoreView_btnAddStores}
      </button>
      <button ?disabled=${!picker.selectJobNo} @click=${picker.Clear_clicked}>${texts.SelectStoreView_ShowAllStores}</button>
      <button @click=${() => picker.close()}>${LocalizedStrings.MobileClient_Literals.Cancel}</button>
    </div>`;
}
