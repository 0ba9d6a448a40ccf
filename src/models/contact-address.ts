import { DataRecord } from '../lib/record';
import { RecordList } from '../lib/record-list';

export interface PostalAddress {
  Address1: string;
  Address2: string;
  Address3: string;
  City: string;
  State: string;
  PostalCode: string;
}

export interface ContactAddress extends PostalAddress {
  /** 0 for an address that was never saved. */
  PK: number;
  /** The number that the first save gave. */
  AddressNo: number;
  OwnerContactName: string;
  Country: string;
  Region: string;
  CarrierRoute: string;
  Latitude: number | string | null;
  Longitude: number | string | null;
  /** "User" when the user gave the position. */
  GeoCodeSource: string;
  GeocodeServerDateTime: string | null;
  /** More than the position was edited, so the position may be stale. */
  HasDirtyProperty: boolean;
  IsPrivate: boolean;
  IsActive: boolean;
  SortName: string;
  IgnoreWarnings: boolean;
}

export class ContactAddressModel extends DataRecord<ContactAddress> {
  static override readonly path = 'contact/address/';

  protected override defaults() {
    return { Country: 'United States of America' };
  }

  /** A private address is listed under its owner's name. */
  async saveAs(isPrivate: boolean, IgnoreWarnings = false) {
    const listing = { IsPrivate: true, IsActive: true, SortName: this.get('OwnerContactName') };
    const values = { ...(isPrivate && listing), IgnoreWarnings };
    const reply = (await this.save(values, { data: { IsPrivateAddress: isPrivate } })) as Partial<ContactAddress>;
    if (reply.AddressNo) this.set('AddressNo', reply.AddressNo, { received: true });
    return reply;
  }
}

export class ContactAddressCollection extends RecordList<ContactAddressModel> {
  static override readonly path = 'contact/address/';
  static override readonly storeName = 'contactaddresses';
  static override readonly record = ContactAddressModel;

  /** The local store is for those who ask for it, whatever the mode. */
  protected override chooseStore(online = true) {
    return super.chooseStore(online);
  }
}
