import { sameKey, withQuery } from '../../lib/address';
import { connection } from '../../lib/connection';
import { AddressCollection, AddressModel, type Place } from '../../models/address';
import { AppModel } from '../../models/app';
import { EmployeeModel } from '../../models/employee';
import type { TravelModel } from '../../models/travel';
import { UserModel } from '../../models/user';
import { LocalizedStrings, timeTexts } from '../../nls/localized-strings';
import { reportButton } from '../../services/app-action-log';
import { application } from '../../services/application';
import { format } from '../../services/format';
import { LatestRequest } from '../../services/latest-request';
import { MessageBox } from '../../services/message-box';
import { FilterView } from '../common/filter';
import { PageView } from '../common/page';
import { sanitizeIOSSmartPunctuation } from '../common/plain-quotes';
import {
  type AddressKind,
  isTooWide,
  OrganisationFilter,
  type PickerName,
  pickersOf,
  pickerTexts,
  toFilters,
} from './address-filters';
import { AddressListView } from './address-list';
import template from './address-search.tpl';
import type { StateData } from './address-search-loading';
import { addressOf, chooseAddress, type TravelEnd } from './choose-address';
import { PrivateAddressDialog } from './private-address';

export { getLoadData, getViewData } from './address-search-loading';

/** The web service answers no more at once. */
const MOST_RESULTS = 100;

interface AddressSearchOptions {
  model: TravelModel;
  /** "from" for the start of the travel, anything else for its end. */
  toFromType: string;
  states?: StateData['states'];
}

/** Finds the address at which a travel starts or ends. */
export class AddressSearchView extends PageView {
  override headerConfig;
  override panelDisabled = true;
  readonly model: TravelModel;
  readonly toFromType: TravelEnd;
  readonly states: StateData['states'];
  readonly organisation = new OrganisationFilter();
  readonly list = this.own(new AddressListView());
  kind: AddressKind = 'Home';
  viewingResultsTab: boolean;
  /** The choice is made, or given up: a second step back would leave the travel too. */
  isLeaving = false;
  #homes?: readonly Place[];
  readonly #search = this.own(new LatestRequest());
  readonly #choice = this.own(new LatestRequest());

  constructor({ model, toFromType, states = [] }: AddressSearchOptions) {
    super();
    this.model = model;
    this.states = states;
    this.toFromType = toFromType === 'from' ? 'from' : 'to';
    const texts = timeTexts();
    const title =
      this.toFromType === 'from' ? texts.dlg_Travel_hdrSelectFromAddressText : texts.dlg_Travel_hdrSelectToAddressText;
    this.headerConfig = { title, menuBtn: false, mailBtn: false };
    this.viewingResultsTab = Number(addressOf(model, this.toFromType)?.id) > 0;
    this.listenTo(this.list, 'addressselected', this.update);
  }

  render() {
    this.list.render();
    this.update();
    void this.#populateAddressResults();
    this.trigger('ListenToModel');
  }

  update() {
    this.draw(template(this));
  }

  get viewingPrivateAddresses() {
    return this.kind === 'Private';
  }

  /** What was found before may still be listed. */
  get mayEdit() {
    return this.list.filterType === 'Private' && this.list.selected !== undefined;
  }

  showTab(isResults: boolean) {
    this.viewingResultsTab = isResults;
    this.update();
  }

  /** Short lists come at once, others wait for their filters. */
  kindChanged(event: Event) {
    this.kind = (event.target as HTMLSelectElement).value as AddressKind;
    this.#search.remove();
    if (pickersOf[this.kind]) this.update();
    else void this.populateResults();
  }

  pick(name: PickerName) {
    const serviceRoot = connection.serviceRoot.slice(connection.baseUrl.length);
    new FilterView({
      id: `pupFilter${name}`,
      dataPlaceHolder: pickerTexts()[name].title,
      url: `${serviceRoot}travel/addressfilterdata/${name.toLowerCase()}/?filter=`,
      queryString: withQuery('', this.organisation.parametersFor(name)).slice(1),
      callback: (text, key = '') => {
        if (text) this.organisation.choose(name, text, key);
        this.update();
      },
    }).show();
  }

  clear(name: PickerName) {
    this.organisation.clear(name);
    this.update();
  }

  #readFields() {
    const form = this.el.querySelector('form') as HTMLFormElement;
    for (const field of form.querySelectorAll('input')) sanitizeIOSSmartPunctuation(field);
    return Object.fromEntries(new FormData(form)) as Record<string, string>;
  }

  async populateResults() {
    reportButton('AddressSearch', 'Filter - Display');
    const { kind } = this;
    if (isTooWide(kind, toFilters(kind, this.#readFields(), this.organisation))) {
      const texts = timeTexts();
      await MessageBox.tell(texts.dlg_AddressSearch_msgDataValidation_Title, texts.dlg_AddressSearch_msgDataValidation);
      return;
    }
    this.showTab(true);
    await this.#populateAddressResults();
  }

  /** Only the latest search fills the list; a failed one leaves it. */
  async #populateAddressResults() {
    this.#search.remove();
    const { kind } = this;
    const homes = this.#homes ?? (await this.#findHomes());
    if (!homes) return;
    this.#homes = homes;
    if (kind === 'Home') return this.list.list(homes, kind);
    const found = new AddressCollection();
    const filters = toFilters(kind, this.#readFields(), this.organisation);
    const answer = await this.#search.ask(() => found.fetchFiltered(filters), {
      objectName: 'Address Collection (populateResults)',
      data: `SJA: ${this.model.get('ParentTimeNo')}`,
      whatHappened: 'An error occurred while populating AddressList.',
      isAskedOnce: true,
    });
    if (!answer) return;
    this.list.list(found.models, kind);
    await this.#tellCount(found.length);
  }

  /** The homes of whoever has travelled. */
  async #findHomes(): Promise<readonly Place[] | undefined> {
    const user = UserModel.get('Employee');
    const employeeNo = this.model.get('EmployeeNo') || AppModel.get('calendarEmployeeNo');
    if (!employeeNo || sameKey(employeeNo, user?.id)) return user?.get('HomeAddresses').models ?? [];
    const employee = new EmployeeModel({ PK: employeeNo });
    const answer = await this.#search.ask(() => employee.fetch(), {
      objectName: 'AddressSearch (populateAddressResults)',
      data: `EMP: ${employeeNo}`,
      whatHappened: 'An error occurred while fetching Employee.',
    });
    return answer ? employee.get('HomeAddresses').models : undefined;
  }

  async #tellCount(count: number) {
    const texts = LocalizedStrings.MobileClient_Views;
    const header = texts.AddressSearchView_ResultsHeader;
    if (count >= MOST_RESULTS) {
      await MessageBox.tell(header, format(texts.AddressSearchView_msgMaxAddressReturnedText, MOST_RESULTS));
    }
    if (count > 0) return;
    await MessageBox.tell(header, texts.AddressSearchView_msgNoAddressReturnedText);
    if (!this.viewingPrivateAddresses) this.showTab(false);
  }

  async SelectAddress() {
    reportButton('AddressSearch', 'Select Address');
    const { selected } = this.list;
    if (!selected || this.isLeaving) return;
    this.isLeaving = true;
    this.update();
    const fragment = location.hash;
    const address = await this.#fetchChosen(selected);
    if (address && location.hash === fragment) {
      chooseAddress(this.model, this.toFromType, address, this.#homes ?? []);
      this.trigger('StopListeningToModel');
      return application.VUVeruda.back();
    }
    if (!this.el.isConnected) return;
    this.isLeaving = false;
    this.update();
    this.trigger('ListenToModel');
  }

  async #fetchChosen({ id }: Place) {
    const { lastAddedAddress } = this.list;
    if (sameKey(id, lastAddedAddress?.id)) return lastAddedAddress;
    const address = new AddressModel({ PK: Number(id) });
    const answer = await this.#choice.ask(() => address.fetch(), {
      objectName: 'Address (SelectAddress)',
      data: `SJA: ${this.model.get('ParentTimeNo')}`,
      whatHappened: 'An error occurred while selecting Address.',
      isAskedOnce: true,
      isQuiet: true,
    });
    return answer ? address : undefined;
  }

  addAddress() {
    reportButton('AddressSearch', 'Add New Address');
    new PrivateAddressDialog({ addressNo: 0 }).show();
  }

  editAddress() {
    reportButton('AddressSearch', 'Edit Address');
    const addressNo = Number(this.list.selected?.id);
    if (addressNo) new PrivateAddressDialog({ addressNo }).show();
  }

  cancel() {
    reportButton('AddressSearch', 'Cancel Address Search');
    this.#choice.remove();
    this.isLeaving = true;
    this.update();
    application.VUVeruda.back();
  }
}
