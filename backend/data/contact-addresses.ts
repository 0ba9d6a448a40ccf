import type { LocalTime } from '../local-time.ts';
import { type Employee, employees, FIELD_EMPLOYEE, nameFirst } from './employees.ts';
import { type Address, addressAt } from './places.ts';
import { table } from './world.ts';

/** An address of a person; travel begins and ends at them. */
export interface ContactAddress extends Omit<Address, 'Latitude' | 'Longitude'> {
  PK: number;
  EmployeeNo: number;
  isHome: boolean;
  OwnerContactName: string;
  Country: string;
  Region: string;
  CarrierRoute: string;
  GeoCodeSource: string;
  Latitude: number | null;
  Longitude: number | null;
  GeocodeServerDateTime: LocalTime | null;
}

const FIRST_HOME = 30_000;
const SECOND_HOMES = [
  { PK: 39_001, OwnerContactName: 'Mara Lindqvist, weekend cottage', place: 11 },
  { PK: 39_002, OwnerContactName: 'Mara Lindqvist, parents', place: 26 },
];

const home = (PK: number, EmployeeNo: number, OwnerContactName: string, address: Address): ContactAddress => ({
  ...address,
  PK,
  EmployeeNo,
  isHome: true,
  OwnerContactName,
  Country: 'United States of America',
  Region: '',
  CarrierRoute: '',
  GeoCodeSource: 'Address',
  GeocodeServerDateTime: null,
});

export const homeNoOf = ({ PK }: Employee) => FIRST_HOME + PK;

export const contactAddresses = table<ContactAddress>(
  'Address',
  ({ PK }) => PK,
  world => [
    ...[...employees(world).values()].map(employee =>
      home(homeNoOf(employee), employee.PK, nameFirst(employee), employee.home),
    ),
    ...SECOND_HOMES.map(({ PK, OwnerContactName, place }) =>
      home(PK, FIELD_EMPLOYEE, OwnerContactName, addressAt(place)),
    ),
  ],
);
