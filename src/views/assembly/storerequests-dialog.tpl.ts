import { html, nothing } from 'lit-html';
import { repeat } from 'lit-html/directives/repeat.js';
import type { StoreRequest } from '../../models/callreport';
import { LocalizedStrings } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import { COUNTS, type StoreRequestsDialog } from './storerequests-dialog';

type Category = StoreRequestsDialog['categories'][number];

const counts = (row: Category | StoreRequest) => COUNTS.map(name => html`<span class="count">${row[name]}</span>`);

/** A row that was scrolled past comes into view before it closes, so that the user stays at its place. */
function keepInView(event: Event) {
  const category = (event.currentTarget as HTMLElement).parentElement as HTMLDetailsElement;
  const table = category.parentElement as HTMLElement;
  const heading = table.firstElementChild as HTMLElement;
  const top = category.offsetTop - heading.offsetHeight;
  if (category.open && top < table.scrollTop) table.scrollTop = top;
}

const categoryRows = (category: Category) => html`
  <details>
    <summary class="requests-row" @click=${keepInView}>
      <span class="name">${icon('next')}${category.Category}</span>${counts(category)}
    </summary>
    ${category.Requests.map(
      request => html`
        <div class="requests-row">
          <span class="name">${request.SKUDescription}<small class="soft">${request.SKU}</small></span>${counts(request)}
        </div>`,
    )}
  </details>`;

function heading() {
  const texts = LocalizedStrings.MobileClient_Views;
  const columns = [
    texts.StoreRequestView_GridColumn_OH,
    texts.StoreRequestView_GridColumn_A,
    texts.StoreRequestView_GridColumn_R,
    texts.StoreRequestView_GridColumn_B,
  ];
  return html`
    <div class="requests-row heading">
      <span class="name">Category</span>${columns.map(column => html`<span class="count">${column}</span>`)}
    </div>`;
}

function failure(dialog: StoreRequestsDialog) {
  if (!dialog.hasFailed) return nothing;
  const texts = LocalizedStrings.MobileClient_Views;
  return html`
    <p class="error" role="alert">${texts.StoreRequestView_DataFetchError_Text}</p>
    <button class="main" @click=${dialog.refresh}>${texts.StoreRequestView_RefreshButton_Text}</button>`;
}

export default (dialog: StoreRequestsDialog) => {
  const texts = LocalizedStrings.MobileClient_Views;
  const { categories } = dialog;
  return html`
    <h1 tabindex="-1">${texts.StoreRequestView_HeaderText}</h1>
    <div class="options">
      <label class="check">
        <input type="checkbox" @change=${dialog.bindRequestData}>${texts.StoreRequestView_RequestsOnlyLabel}
      </label>
      <small class="soft legend">
        <span>${texts.StoreRequestView_OnHandLabel}</span><span>${texts.StoreRequestView_AssembledLabel}</span>
        <span>${texts.StoreRequestView_RequestedLabel}</span><span>${texts.StoreRequestView_BuiltLabel}</span>
      </small>
    </div>
    <div class="requests">
      ${heading()}
      ${repeat(categories, ({ Category }) => Category, categoryRows)}
      ${categories.length ? nothing : html`<p class="none soft">${texts.StoreRequestView_NoStoreRequestsLabel}</p>`}
    </div>
    <div class="buttons">
      ${failure(dialog)}
      <button @click=${() => dialog.close()}>${LocalizedStrings.MobileClient_Literals.Close}</button>
    </div>`;
};
