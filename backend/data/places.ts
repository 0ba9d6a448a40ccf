import type { PostalAddress } from '../../src/models/contact-address.ts';

export interface Address extends PostalAddress {
  Latitude: number;
  Longitude: number;
}

const CITIES = [
  { City: 'Alderbrook', State: 'OH', zip: 43901, Latitude: 39.96, Longitude: -83.01 },
  { City: 'Millhaven', State: 'OH', zip: 43915, Latitude: 40.1, Longitude: -82.92 },
  { City: 'Harrow Falls', State: 'OH', zip: 43922, Latitude: 39.85, Longitude: -82.81 },
  { City: 'Quarry Bend', State: 'IN', zip: 47904, Latitude: 39.79, Longitude: -86.12 },
  { City: 'Pinemere', State: 'IN', zip: 47911, Latitude: 39.91, Longitude: -86.05 },
  { City: 'Saltwick', State: 'KY', zip: 42902, Latitude: 38.22, Longitude: -85.71 },
  { City: 'Fernleigh', State: 'KY', zip: 42918, Latitude: 38.05, Longitude: -84.51 },
] as const;

/** The firm's areas follow the towns: districts within branches within regions. */
export const regions = [
  { PK: 1, Label: 'Midlands' },
  { PK: 2, Label: 'South' },
];

export const branches = [
  { PK: 11, Label: 'River Valley', state: 'OH', regionNo: 1 },
  { PK: 12, Label: 'Quarry Hills', state: 'IN', regionNo: 1 },
  { PK: 13, Label: 'Bluegrass', state: 'KY', regionNo: 2 },
];

const branchIn = (state: string) => branches.find(branch => branch.state === state) ?? branches[0];

export const districts = CITIES.map(({ City, State }, index) => ({
  PK: 101 + index,
  Label: City,
  branchNo: branchIn(State).PK,
}));

export function areaOf({ City, State }: Pick<Address, 'City' | 'State'>) {
  const branch = branchIn(State);
  return {
    district: districts.find(({ Label }) => Label === City) ?? districts[0],
    branch,
    region: regions.find(({ PK }) => PK === branch.regionNo) ?? regions[0],
  };
}

const STREETS = ['Maple Street', 'Station Road', 'Orchard Lane', 'Canal Street', 'Hill Road', 'Market Square'];
const FULL_CIRCLE = 2 * Math.PI;
/** The golden angle spreads any number of places evenly around a town. */
const TURN = FULL_CIRCLE * 0.381966;
const TOWN_RADIUS_DEGREES = 0.15;

const NEIGHBOURS = 45;
/** Added to a number, it gives another place in the same town. */
export const SAME_TOWN = NEIGHBOURS * CITIES.length;

/** The same number always gives the same place, and numbers near each other are neighbours. */
export function addressAt(number: number): Address {
  const { City, State, zip, Latitude, Longitude } = CITIES[Math.floor(number / NEIGHBOURS) % CITIES.length];
  const round = (degrees: number) => Math.round(degrees * 1e5) / 1e5;
  const distance = TOWN_RADIUS_DEGREES * Math.sqrt((number % 50) / 50);
  return {
    Address1: `${(number * 37) % 900 || 12} ${STREETS[number % STREETS.length]}`,
    Address2: '',
    Address3: '',
    City,
    State,
    PostalCode: String(zip + (number % 9)),
    Latitude: round(Latitude + distance * Math.cos(number * TURN)),
    Longitude: round(Longitude + distance * Math.sin(number * TURN)),
  };
}

export const singleLine = ({ Address1, City, State, PostalCode }: Address) =>
  `${Address1}, ${City}, ${State} ${PostalCode}`;

const EARTH_RADIUS_MILES = 3959;

export function milesBetween(one: Address, other: Address): number {
  const radians = (degrees: number) => (degrees * Math.PI) / 180;
  const north = radians(other.Latitude - one.Latitude);
  const east = radians(other.Longitude - one.Longitude) * Math.cos(radians((one.Latitude + other.Latitude) / 2));
  return Math.round(EARTH_RADIUS_MILES * Math.hypot(north, east) * 10) / 10;
}
