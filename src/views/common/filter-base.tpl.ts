import { html, nothing } from 'lit-html';
import { repeat } from 'lit-html/directives/repeat.js';
import { LocalizedStrings } from '../../nls/localized-strings';
import type { FilterBaseView, PagedRow } from './filter-base';
import { highlightFilterText } from './highlight';
import { icon } from './icon';

type Picker = FilterBaseView;

function columnLine({ options: { multiColumn } }: Picker, row: PagedRow) {
  if (!multiColumn) return nothing;
  const columns = multiColumn.map(({ name, description }) => `${description}: ${row[name] ?? ''}`);
  return html`<small class="soft">${columns.join(' | ')}</small>`;
}

export const rowList = (picker: Picker, rows: PagedRow[]) =>
  rows.map(
    row => html`
      <button class="row" aria-pressed="false" @click=${(event: Event) => picker.select(row, event.currentTarget as Element)}>
        <span class="grow">${highlightFilterText(picker.filterText, row.Label)}${columnLine(picker, row)}</span>
      </button>`,
  );

function inactiveBoxes(picker: Picker) {
  if (!picker.options.allowInactiveOptions) return nothing;
  const texts = LocalizedStrings['Strings_Kelterra.Controls.Silverlight'];
  const box = (label: string, name: 'showsInactiveUsers' | 'showsInactiveReps') => {
    const change = (event: Event) => {
      picker[name] = (event.target as HTMLInputElement).checked;
      void picker.fetchRows();
    };
    return html`<label class="check"><input type="checkbox" @change=${change}>${label}</label>`;
  };
  return html`
    <div class="inactive">
      ${box(texts.EmployeeComboBoxControl_chkInActiveUsersContent, 'showsInactiveUsers')}
      ${box(texts.EmployeeComboBoxControl_chkInActiveRepsContent, 'showsInactiveReps')}
    </div>`;
}

/** For a finger that slides along the edge; whoever cannot slide has the search. */
function letterIndex(picker: Picker) {
  const touch = (event: PointerEvent) => {
    const touched = document.elementFromPoint(event.clientX, event.clientY)?.closest('.letters > span');
    if (!touched || !(event.buttons & 1)) return;
    event.preventDefault();
    void picker.selectCharacter(touched.textContent);
  };
  const letters = [...LocalizedStrings.MobileClient_Views.Filter_CharacterPicker_Characters.toUpperCase()];
  return html`
    <div class="letters" aria-hidden="true" @pointerdown=${touch} @pointermove=${touch}>
      ${letters.map(letter => html`<span>${letter}</span>`)}
    </div>`;
}

/** A new element for each letter, so that its fading starts anew. */
const bubble = ({ lastSelectedCharacter, endBubble }: Picker) =>
  repeat(
    lastSelectedCharacter ? [lastSelectedCharacter] : [],
    letter => letter,
    letter => html`<div class="bubble" aria-hidden="true" @animationend=${endBubble}>${letter}</div>`,
  );

function searchField(picker: Picker) {
  const { dataPlaceHolder } = picker.options;
  const leave = (event: KeyboardEvent) => {
    if (event.key === 'Enter') (event.target as HTMLElement).blur(); // closes the keyboard
  };
  return html`
    <div class="search with-button">
      <input aria-label=${dataPlaceHolder} autocomplete="off" enterkeyhint="search" @input=${picker.searchGo} @keydown=${leave}>
      <button
        class="plain"
        aria-label=${LocalizedStrings.MobileClient_Literals.Clear}
        ?hidden=${!picker.typedText}
        @click=${picker.clearText}
      >${icon('cross')}</button>
    </div>`;
}

export default (picker: Picker) => {
  const { OK, Cancel } = LocalizedStrings.MobileClient_Literals;
  return html`
    <h1 tabindex="-1">${picker.options.dataPlaceHolder}</h1>
    ${searchField(picker)}
    ${inactiveBoxes(picker)}
    <div class=${picker.isBusy ? 'found busy' : 'found'} aria-busy=${picker.isBusy}>
      ${picker.list} ${letterIndex(picker)} ${bubble(picker)}
    </div>
    <div class="buttons side-by-side">
      <button class="main" ?disabled=${!picker.selectedDataItem} @click=${picker.accept}>${OK}</button>
      <button @click=${() => picker.close()}>${Cancel}</button>
    </div>`;
};
