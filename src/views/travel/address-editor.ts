import dayjs from 'dayjs';
import { openMap } from '../../device/opening';
import { clock } from '../../lib/clock';
import { oneAtATime } from '../../lib/one-at-a-time';
import { View } from '../../lib/view';
import { AddressCollection } from '../../models/address';
import { AppModel } from '../../models/app';
import { type ContactAddress, ContactAddressModel } from '../../models/contact-address';
import { LocalizedStrings } from '../../nls/localized-strings';
import { ask } from '../../services/ask';
import { EventDispatcher } from '../../services/event-dispatcher';
import { MessageBox } from '../../services/message-box';
import { callService } from '../../services/web-service';
import type { EditorDialog } from '../common/editor-dialog';
import { sendChange } from '../common/send-change';
import { sendingNew } from '../common/send-new';
import template from './address-editor.tpl';

/** By what a new address is known among those of the user, who may have several in one house. */
const IDENTITY = ['OwnerContactName', 'Address1', 'Address2', 'Address3', 'City', 'State', 'PostalCode'] as const;
const POSITION = ['Latitude', 'Longitude'] as const;

interface AddressControlOptions {
  /** 0 for a new address. */
  addressNo: number;
  /** The dialog around the editor; it comes back after every message. */
  parentPopup: EditorDialog;
  /** A work location that the user has entered, and has named. */
  IsPrivate: boolean;
}

interface Region {
  Country: string;
  State: string;
}

/** Edits one contact address. */
export class AddressControlView extends View {
  readonly record: ContactAddressModel;
  regions: readonly Region[] = [];
  readonly #sendNew = sendingNew(async ({ attributes: sent }: ContactAddressModel) => {
    const addresses = new AddressCollection();
    await addresses.fetchFiltered({ filterType: 'Private', name: sent.OwnerContactName });
    const isSent = (name: (typeof IDENTITY)[number], value?: string) => (value || '') === (sent[name] || '');
    return addresses.models.find(({ attributes }) => IDENTITY.every(name => isSent(name, attributes[name])));
  });
  /** As it was loaded. */
  #original: Partial<ContactAddress> = {};
  /** A second request for a new address would save it twice. */
  readonly #once = oneAtATime((request: () => Promise<unknown>) => request());

  constructor(readonly options: AddressControlOptions) {
    super();
    this.el.className = 'address-editor';
    this.record = new ContactAddressModel({ PK: Math.max(0, options.addressNo) });
  }

  /** False when the address or the lists could not be loaded. */
  async loadViewData() {
    const { record } = this;
    const failure = { data: `Address: ${record.id}`, isAskedOnce: true };
    const address = await ask(() => record.fetch(), {
      ...failure,
      objectName: 'AddressControl (loadViewData)',
      whatHappened: 'An error occurred while fetching Address.',
    });
    if (!address) return false;
    this.#original = { ...record.attributes };
    const reply = (await ask(() => callService('GET', 'statesandcountries/'), {
      ...failure,
      objectName: 'getStatesAndCountry (loadViewData)',
      whatHappened: 'An error occurred while fetching States And Country.',
    })) as { Collection: Region[] } | undefined;
    if (!reply) return false;
    this.regions = reply.Collection;
    this.listenTo(record, 'change', this.#changed);
    this.listenTo(record, 'change:Country', this.#countryChanged);
    return true;
  }

  render() {
    this.draw(template(this));
  }

  /** Also while its record goes by the key of an attempt whose answer was lost. */
  get isNew() {
    return !(this.options.addressNo > 0);
  }

  #changed() {
    const { record } = this;
    if (!record.lastChanged.length) return; // only a reply
    this.options.parentPopup.isChanged = true;
    if (record.lastChanged.some(name => !POSITION.some(part => part === name))) record.set('HasDirtyProperty', true);
  }

  #countryChanged() {
    this.record.set('State', '');
    this.render();
  }

  positionEdited() {
    this.record.set('GeoCodeSource', 'User');
  }

  /** The web service looks the position up again only if it is missing or old. */
  get mayRecalculate() {
    const { Latitude, Longitude, GeocodeServerDateTime } = this.#original;
    if (this.isNew) return false;
    if (Latitude == null || Longitude == null || !GeocodeServerDateTime) return true;
    const days = dayjs(clock.now()).diff(GeocodeServerDateTime, 'day');
    return days > AppModel.featureNumber('MinimumGeocodeRecalcAge');
  }

  openMap() {
    const { Latitude, Longitude, Address1, Address2, Address3, City, State, PostalCode } = this.record.attributes;
    const hasPosition = [Latitude, Longitude].every(part => part != null && part !== '');
    const street = [Address1 ?? '', Address2, Address3].filter(line => line != null);
    openMap(hasPosition ? `${Latitude},${Longitude}` : [...street, City, `${State} ${PostalCode}`].join(','));
  }

  save() {
    return this.#once(async () => {
      await this.#askAboutPosition();
      await this.#saveAddress();
    });
  }

  /** The address has changed, but its position has not. */
  async #askAboutPosition() {
    const { record, options } = this;
    const isKept = (name: (typeof POSITION)[number]) =>
      record.has(name) && String(record.get(name)) === String(this.#original[name]);
    if (this.isNew || !record.get('HasDirtyProperty') || !POSITION.some(isKept)) return;
    const { AddressControl_AlertMessage_Title: title, AddressControl_AlertMessage_Text: text } =
      LocalizedStrings.DesktopClient_Views;
    const { parentPopup } = options;
    const isWanted = await MessageBox.confirm(title, text, {
      parentPopup,
      UseYesNoLabels: true,
      ShowParentAfterOk: true,
    });
    if (!isWanted) record.set({ Latitude: null, Longitude: null });
  }

  async #saveAddress() {
    const { record, isNew } = this;
    const { IsPrivate, parentPopup } = this.options;
    const isSaved = await sendChange({
      record,
      send: ignoreWarnings =>
        isNew && IsPrivate
          ? this.#sendNew(record.clone(), stored => {
              if (stored) record.set({ PK: stored.id as number, AddressNo: stored.id as number }, { received: true });
              return record.saveAs(true, ignoreWarnings);
            })
          : record.saveAs(IsPrivate, ignoreWarnings),
      ...this.#failure('Address (saveAddress)', 'An error occurred while saving Address.'),
    });
    if (!isSaved) return;
    parentPopup.close();
    if (isNew) EventDispatcher.trigger('addaddresslistitem', record.get('AddressNo'));
    else EventDispatcher.trigger('refreshaddresslistitem', record.id);
  }

  #failure(objectName: string, whatHappened: string) {
    const { parentPopup } = this.options;
    return { objectName, whatHappened, parentPopup, isDoneWhenStored: true, isRefusalSilent: true };
  }

  recalculateGeocodesRequest() {
    return this.#once(async () => {
      const { record } = this;
      const isDone = await sendChange({
        record,
        send: IgnoreWarnings => {
          const body = { IgnoreWarnings, SelectionGroupNo: 0, AddressNo: record.id };
          return callService('POST', 'address/recalculategeocodesrequest/', { body });
        },
        ...this.#failure(
          'Address Control (recalculateGeocodesRequest)',
          'An error occurred while Address Recalculate Geocodes Request.',
        ),
      });
      if (!isDone) return;
      const texts = LocalizedStrings.DesktopClient_Views;
      const { parentPopup } = this.options;
      await MessageBox.tell(
        texts.AddressReview_btnRecalculateGeocodes_Text,
        texts.AddressReview_RecalculateGeocodes_ConfirmationText,
        { parentPopup, ShowParentAfterOk: true },
      );
    });
  }
}
