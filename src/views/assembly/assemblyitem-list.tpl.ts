import { html, nothing } from 'lit-html';
import { repeat } from 'lit-html/directives/repeat.js';
import type { AssemblyItem, SKU } from '../../models/assembly-item';
import { AssemblyItemHasMissingDetails } from '../../models/assembly-item-details';
import { LocalizedStrings } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import type { AssemblyItemListView, ItemGroup } from './assemblyitem-list';
import { skuKey } from './sku-search';

const texts = () => LocalizedStrings.MobileClient_Views;
const labelled = (label: string, value: unknown) => `${label}${LocalizedStrings.MobileClient_Literals.Colon} ${value}`;

/** The picture covers the sign for a product without one, unless it cannot be loaded. */
function thumbnail(list: AssemblyItemListView, sku: SKU) {
  const address = list.getProductPhotoThumbnailUrl(sku);
  const fail = (event: Event) => (event.target as HTMLElement).remove();
  return html`
    <span class="thumbnail">
      ${icon('assembly')}
      ${address ? html`<img src=${address} alt="" loading="lazy" @error=${fail}>` : nothing}
    </span>`;
}

function description(list: AssemblyItemListView, sku: SKU) {
  const { AssemblyItemsListView_ProductUPC, AssemblyItemsListView_ProductSKU } = texts();
  const { AssemblyItemsListView_AssemblySKU, AssemblyItemsListView_Price } = texts();
  return html`
    <strong>${sku.ProductDescription}</strong>
    <small class="soft">${labelled(AssemblyItemsListView_ProductUPC, sku.ProductUPC)}</small>
    <small class="soft">${labelled(AssemblyItemsListView_ProductSKU, sku.ProductSKU)}</small>
    <small class="soft">${labelled(AssemblyItemsListView_AssemblySKU, sku.AssemblySKU)}</small>
    ${
      list.displayMode === 'approval'
        ? nothing
        : html`<small>${labelled(AssemblyItemsListView_Price, `$${Number(sku.UnitCost).toFixed(2)}`)}</small>`
    }`;
}

function quantity(list: AssemblyItemListView, item: AssemblyItem) {
  const label = texts().AssemblyItemTableView_QtyLabel;
  if (list.disabled || list.displayMode === 'approval') return html`<span>${labelled(label, item.Quantity)}</span>`;
  const change = ({ target }: Event) => {
    const field = target as HTMLInputElement;
    if (field.value === String(item.Quantity)) return;
    list.quantityChanged(item, field.value);
    field.value = String(item.Quantity);
  };
  return html`
    <label class="quantity">
      ${label}
      <input
        type="number"
        inputmode="numeric"
        min="1"
        max="999"
        .value=${String(item.Quantity)}
        @focus=${(event: Event) => (event.target as HTMLInputElement).select()}
        @change=${change}
      >
    </label>`;
}

function serials(list: AssemblyItemListView, item: AssemblyItem) {
  if (!item.AssyRequireSNs || list.displayMode === 'quantity') return nothing;
  const isMissing = AssemblyItemHasMissingDetails(item);
  return html`
    <button class=${isMissing ? 'serials missing' : 'serials'} @click=${() => list.serialNumbers(item)}>
      ${icon(isMissing ? 'urgent' : 'done')}${texts().AssemblyItemsListView_Serials}
    </button>`;
}

function approval(list: AssemblyItemListView, item: AssemblyItem) {
  if (list.displayMode !== 'approval') return nothing;
  return html`
    <button
      class="approve"
      aria-label=${item.ProductDescription}
      aria-pressed=${item.ApprovedForSignature === true}
      @click=${() => list.approveItem(item)}
    >${icon('check')}</button>`;
}

function deletion(list: AssemblyItemListView, item: AssemblyItem) {
  if (list.displayMode !== 'list' || list.disabled) return nothing;
  const label = `${texts().AssemblyItemListView_RemoveItem_MsgHeaderText} ${item.ProductDescription}`;
  return html`
    <button class="plain delete" aria-label=${label} @click=${() => list.removeItem(item)}>${icon('remove')}</button>`;
}

const itemRow = (list: AssemblyItemListView, item: AssemblyItem) => html`
  <li>
    ${thumbnail(list, item)}
    <div class="about">${description(list, item)}</div>
    <div class="controls">
      ${quantity(list, item)} ${serials(list, item)} ${deletion(list, item)} ${approval(list, item)}
    </div>
  </li>`;

const skuRow = (list: AssemblyItemListView, sku: SKU) => html`
  <li>
    ${thumbnail(list, sku)}
    <div class="about">${description(list, sku)}</div>
    <button @click=${() => list.addItemClicked(sku)}>${texts().AssemblyItemsListView_Add}</button>
  </li>`;

const group = (list: AssemblyItemListView, { label, rows }: ItemGroup) => html`
  ${label === undefined ? nothing : html`<h2>${label}</h2>`}
  <ul class="card">
    ${repeat(
      rows,
      item => item.PK,
      item => itemRow(list, item),
    )}
  </ul>`;

function catalogue(list: AssemblyItemListView) {
  const offered = list.offeredSKUs;
  if (!offered.length) return nothing;
  return html`
    <ul class="card">${repeat(offered.slice(0, list.skuRowCount), skuKey, sku => skuRow(list, sku))}</ul>`;
}

export default (list: AssemblyItemListView) => {
  if (list.displayMode === 'add') return html`${catalogue(list)}`;
  const groups = list.groups.map(each => group(list, each));
  if (list.displayMode !== 'approval') return html`${groups}`;
  const total = labelled(texts().AssemblyItemsListView_TotalWorkItems, list.totalQuantity);
  return html`${groups}<p class="total">${total}</p>`;
};
