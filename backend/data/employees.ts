import type { LocalTime } from '../local-time.ts';
import { type Address, addressAt, SAME_TOWN } from './places.ts';
import { table } from './world.ts';

export interface Employee {
  PK: number;
  FirstName: string;
  LastName: string;
  Title: string;
  IsThirdParty: boolean;
  active: boolean;
  TeamNo: number;
  /** Nobody stands above a manager here. */
  managerNo: number | null;
  home: Address;
  phone: string;
  standardMinutes: number | null;
  /** In miles; null: any distance. */
  MaxTravelDistance: number | null;
  GeoLocOptInMethod: 'Employee Opt In' | 'Admin Opt In' | 'None';
  /** "" while the employee has not agreed. */
  optedInAt: LocalTime;
}

export const MANAGER = 17;
/** The employee whose days are told in full. */
export const FIELD_EMPLOYEE = 42;
export const THIRD_PARTY = 58;
export const NEWCOMER = 63;
/** They work in the same stores as the field employee. */
export const COLLEAGUES = [71, 72, 73, 74];

export const TEAMS = [
  { TeamNo: 1, team: 'Grocery North' },
  { TeamNo: 2, team: 'Home and Hardware' },
];

const FIRST_NAMES = [
  'Ada',
  'Bruno',
  'Clara',
  'Dario',
  'Elin',
  'Felix',
  'Gwen',
  'Hugo',
  'Iris',
  'Jonas',
  'Kira',
  'Leon',
];
const LAST_NAMES = [
  'Abernathy',
  'Bellamy',
  'Cartwright',
  'Delacroix',
  'Eastwood-Hale',
  'Fairweather',
  'Gallagher',
  'Hollis',
  'Ingram',
  'Jessop',
  'Kowalczyk',
  'Larkin',
  'Marchetti',
  'Novak',
  'Osterberg',
  'Pemberton',
  'Quill',
  'Ravenscroft',
  'Sandoval',
  'Thackeray',
  'Underwood',
  'Vasquez',
  'Winslow',
  'Xanthos',
  'Yardley',
  'Zeller',
];

/** Nobody lives in a store. */
const HOMES = 4 * SAME_TOWN;

const employee = (PK: number, FirstName: string, LastName: string, more?: Partial<Employee>): Employee => ({
  PK,
  FirstName,
  LastName,
  Title: 'Field Representative',
  IsThirdParty: false,
  active: true,
  TeamNo: 1,
  managerNo: MANAGER,
  home: addressAt(PK + HOMES),
  phone: `555-02${String(PK % 100).padStart(2, '0')}`,
  standardMinutes: 38 * 60,
  MaxTravelDistance: 60,
  GeoLocOptInMethod: 'Employee Opt In',
  optedInAt: '',
  ...more,
});

export const employees = table<Employee>(
  'Employee',
  ({ PK }) => PK,
  () => [
    employee(MANAGER, 'Ruth', 'Ashdown', { Title: 'District Manager', managerNo: null }),
    employee(FIELD_EMPLOYEE, 'Mara', 'Lindqvist'),
    employee(THIRD_PARTY, 'Toby', 'Fenwick', { IsThirdParty: true, Title: 'Contractor' }),
    employee(NEWCOMER, 'Lea', 'Moreau'),
    employee(COLLEAGUES[0], 'Amir', 'Haddad'),
    employee(COLLEAGUES[1], 'Nina', 'Petrova'),
    employee(COLLEAGUES[2], 'Owen', 'Castell', { TeamNo: 2 }),
    employee(COLLEAGUES[3], 'Priya', 'Nandakumar', { TeamNo: 2 }),
    ...LAST_NAMES.flatMap((lastName, last) =>
      FIRST_NAMES.map((firstName, first) => {
        const index = last * FIRST_NAMES.length + first;
        return employee(1001 + index, firstName, lastName, {
          TeamNo: 1 + (index % TEAMS.length),
          active: index % 15 !== 14,
          IsThirdParty: index % 11 === 10,
        });
      }),
    ),
  ],
);

export const nameFirst = ({ FirstName, LastName }: Employee) => `${FirstName} ${LastName}`;
export const nameLast = ({ FirstName, LastName }: Employee) => `${LastName}, ${FirstName}`;
export const employeeId = ({ PK }: Employee) => `E${String(PK).padStart(5, '0')}`;
