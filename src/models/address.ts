import { withQuery } from '../lib/address';
import { DataRecord, type Transfer } from '../lib/record';
import { RecordList } from '../lib/record-list';
import type { ContactAddressModel, PostalAddress } from './contact-address';

export interface Address extends PostalAddress {
  /** Above 0 for a real place. */
  PK: number;
  OwnerContactName: string;
  IsHotel: boolean;
  /** A work location that the employee has entered. */
  IsPrivate: boolean;
  /** An employee's home, whose street is not shown. */
  IsEmployee: boolean;
}

/** A place where travel can start or end. */
export class AddressModel extends DataRecord<Address> {
  static override readonly path = 'address/';
}

/** In the order in which the web service is asked. */
const QUERY_NAMES = [
  ['name', 'Name'],
  ['address', 'Address'],
  ['city', 'City'],
  ['state', 'State'],
  ['postalCode', 'PostalCode'],
  ['filterType', 'filterType'],
  ['addrno', 'addrno'],
  ['supervisorno', 'HRManagerNo'],
  ['teamno', 'TeamNo'],
  ['regionno', 'RegionNo'],
  ['branchno', 'BranchNo'],
  ['districtno', 'DistrictNo'],
  ['retailerno', 'RetailerNo'],
] as const;

type FilterName = (typeof QUERY_NAMES)[number][0];
export type AddressFilters = { [Name in Exclude<FilterName, 'filterType'>]?: string | number | null } & {
  filterType?: 'Home' | 'Employee' | 'Store' | 'Hotel' | 'Private' | '';
};

/** Homes come from the employee's record, as contact addresses. */
export type Place = AddressModel | ContactAddressModel;

/** What a search for a place has found. */
export class AddressCollection extends RecordList<AddressModel> {
  static override readonly record = AddressModel;
  static override readonly path = 'address/';
  static override readonly storeName = 'addresses';

  /** The local store is for those who ask for it, whatever the mode. */
  protected override chooseStore(online = true) {
    return super.chooseStore(online);
  }

  populateHomeAddresses(homeAddresses?: readonly Place[]) {
    if (homeAddresses) this.reset(homeAddresses as readonly AddressModel[]);
  }

  /** Searches the web service; the employee's own homes are at hand. */
  async fetchFiltered(filters: AddressFilters, options?: Transfer, homeAddresses?: readonly Place[]) {
    if (filters.filterType === 'Home') return this.populateHomeAddresses(homeAddresses);
    const given = QUERY_NAMES.filter(([member]) => filters[member] !== '');
    const query = Object.fromEntries(given.map(([member, name]) => [name, filters[member]]));
    return this.fetch({ ...options, url: withQuery(`${this.url()}?`, query), reset: true });
  }
}
