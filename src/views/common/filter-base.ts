import { render } from 'lit-html';
import { path, type Query } from '../../lib/address';
import { lastCall } from '../../lib/last-call';
import { type DialogOptions, VarnBaseDialog } from '../../services/dialog';
import { LatestRequest } from '../../services/latest-request';
import { callService } from '../../services/web-service';
import './filter.css';
import template, { rowList } from './filter-base.tpl';
import { fitLetters, placeOfLetter } from './letter-index';
import { sanitizeIOSSmartPunctuation } from './plain-quotes';

const FETCH_PAGE_SIZE = 120;
const SEARCH_DELAY_MS = 300;
const LETTER_DELAY_MS = 500;
const ROOM_ABOVE_PX = 20;

export interface PagedRow {
  /** Its place in the whole filtered list, from 1. */
  RowNum: number;
  PK: number;
  Label: string;
  [column: string]: unknown;
}

interface PagedReply {
  /** How many rows the whole filtered list has. */
  RecordCount: number;
  Records: PagedRow[];
}

export interface FilterOptions<Choice extends unknown[]> extends DialogOptions {
  id: string;
  namespace: 'employee' | 'store';
  /** The popup's title. */
  dataPlaceHolder: string;
  /** Fields shown under each label, with their captions. */
  multiColumn?: { name: string; description: string }[];
  /** Offers inactive users and representatives too. */
  allowInactiveOptions?: boolean;
  /** Called on OK with the choice. */
  callback(...choice: Choice): void;
}

/**
 * Finds one row among thousands. The list holds one unbroken run of them, which grows at either end while the user
 * scrolls, and is replaced by a search or a letter.
 */
export abstract class FilterBaseView<Choice extends unknown[] = unknown[]> extends VarnBaseDialog {
  readonly id: string;
  override deferShow = true;
  selectedDataItem?: PagedRow;
  /** The letter that is shown large. */
  lastSelectedCharacter?: string;
  showsInactiveUsers = false;
  showsInactiveReps = false;
  /** What the listed rows were searched for. */
  filterText = '';
  /** Holds the rows in the blocks in which they came: drawing one leaves the others alone. */
  readonly list = document.createElement('div');
  #rows: PagedRow[] = [];
  #totalRowCount = 0;
  readonly #request = this.own(new LatestRequest());
  readonly #isLastInput = lastCall();
  readonly #letterFitting = new ResizeObserver(([{ target }]) => fitLetters(target as HTMLElement));

  constructor(readonly options: FilterOptions<Choice>) {
    super(options);
    this.id = options.id;
    this.list.className = 'results';
    this.list.addEventListener('scroll', () => this.#fetchMore());
    void this.fetchRows();
  }

  /** What the caller learns of the chosen row. */
  protected abstract toChoice(row: PagedRow): Choice;

  /** What narrows the list, in the order in which it is sent. */
  protected getFetchParameters(): Query {
    return { pkField: 'PK', labelField: 'Label', filter: this.filterText || undefined };
  }

  get isBusy() {
    return this.#request.isRunning || this.lastSelectedCharacter !== undefined;
  }

  get #field() {
    return this.el.querySelector<HTMLInputElement>('.search input');
  }

  get typedText() {
    return this.#field?.value ?? '';
  }

  render() {
    this.el.classList.add('filter-employee');
    this.draw(template(this));
    this.#letterFitting.observe(this.el.querySelector('.letters') as HTMLElement);
  }

  override remove() {
    this.#letterFitting.disconnect();
    void this.#isLastInput(0);
    super.remove();
  }

  accept() {
    if (this.selectedDataItem) this.options.callback(...this.toChoice(this.selectedDataItem));
    this.close();
  }

  select(row: PagedRow, element: Element) {
    this.#clearSelection();
    this.selectedDataItem = row;
    element.setAttribute('aria-pressed', 'true');
    this.render();
  }

  #clearSelection() {
    this.selectedDataItem = undefined;
    this.list.querySelector('[aria-pressed="true"]')?.setAttribute('aria-pressed', 'false');
  }

  async searchGo() {
    this.render();
    if (!(await this.#isLastInput(SEARCH_DELAY_MS))) return;
    if (this.#field) sanitizeIOSSmartPunctuation(this.#field);
    await this.fetchRows();
  }

  clearText() {
    if (!this.#field) return;
    this.#field.value = '';
    this.#field.blur();
    void this.#isLastInput(0);
    void this.fetchRows();
  }

  /** Lists the first rows that fit the text and the boxes. */
  async fetchRows() {
    this.#startAnew();
    const range = { rowStart: 1, rowEnd: FETCH_PAGE_SIZE };
    const reply = await this.#fetch('', { ...range, ...this.getFetchParameters() });
    if (!reply) return;
    this.#resetResults(reply);
    this.deferShow = false;
  }

  async selectCharacter(letter: string) {
    this.#field?.blur();
    if (letter === this.lastSelectedCharacter) return;
    this.lastSelectedCharacter = letter;
    this.render();
    if (await this.#isLastInput(LETTER_DELAY_MS)) await this.#fetchByCharacter(letter);
  }

  endBubble() {
    this.lastSelectedCharacter = undefined;
    this.render();
  }

  async #fetchByCharacter(letter: string) {
    this.#startAnew();
    const address = path`char/${letter === '#' ? 0 : letter}`;
    const reply = await this.#fetch(address, { pageSize: FETCH_PAGE_SIZE, ...this.getFetchParameters() });
    if (!reply) return;
    this.#resetResults(reply);
    const place = placeOfLetter(
      reply.Records.map(({ Label }) => Label),
      letter,
    );
    this.list.scrollTop = this.#elementAt(place)?.offsetTop ?? 0;
    this.#fetchMore(); // the letter may begin the run, and then there is nothing to scroll up to
  }

  #startAnew() {
    this.#clearSelection();
    this.filterText = this.typedText;
  }

  #resetResults({ Records }: PagedReply) {
    this.#clearSelection(); // a row of the list before may have been picked meanwhile
    this.#rows = Records;
    this.list.replaceChildren(this.#drawBlock(Records));
    this.list.scrollTop = 0;
    if (this.el.isConnected) this.render();
  }

  #drawBlock(rows: PagedRow[]) {
    const block = document.createElement('div');
    block.className = 'rows';
    render(rowList(this, rows), block);
    return block;
  }

  #elementAt(place: number) {
    return this.list.querySelectorAll<HTMLElement>('.row')[place];
  }

  /** At the end of the run, a screen ahead, or at its very beginning; the last scroll may be told after the picker's end. */
  #fetchMore() {
    if (!this.list.isConnected || this.#request.isRunning || this.#rows.length === 0) return;
    const { scrollTop, scrollHeight, clientHeight } = this.list;
    const isNearEnd = scrollTop + 2 * clientHeight >= scrollHeight;
    if (isNearEnd && this.#totalRowCount > this.#rows[this.#rows.length - 1].RowNum) void this.#fetchNext();
    else if (scrollTop <= 0 && this.#rows[0].RowNum > 1) void this.#fetchPrevious();
  }

  async #fetchNext() {
    const rowStart = this.#rows[this.#rows.length - 1].RowNum + 1;
    const rowEnd = Math.min(rowStart + FETCH_PAGE_SIZE, this.#totalRowCount);
    const reply = await this.#fetch('', { rowStart, rowEnd, ...this.getFetchParameters() });
    if (!reply?.Records.length) return;
    this.#rows = [...this.#rows, ...reply.Records];
    this.list.append(this.#drawBlock(reply.Records));
  }

  async #fetchPrevious() {
    const rowEnd = this.#rows[0].RowNum - 1;
    const rowStart = Math.max(1, rowEnd - FETCH_PAGE_SIZE);
    const reply = await this.#fetch('', { rowStart, rowEnd, ...this.getFetchParameters() });
    if (!reply?.Records.length) return;
    this.#rows = [...reply.Records, ...this.#rows];
    this.list.prepend(this.#drawBlock(reply.Records));
    this.list.scrollTop = this.#elementAt(reply.Records.length).offsetTop - ROOM_ABOVE_PX;
  }

  /** The first rows come behind the loading prompt, since the popup waits for them. */
  async #fetch(address: string, query: Query) {
    const isFirst = this.deferShow;
    const request = () => callService('GET', path`pageddata/${this.options.namespace}/` + address, { query });
    const answer = this.#request.ask(request, {
      objectName: 'Filter Employee',
      parentPopup: isFirst ? this.parentPopup : this,
      isQuiet: !isFirst,
    });
    if (!isFirst) this.render();
    const reply = (await answer) as PagedReply | undefined;
    if (reply) this.#totalRowCount = reply.RecordCount;
    else if (isFirst) this.cancelShow();
    if (!isFirst && this.el.isConnected) this.render();
    return reply;
  }
}
