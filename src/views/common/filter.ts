import { encodeValue, path } from '../../lib/address';
import { connection } from '../../lib/connection';
import type { DataRecord } from '../../lib/record';
import { type DialogOptions, VarnBaseDialog } from '../../services/dialog';
import { LatestRequest } from '../../services/latest-request';
import { callAddress, callService } from '../../services/web-service';
import template from './filter.tpl';
import { sanitizeIOSSmartPunctuation } from './plain-quotes';

const LAST_ROW = 41;
const SHORTEST_SEARCH = 3;

interface FilterEntry {
  text: string;
  id: number | string;
}

interface Row {
  PK: number | string;
  Label: string;
}

export interface FilterViewOptions extends DialogOptions {
  id: string;
  /** The popup's title. */
  dataPlaceHolder: string;
  /** Records to choose from, and their fields for an entry's key and text. */
  dataItems?: Iterable<DataRecord | object>;
  idField?: string;
  textField?: string;
  /** Without records: a paged list of the web service. */
  namespace?: string;
  /** Without either: an address below the server's own, to which the typed text is added. */
  url?: string;
  /** Further parameters of that address. */
  queryString?: string;
  /** Called with the chosen entry. */
  callback(text?: string, id?: number | string): void;
}

const toKey = (value: unknown) => {
  const text = String(value ?? '');
  return text.trim() === '' || Number.isNaN(Number(text)) ? text : Number(text);
};

/** Chooses one entry by typing a part of its text. */
export class FilterView extends VarnBaseDialog {
  readonly id: string;
  entries: FilterEntry[] = [];
  readonly #search = this.own(new LatestRequest());

  constructor(readonly options: FilterViewOptions) {
    super(options);
    this.id = options.id;
    this.once('activate', () => {
      this.#field?.focus();
      void this.search();
    });
  }

  get #field() {
    return this.el.querySelector('input');
  }

  render() {
    this.draw(template(this));
  }

  async search() {
    const field = this.#field;
    if (!field) return;
    sanitizeIOSSmartPunctuation(field);
    const { value: text } = field;
    if (this.options.dataItems) return this.#list(this.#findItems(text));
    this.#list([]);
    if (text.length < SHORTEST_SEARCH) return;
    const rows = await this.#fetch(text);
    if (rows) this.#list(rows.map(({ Label, PK }) => ({ text: Label, id: toKey(PK) })));
  }

  choose(entry?: FilterEntry) {
    this.options.callback(entry?.text, entry?.id);
    this.close();
  }

  #list(entries: FilterEntry[]) {
    this.entries = entries;
    this.render();
  }

  #findItems(typed: string) {
    const { dataItems = [], idField = '', textField = '' } = this.options;
    return [...dataItems]
      .map(item => ('attributes' in item ? item.attributes : item) as Record<string, unknown>)
      .map(data => ({ text: String(data[textField] ?? ''), id: toKey(data[idField]) }))
      .filter(({ text }) => text.toLowerCase().includes(typed.toLowerCase()));
  }

  async #request(text: string) {
    const { namespace, url = '', queryString } = this.options;
    if (namespace) {
      const query = { rowStart: 1, rowEnd: LAST_ROW, pkField: 'PK', labelField: 'Label', filter: text };
      const reply = await callService('GET', path`pageddata/${namespace}/`, { query });
      return (reply as { Records?: Row[] }).Records;
    }
    const further = queryString ? (url.indexOf('?') > 0 ? '&' : '?') + queryString : '';
    const reply = await callAddress('GET', connection.baseUrl + url + encodeValue(text) + further);
    return (reply as { Collection?: Row[] }).Collection;
  }

  #fetch(text: string) {
    const failure = { objectName: 'Filter', parentPopup: this };
    return this.#search.ask(() => this.#request(text), { ...failure, isAskedOnce: true, isQuiet: true });
  }
}
