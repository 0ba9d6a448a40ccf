import { html } from 'lit-html';
import { View } from '../../lib/view';
import { AddressModel, type Place } from '../../models/address';
import { type AskOptions, ask } from '../../services/ask';
import { EventDispatcher } from '../../services/event-dispatcher';
import type { AddressKind } from './address-filters';
import { addressLines } from './address-lines';

/** Where other employees live is shown no closer than the town. */
function linesOf(place: Place, kind: AddressKind) {
  const hidesStreet = kind === 'Employee';
  const { PostalCode, ...others } = place.attributes;
  return addressLines(hidesStreet ? others : { ...others, PostalCode }, { hidesStreet, comma: ',' });
}

/** The addresses that were found, of which one can be selected; raises "addressselected"(whether one is). */
export class AddressListView extends View {
  filterType: AddressKind = 'Home';
  selected?: Place;
  /** Added during this visit, and complete already. */
  lastAddedAddress?: AddressModel;
  #places: Place[] = [];

  constructor() {
    super(document.createElement('ul'));
    this.el.id = 'ulAddressList';
    this.el.className = 'card rows';
    this.listenTo(EventDispatcher, 'addaddresslistitem', this.addItem);
    this.listenTo(EventDispatcher, 'refreshaddresslistitem', this.refreshItem);
  }

  render() {
    this.el.hidden = this.#places.length === 0;
    this.draw(html`${this.#places.map(place => this.#item(place))}`);
  }

  #item(place: Place) {
    return html`
      <li>
        <label class="row">
          <div class="grow">${linesOf(place, this.filterType)}</div>
          <input type="checkbox" .checked=${place === this.selected} @change=${() => this.toggle(place)}>
        </label>
      </li>`;
  }

  /** Begins anew, with nothing selected. */
  list(places: readonly Place[], kind: AddressKind) {
    this.#places = [...places];
    this.filterType = kind;
    this.lastAddedAddress = undefined;
    this.#select(undefined);
  }

  toggle(place: Place) {
    this.#select(place === this.selected ? undefined : place);
  }

  #select(place?: Place) {
    this.selected = place;
    this.render();
    this.trigger('addressselected', place !== undefined);
  }

  async addItem(PK: number) {
    const places = this.#places;
    const address = new AddressModel({ PK });
    const isFetched = await this.#fetch(address, 'addItem', 'An error occur while adding new Address.');
    if (!isFetched || places !== this.#places) return;
    places.push(address);
    this.lastAddedAddress = address;
    this.render();
  }

  async refreshItem() {
    const { selected } = this;
    if (!(selected instanceof AddressModel)) return;
    await this.#fetch(selected, 'refreshItem', 'An error occur while refreshing updated AddressItem.');
    this.render();
  }

  #fetch(address: AddressModel, operation: string, whatHappened: string) {
    const options: AskOptions = { objectName: `Address (${operation})`, whatHappened, isAskedOnce: true };
    return ask(() => address.fetch(), options);
  }
}
