import { html, nothing } from 'lit-html';
import { repeat } from 'lit-html/directives/repeat.js';
import { type AssemblyItem, type SKU, skuKey } from '../../models/assembly-item';
import { AssemblyItemHasMissingDetails } from '../../models/assembly-item-details';
import { LocalizedStrings } from '../../nls/localized-strings';
import { icon } from '../common/icon';
import type { AssemblyItemListView, ItemGroup } from './assemblyitem-list';

const texts = () => LocalizedStrings.MobileClient_Views;
const labelled = (label: string, value: unknown) => `${label}${LocalizedStrings.MobileClient_Literals.Colon} ${value}`;

function thumbnail(list: AssemblyItemListView, sku: SKU) {
  const address = list.getProductPhotoThumbnailUrl(sku);
  const fail = (event: Event) => (event.target as HTMLElement).remove();
  return address ? html`<img src=${address} alt="" loading="lazy" @error=${fail}>` : icon('assembly');
}

/** One template for all: long lists draw hundreds of them. */
const row = (list: AssemblyItemListView, sku: SKU, controls: unknown) => html`
  <li>
    <span class="thumbnail">${thumbnail(list, sku)}</span>
    <div class="about">
      <strong>${sku.ProductDescription}</strong>
      <small class="soft">${labelled(texts().AssemblyItemsListView_ProductUPC, sku.ProductUPC)}</small>
      <small class="soft">${labelled(texts().AssemblyItemsListView_ProductSKU, sku.ProductSKU)}</small>
      <small class="soft">${labelled(texts().AssemblyItemsListView_AssemblySKU, sku.AssemblySKU)}</small>
      <small ?hidden=${list.displayMode === 'approval'}>
        ${labelled(texts().AssemblyItemsListView_Price, `$${Number(sku.UnitCost).toFixed(2)}`)}
      </small>
    </div>
    <div class="controls">${controls}</div>
  </li>`;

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

const itemRow = (list: AssemblyItemListView, item: AssemblyItem) =>
  row(list, item, [quantity(list, item), serials(list, item), deletion(list, item), approval(list, item)]);

const skuRow = (list: AssemblyItemListView, sku: SKU) =>
  row(list, sku, html`<button @click=${() => list.addItemClicked(sku)}>${texts().AssemblyItemsListView_Add}</button>`);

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
