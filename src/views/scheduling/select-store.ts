import { sameKey } from '../../lib/address';
import { lastCall } from '../../lib/last-call';
import { type StoreInfo, StoreInfoModel } from '../../models/information';
import { LocalizedStrings } from '../../nls/localized-strings';
import { format } from '../../services/format';
import { sanitizeIOSSmartPunctuation } from '../common/plain-quotes';
import template from './select-store.tpl';
import { type StorePickerOptions, StorePickerView } from './store-picker';

const SEARCH_DELAY_MS = 500;
/** The web service sends no more at once. */
const MOST_ROWS = 100;

interface FoundStores {
  MobileStoreRows?: StoreInfo[];
  ReturnedStoreRows: number;
  TotalStoreRows: number;
}

/** Finds stores by name, number or city; those that are ticked stay so over any number of searches. */
export class SelectStoreView extends StorePickerView {
  readonly id = 'pupSelectStore';
  /** Ticked in earlier searches, and not listed now. */
  #tickedBefore: StoreInfoModel[] = [];
  readonly #isLastInput = lastCall();

  constructor(options: StorePickerOptions) {
    super(options);
    this.once('activate', () => this.#field.focus());
  }

  override get storesToAdd() {
    return [...this.#tickedBefore, ...super.storesToAdd];
  }

  get #field() {
    return this.el.querySelector('.search input') as HTMLInputElement;
  }

  protected drawContent() {
    this.draw(template(this));
  }

  async search() {
    this.forget();
    if ((await this.#isLastInput(SEARCH_DELAY_MS)) && this.el.isConnected) await this.displayFilters();
  }

  clearText() {
    this.#field.value = '';
    this.#field.focus();
    void this.search();
  }

  async displayFilters() {
    sanitizeIOSSmartPunctuation(this.#field);
    this.#tickedBefore = this.storesToAdd;
    this.storeInfo = [];
    this.countText = '';
    const Filter = this.#field.value;
    if (!Filter) return this.render();
    const body = { Filter, JobNo: this.selectJobNo ?? '0', EmployeeNo: this.employeeNo ?? '' };
    const reply = await this.fetch<FoundStores>('getstores/', body, {
      objectName: 'Select Stores (displayFilters)',
      whatHappened: 'An error occurred while displaying StoreList',
    });
    if (reply?.MobileStoreRows) this.#list(reply.MobileStoreRows, reply);
    this.render();
  }

  #list(rows: StoreInfo[], { ReturnedStoreRows, TotalStoreRows }: FoundStores) {
    const isListed = (store: StoreInfoModel) => rows.some(({ PK }) => sameKey(PK, store.id));
    const ticked = this.#tickedBefore.filter(isListed).map(({ id }) => id);
    this.#tickedBefore = this.#tickedBefore.filter(store => !isListed(store));
    this.storeInfo = rows
      .filter(row => this.isNew(row))
      .map(row => new StoreInfoModel({ ...row, IsSelected: ticked.includes(row.PK) }));
    if (rows.length !== MOST_ROWS || ReturnedStoreRows === TotalStoreRows) return;
    const text = LocalizedStrings.MobileClient_Views.SelectStoreView_ResultsText;
    this.countText = format(text, ReturnedStoreRows, TotalStoreRows);
  }

  FilterOption_Changed(store: StoreInfoModel) {
    store.set('IsSelected', !store.get('IsSelected'));
    this.render();
  }

  protected override startAnew() {
    super.startAnew();
    this.#tickedBefore = [];
  }
}
