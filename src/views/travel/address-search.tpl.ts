import { html, nothing } from 'lit-html';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import { type AddressKind, type PickerName, pickersOf, pickerTexts } from './address-filters';
import type { AddressSearchView } from './address-search';
import './travel.css';

const FORM = 'addressFilters';

function tabs(page: AddressSearchView) {
  const { AddressSearchView_FilterTab, AddressSearchView_ResultsTab } = LocalizedStrings.MobileClient_Views;
  const tab = (label: string, isResults: boolean) => html`
    <button role="tab" aria-selected=${page.viewingResultsTab === isResults} @click=${() => page.showTab(isResults)}>${label}</button>`;
  return html`
    <nav><div class="tabs halves" role="tablist">
      ${tab(AddressSearchView_FilterTab, false)} ${tab(AddressSearchView_ResultsTab, true)}
    </div></nav>`;
}

function kinds(page: AddressSearchView) {
  const texts = timeTexts();
  const labels: [AddressKind, string][] = [
    ['Home', texts.dlg_AddressSearch_optMyHomeContent],
    ['Employee', texts.dlg_AddressSearch_optEmployeeHomeContent],
    ['Store', texts.dlg_AddressSearch_optStoreContent],
    ['Hotel', texts.dlg_AddressSearch_optHotelContent],
    ['Private', texts.dlg_AddressSearch_optPrivateContent],
  ];
  return html`
    <select aria-label=${LocalizedStrings.MobileClient_Views.AddressSearchView_FilterTab} @change=${page.kindChanged}>
      ${labels.map(([kind, label]) => html`<option value=${kind}>${label}</option>`)}
    </select>`;
}

/** The fields keep what was typed while another kind of address hides them. */
function fields(page: AddressSearchView) {
  const texts = timeTexts();
  const field = (name: string, label: string) =>
    html`<label class="field">${label}<input name=${name} autocomplete="off"></label>`;
  return html`
    <form
      id=${FORM} class="form" ?hidden=${!pickersOf[page.kind]}
      @submit=${(event: Event) => {
        event.preventDefault();
        void page.populateResults();
      }}
    >
      ${field('name', texts.dlg_AddressSearch_lblNameContent)}
      ${field('address', texts.dlg_AddressSearch_lblAddressContent)}
      ${field('city', texts.dlg_AddressSearch_lblCityContent)}
      <div class="columns">
        <label class="field">
          ${texts.dlg_AddressSearch_lblStateContent}
          <select name="state"><option></option>${page.states.map(({ State }) => html`<option>${State}</option>`)}</select>
        </label>
        ${field('postalCode', texts.dlg_AddressSearch_lblZipContent)}
      </div>
    </form>`;
}

function picker(page: AddressSearchView, name: PickerName) {
  const { label } = pickerTexts()[name];
  const text = page.organisation.choices[name]?.text;
  const { Clear } = LocalizedStrings.MobileClient_Literals;
  return html`
    <div class="field">
      <span aria-hidden="true">${label}</span>
      <div class="picker">
        <button aria-label=${`${label} ${text ?? ''}`} @click=${() => page.pick(name)}>${text ?? icon('search')}</button>
        <button class="plain" aria-label=${`${Clear} ${label}`} ?disabled=${!text} @click=${() => page.clear(name)}>
          ${icon('cross')}
        </button>
      </div>
    </div>`;
}

function ownAddresses(page: AddressSearchView) {
  const { Add, Edit } = LocalizedStrings.MobileClient_Literals;
  return html`
    <div class="columns">
      <button @click=${page.addAddress}>${icon('add')} ${Add}</button>
      <button ?disabled=${!page.mayEdit} @click=${page.editAddress}>${icon('edit')} ${Edit}</button>
    </div>`;
}

function mainButton(page: AddressSearchView) {
  const texts = timeTexts();
  if (!page.viewingResultsTab) {
    return html`<button class="main" form=${FORM}>${texts.dlg_AddressSearch_btnDisplayContent}</button>`;
  }
  const isOff = page.isLeaving || !page.list.selected;
  return html`
    <button class="main" ?disabled=${isOff} @click=${page.SelectAddress}>${texts.dlg_AddressSearch_btnSelectContent}</button>`;
}

export default (page: AddressSearchView) => {
  const { viewingResultsTab } = page;
  const pickers = pickersOf[page.kind] ?? [];
  return html`
    ${tabs(page)}
    <main ?hidden=${viewingResultsTab}>
      <section class="card padded">
        ${kinds(page)} ${fields(page)} ${pickers.map(name => picker(page, name))}
      </section>
    </main>
    <main ?hidden=${!viewingResultsTab}>
      ${page.viewingPrivateAddresses ? ownAddresses(page) : nothing} ${page.list.el}
    </main>
    <footer class="actions">
      <button ?disabled=${page.isLeaving} @click=${page.cancel}>${LocalizedStrings.MobileClient_Literals.Cancel}</button>
      ${mainButton(page)}
    </footer>`;
};
