import { plusDays, shown } from '../local-time.ts';
import { type Address, addressAt } from './places.ts';
import { table } from './world.ts';

export interface Store {
  PK: number;
  LongName: string;
  /** The store's number in the trade's own directory. */
  TDLinxID: string;
  RetailerNo: number;
  Address: Address;
  phone: string;
  manager: string;
  BitmapName: 'IconStoreOpen' | 'IconStoreClosed' | 'IconStoreFuture';
  /** As people read it. */
  LastVisit: string;
}

/** One for nearly every letter, so that the pickers have something to jump to. */
const RETAILERS = [
  '24 Corner',
  'Applegate Foods',
  'Brightwell Market',
  'Cornerstone Grocers',
  'Dunmore Home',
  'Eastlake Fresh',
  'Fairbank Foods',
  'Greenfold Market',
  'Hearthside Hardware',
  'Ivyfield Market',
  'Juniper & Co',
  'Kestrel Foods',
  'Larkspur Home',
  'Meadowline',
  'Northgate Grocers',
  'Oakmoor Hardware',
  'Pennywise Foods',
  'Quayside Market',
  'Rowanberry',
  'Silverbirch Home',
  'Thornbury Foods',
  'Underhill Market',
  'Valleyway',
  'Westering Foods',
  'Yarrow Market',
  'Zinnia Home',
];

export const retailers = RETAILERS.map((Label, index) => ({ PK: index + 1, Label }));

export const FIRST_STORE = 2001;
const STORES_OF_A_RETAILER = 12;
const MANAGERS = ['Ines Okafor', 'Paul Drummond', 'Greta Halvorsen', 'Sam Whitlock', 'Noor Rahimi'];

export const stores = table<Store>(
  'Store',
  store => store.PK,
  world =>
    Array.from({ length: RETAILERS.length * STORES_OF_A_RETAILER }, (_, index): Store => {
      const PK = FIRST_STORE + index;
      const retailer = index % RETAILERS.length;
      const closed = index % 97 === 96;
      return {
        PK,
        LongName: `${RETAILERS[retailer]} #${101 + index}`,
        TDLinxID: String(5_100_000 + index * 13),
        RetailerNo: retailers[retailer].PK,
        Address: addressAt(index),
        phone: `555-01${String(index % 100).padStart(2, '0')}`,
        manager: MANAGERS[index % MANAGERS.length],
        BitmapName: closed ? 'IconStoreClosed' : 'IconStoreOpen',
        LastVisit: shown(plusDays(world.madeAt, -3 - (index % 40)), 'MM/DD/YYYY'),
      };
    }),
);
