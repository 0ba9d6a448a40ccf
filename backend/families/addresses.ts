import { findPlace, places, searchPlaces } from '../data/address-book.ts';
import { type ContactAddress, contactAddresses } from '../data/contact-addresses.ts';
import { employees, nameLast, TEAMS } from '../data/employees.ts';
import { requireAuthority, requirePermission } from '../data/permissions.ts';
import { branches, districts, regions } from '../data/places.ts';
import { retailers } from '../data/stores.ts';
import type { World } from '../data/world.ts';
import { Refusal } from '../refusal.ts';
import { error, type SaveRequest, save, saved } from '../saving.ts';
import { type Call, collection, type Service } from '../service.ts';
import { contactAddressRecord } from '../views/employee.ts';
import { addressRecord } from '../views/travel.ts';

const MOST_HITS = 100;
const COUNTRY = 'United States of America';
const OTHER_STATES = ['CA', 'NY', 'TX'];
const PROVINCES = ['ON', 'QC'];

interface Choice {
  PK: number;
  Label: string;
}

const statesOf = (world: World) => [...new Set([...places(world).map(({ State }) => State), ...OTHER_STATES])].sort();

/** What the filters of the address search offer, each within those chosen above it. */
const CHOICES: Record<string, (call: Call) => Choice[]> = {
  retailer: () => retailers,
  supervisor: ({ world }) => {
    const managers = new Set([...employees(world).values()].map(({ managerNo }) => managerNo));
    return employees(world)
      .where(({ PK }) => managers.has(PK))
      .map(manager => ({ PK: manager.PK, Label: nameLast(manager) }));
  },
  team: () => TEAMS.map(({ TeamNo, team }) => ({ PK: TeamNo, Label: team })),
  region: () => regions,
  branch: call => branches.filter(({ regionNo }) => isChosen(call, 'regionno', regionNo)),
  district: call =>
    districts.filter(
      ({ branchNo }) =>
        isChosen(call, 'branchno', branchNo) &&
        isChosen(call, 'regionno', branches.find(({ PK }) => PK === branchNo)?.regionNo),
    ),
};

function isChosen(call: Call, name: string, key?: number): boolean {
  const chosen = Number(call.query(name));
  return !chosen || chosen === key;
}

const BLANK: Omit<ContactAddress, 'EmployeeNo' | 'isHome'> = {
  PK: 0,
  OwnerContactName: '',
  Address1: '',
  Address2: '',
  Address3: '',
  City: '',
  State: '',
  PostalCode: '',
  Country: COUNTRY,
  Region: '',
  CarrierRoute: '',
  GeoCodeSource: '',
  Latitude: null,
  Longitude: null,
  GeocodeServerDateTime: null,
};

const coordinate = (sent: unknown) => (sent === null || sent === '' || sent === undefined ? null : Number(sent));

function saveContactAddress({ world, user, body, number }: Call<ContactAddress & SaveRequest>) {
  const known = contactAddresses(world).get(number('address'));
  if (known) requireAuthority(user, known.EmployeeNo);
  return save(body, body.City ? [] : [error('Please enter a city.')], () => {
    const { PK } = contactAddresses(world).add({
      ...BLANK,
      ...Object.fromEntries(Object.entries(body).filter(([name]) => name in BLANK)),
      Latitude: coordinate(body.Latitude),
      Longitude: coordinate(body.Longitude),
      PK: known?.PK ?? world.newKey(),
      EmployeeNo: known?.EmployeeNo ?? user.EmployeeNo,
      isHome: known?.isHome ?? false,
    });
    return known ? {} : { AddressNo: PK };
  });
}

export default function addressFamily(service: Service) {
  service.get('address/', ({ world, query }) => {
    const hits = searchPlaces(world, {
      kind: query('filtertype'),
      addressNo: query('addrno'),
      name: query('name'),
      address: query('address'),
      city: query('city'),
      state: query('state'),
      postalCode: query('postalcode'),
      manager: query('hrmanagerno'),
      team: query('teamno'),
      region: query('regionno'),
      branch: query('branchno'),
      district: query('districtno'),
      retailer: query('retailerno'),
    });
    return collection(hits.slice(0, MOST_HITS).map(addressRecord));
  });

  service.get('address/:address', ({ world, number }) => {
    const place = findPlace(world, number('address'));
    if (!place) throw new Refusal(404, 'This address does not exist.');
    return addressRecord(place);
  });

  service.post('address/recalculategeocodesrequest/', ({ user }) => {
    requirePermission(user, 'RequestGeocodeRecalculate');
    return saved();
  });

  service.get('contact/address/:address', ({ world, number }) =>
    number('address') ? contactAddressRecord(contactAddresses(world).need(number('address'))) : BLANK,
  );
  service.put('contact/address/:address', saveContactAddress);

  service.get('states/', ({ world }) => collection(statesOf(world).map(State => ({ State }))));

  service.get('statesandcountries/', ({ world }) =>
    collection([
      ...statesOf(world).map(State => ({ Country: COUNTRY, State })),
      ...PROVINCES.map(State => ({ Country: 'Canada', State })),
    ]),
  );

  service.get('travel/addressfilterdata/:filter/', call => {
    const choices = CHOICES[call.text('filter')];
    if (!choices) throw new Refusal(404, 'There is no such filter.');
    const typed = call.query('filter').toLowerCase();
    return collection(
      choices(call)
        .filter(({ Label }) => Label.toLowerCase().includes(typed))
        .map(({ PK, Label }) => ({ PK, Label })),
    );
  });
}
