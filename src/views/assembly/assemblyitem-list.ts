import { type Address, dir, joinAddress, toImageSource } from '../../device/files';
import { isApp } from '../../device/platform';
import { path, withQuery } from '../../lib/address';
import { connection } from '../../lib/connection';
import { groupBy } from '../../lib/group';
import { escapeMarkup } from '../../lib/markup';
import { View } from '../../lib/view';
import { AppModel } from '../../models/app';
import { type AssemblyItem, type SKU, skuKey } from '../../models/assembly-item';
import { roundToCents } from '../../models/assembly-item-collection';
import { AssemblyItemDetailStarted } from '../../models/assembly-item-details';
import type { SJAModel } from '../../models/assignment';
import type { CallReportModel } from '../../models/callreport';
import { LocalizedStrings } from '../../nls/localized-strings';
import { THUMBNAIL_FOLDER } from '../../offline/product-thumbnails';
import { ActionLevel, reportAppActionLog, reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { EventDispatcher } from '../../services/event-dispatcher';
import { format } from '../../services/format';
import { MessageBox } from '../../services/message-box';
import { pages } from '../../services/screen';
import { AddAssemblyItemDialog } from './additem-dialog';
import './assembly.css';
import template from './assemblyitem-list.tpl';
import { changeQuantity, type QuantityRules } from './quantity';
import { hasUPC, matches } from './sku-search';

/** A retailer's catalogue is drawn as far as the user scrolls. */
const SKUPageSize = 20;
const NEAR_END_PX = 40;

interface AssemblyItemListOptions extends QuantityRules {
  /** Plain records, which the list edits in place. */
  assemblyItems: AssemblyItem[];
  /** What can be added. */
  skus?: SKU[];
  /** "quantity" shows one item, of which only the number is asked; "approval" is for the store's manager. */
  displayMode?: 'list' | 'add' | 'quantity' | 'approval';
  disabled?: boolean;
  /** Where the serial numbers are found. */
  sja?: SJAModel;
  model?: CallReportModel;
}

export interface ItemGroup {
  label?: string;
  rows: AssemblyItem[];
}

const { compare } = new Intl.Collator();

/** What a group's label says counts for each of its items, also for one that is added later. */
function labelOf(items: AssemblyItem[], { IsExpense, RetailerDeptNo }: SKU) {
  const isInGroup = (item: AssemblyItem) =>
    IsExpense ? item.IsExpense : !item.IsExpense && item.RetailerDeptNo === RetailerDeptNo;
  const labelled = items.find(isInGroup);
  if (!labelled) return {};
  const { KeyRec, PurchaseOrderID, KeyRecPhotoNo, KeyRecPhotoFilePath } = labelled;
  return { KeyRec, PurchaseOrderID, KeyRecPhotoNo, KeyRecPhotoFilePath };
}

/** The items of a work order. Raises "assemblyItemsChanged" after each edit; the page then takes `assemblyItems` over. */
export class AssemblyItemListView extends View {
  assemblyItems: AssemblyItem[];
  readonly displayMode;
  readonly disabled;
  filterString = '';
  skuRowCount = SKUPageSize;
  /** Offline, the pictures that were taken along. */
  readonly #isFromDevice = isApp() && !connection.isOnline();
  #thumbnails?: Address;

  constructor(readonly options: AssemblyItemListOptions) {
    super();
    this.assemblyItems = options.assemblyItems;
    this.displayMode = options.displayMode ?? 'list';
    this.disabled = options.disabled ?? false;
    this.el.className = 'assemblyitem-list';
    this.el.dataset.mode = this.displayMode;
    if (this.displayMode === 'add') this.listenTo(EventDispatcher, 'scroll', this.#showMoreSKUs);
    if (this.#isFromDevice) void this.#findThumbnails();
  }

  async #findThumbnails() {
    this.#thumbnails = joinAddress(await dir('data'), THUMBNAIL_FOLDER);
    this.render();
  }

  render() {
    this.draw(template(this));
  }

  /** The departments, and last what is paid as an expense. */
  get groups(): ItemGroup[] {
    const items = this.assemblyItems.toSorted((a, b) => compare(a.ProductDescription, b.ProductDescription));
    if (this.displayMode === 'quantity') return [{ rows: items }];
    const departments = groupBy(
      items.filter(item => !item.IsExpense),
      item => item.RetailerDeptDescription,
    );
    const expenses = items.filter(item => item.IsExpense);
    const groups = [...departments].map(([label, rows]) => ({ label, rows }));
    const label = LocalizedStrings.MobileClient_Views.AssemblyItemTableView_ExpenseSKUTypeLabel;
    return expenses.length ? [...groups, { label, rows: expenses }] : groups;
  }

  /** Products that can still be added and fit the search. */
  get offeredSKUs() {
    return this.#findSKUs(sku => matches(sku, this.filterString)).filter(this.#isNew());
  }

  #findSKUs(isWanted: (sku: SKU) => boolean) {
    return (this.options.skus ?? []).filter(isWanted);
  }

  /** Each product is in the work order once. */
  #isNew() {
    const added = new Set(this.assemblyItems.map(skuKey));
    return (sku: SKU) => !added.has(skuKey(sku));
  }

  get totalQuantity() {
    return this.assemblyItems.reduce((sum, item) => sum + item.Quantity, 0);
  }

  filterSKUs(text: string) {
    this.filterString = text;
    this.skuRowCount = SKUPageSize;
    this.render();
  }

  #showMoreSKUs() {
    if (this.el.getBoundingClientRect().bottom > innerHeight + NEAR_END_PX) return;
    const total = this.offeredSKUs.length;
    if (total <= this.skuRowCount) return;
    this.skuRowCount = Math.min(this.skuRowCount + SKUPageSize, total);
    this.render();
  }

  /** Adds the product with a scanned code; several of them are offered for a choice. */
  async selectUPC(code: string) {
    const texts = LocalizedStrings.MobileClient_Views;
    const tell = (header: string, text: string) => MessageBox.tell(header, format(text, escapeMarkup(code)));
    const found = this.#findSKUs(sku => hasUPC(sku, code));
    const left = found.filter(this.#isNew());
    if (!found.length) {
      await tell(texts.AssemblyItemListView_UPCNotFound_MsgHeaderText, texts.AssemblyItemListView_UPCNotFound_MsgText);
    } else if (!left.length) {
      const { AssemblyItemListView_UPCAlreadyExisits_MsgText } = texts;
      await tell(
        texts.AssemblyItemListView_UPCAlreadyExisits_MsgHeaderText,
        AssemblyItemListView_UPCAlreadyExisits_MsgText,
      );
    } else if (left.length === 1) await this.addItem(left[0]);
    else this.filterSKUs(code);
  }

  addItemClicked(sku: SKU) {
    const { AssemblySKUNo, ProductSKUNo } = sku;
    reportButton('AssemblyWork', 'Add Item', `assemblySKUNo=${AssemblySKUNo}, productSKUNo=${ProductSKUNo}.`);
    return this.addItem(sku);
  }

  /** Asks how many of it were assembled. */
  async addItem(sku: SKU) {
    const PK = Math.min(0, ...this.assemblyItems.map(item => item.PK)) - 1;
    const item = {
      ...sku,
      ...labelOf(this.assemblyItems, sku),
      PK,
      Quantity: 1,
      SubTotal: roundToCents(sku.UnitCost),
    } as AssemblyItem;
    reportAppActionLog(ActionLevel.dialog, ['Dialog', 'AssemblyWork', 'Add Item'], `AssemblyItem=${PK}.`);
    const dialog = new AddAssemblyItemDialog(item);
    dialog.show();
    const added = (await dialog.finished) as AssemblyItem | undefined;
    if (added) this.#change([...this.assemblyItems, added]);
  }

  #change(items = this.assemblyItems) {
    this.assemblyItems = items;
    this.render();
    this.trigger('assemblyItemsChanged');
  }

  /** For what was typed, or a new number; the item takes the nearest one that is allowed. */
  quantityChanged(item: AssemblyItem, quantity: string | number) {
    changeQuantity(item, quantity, this.options);
    this.#change();
  }

  approveItem(item: AssemblyItem) {
    this.#report('Approve Item', item);
    item.ApprovedForSignature = item.ApprovedForSignature !== true;
    this.#change();
  }

  async removeItem(item: AssemblyItem) {
    this.#report('Remove Assembly Item', item);
    const texts = LocalizedStrings.MobileClient_Views;
    const question = format(
      texts.AssemblyItemListView_RemoveItem_ConfirmationText,
      escapeMarkup(item.ProductDescription),
    );
    const count = item.AssemblyItemDetails?.filter(AssemblyItemDetailStarted).length;
    const loss = format(texts.AssemblyItemListView_RemoveItem_SerialsNumber_ConfirmationText, count);
    const text = count ? `${question}<br>${loss}` : question;
    if (!(await MessageBox.confirm(texts.AssemblyItemListView_RemoveItem_MsgHeaderText, text))) return;
    this.#change(this.assemblyItems.filter(other => other !== item));
  }

  #report(button: string, { PK }: AssemblyItem) {
    reportButton('AssemblyWork', button, `assemblyItemNo=${PK}.`);
  }

  serialNumbers(item: AssemblyItem) {
    const { model, sja } = this.options;
    this.#report('Serials', item);
    (pages.currentPageView as View | undefined)?.trigger('StopListeningToModel');
    const address = path`#callreport/${model?.id}/${sja?.id}/assemblywork/serialnumber/${item.PK}`;
    const suffix = this.displayMode === 'approval' ? '?disabled=1' : '';
    application.VUVeruda.navigate(address + suffix, { trigger: true });
  }

  /** Nothing for a product without a photo. */
  getProductPhotoThumbnailUrl({ ProductNo, ProductHasPhoto }: SKU) {
    if (!(ProductNo > 0) || !ProductHasPhoto) return undefined;
    if (this.#isFromDevice) {
      return this.#thumbnails && toImageSource(joinAddress(this.#thumbnails, `${ProductNo}.jpg`));
    }
    const sessionID = AppModel.get('SessionID');
    return withQuery(connection.serviceRoot + path`productthumbnail/${ProductNo}`, { sessionID });
  }
}
