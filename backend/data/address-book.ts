import { type ContactAddress, contactAddresses } from './contact-addresses.ts';
import { employees } from './employees.ts';
import { type Address, addressAt, areaOf } from './places.ts';
import { type Store, stores } from './stores.ts';
import type { World } from './world.ts';

export type AddressKind = 'Employee' | 'Store' | 'Hotel' | 'Private';

/** Any place where a travel can begin or end. */
export interface Place extends Omit<Address, 'Latitude' | 'Longitude'> {
  PK: number;
  kind: AddressKind;
  OwnerContactName: string;
  Latitude: number | null;
  Longitude: number | null;
  /** What the search can narrow down by; 0: does not apply. */
  retailerNo: number;
  managerNo: number;
  teamNo: number;
}

const FIRST_STORE_ADDRESS = 40_000;
const FIRST_HOTEL = 49_001;
const none = { retailerNo: 0, managerNo: 0, teamNo: 0 };

const HOTELS: (Address & { OwnerContactName: string })[] = [
  { OwnerContactName: 'Riverside Inn', ...addressAt(3) },
  { OwnerContactName: 'The Copper Kettle', ...addressAt(12) },
  { OwnerContactName: 'Hotel Station Road', ...addressAt(27) },
  {
    OwnerContactName: 'Harbour Lights, trade fair',
    ...addressAt(1),
    City: 'Port Sable',
    State: 'ME',
    PostalCode: '04999',
    Latitude: 44.1,
    Longitude: -69.1,
  },
];

export const storeAddressNo = (storeNo: number) => FIRST_STORE_ADDRESS + storeNo;

function personalPlace(world: World, address: ContactAddress): Place {
  const employee = employees(world).get(address.EmployeeNo);
  return {
    ...address,
    kind: address.isHome ? 'Employee' : 'Private',
    retailerNo: 0,
    managerNo: employee?.managerNo ?? 0,
    teamNo: employee?.TeamNo ?? 0,
  };
}

const storePlace = ({ PK, LongName, Address, RetailerNo }: Store): Place => ({
  ...Address,
  ...none,
  PK: storeAddressNo(PK),
  kind: 'Store',
  OwnerContactName: LongName,
  retailerNo: RetailerNo,
});

const hotels = HOTELS.map((hotel, index): Place => ({ ...hotel, ...none, PK: FIRST_HOTEL + index, kind: 'Hotel' }));

export const places = (world: World): Place[] => [
  ...[...contactAddresses(world).values()].map(address => personalPlace(world, address)),
  ...[...stores(world).values()].map(storePlace),
  ...hotels,
];

export function findPlace(world: World, addressNo: number): Place | undefined {
  const address = contactAddresses(world).get(addressNo);
  if (address) return personalPlace(world, address);
  const store = stores(world).get(addressNo - FIRST_STORE_ADDRESS);
  return store ? storePlace(store) : hotels.find(({ PK }) => PK === addressNo);
}

/** What the address search may ask for; an empty filter does not count. */
interface AddressFilter {
  kind: string;
  addressNo: string;
  name: string;
  address: string;
  city: string;
  state: string;
  postalCode: string;
  manager: string;
  team: string;
  region: string;
  branch: string;
  district: string;
  retailer: string;
}

export function searchPlaces(world: World, filter: AddressFilter): Place[] {
  const holds = (text: string, wanted: string) => text.toLowerCase().includes(wanted.toLowerCase());
  const is = (key: number, wanted: string) => !wanted || key === Number(wanted);
  return places(world).filter(place => {
    const area = areaOf(place);
    return (
      (!filter.kind || place.kind === filter.kind) &&
      is(place.PK, filter.addressNo) &&
      holds(place.OwnerContactName, filter.name) &&
      holds(place.Address1, filter.address) &&
      holds(place.City, filter.city) &&
      holds(place.State, filter.state) &&
      place.PostalCode.startsWith(filter.postalCode) &&
      is(place.managerNo, filter.manager) &&
      is(place.teamNo, filter.team) &&
      is(area.region.PK, filter.region) &&
      is(area.branch.PK, filter.branch) &&
      is(area.district.PK, filter.district) &&
      is(place.retailerNo, filter.retailer)
    );
  });
}
