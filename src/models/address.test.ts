import { beforeEach, expect, test } from 'vitest';
import { connection } from '../lib/connection';
import { AddressCollection, type AddressFilters } from './address';
import { ContactAddressCollection } from './contact-address';

let sent: string[];

beforeEach(() => {
  sent = [];
  connection.serviceRoot = '/';
  connection.request = async (_method, address) => {
    sent.push(address);
    return { Collection: [] };
  };
});

test.each<[AddressFilters, string]>([
  [{ filterType: 'Store', state: 'MO', city: 'St. Louis', name: '' }, 'City=St.%20Louis&State=MO&filterType=Store'],
  [{ supervisorno: 17, filterType: 'Employee' }, 'filterType=Employee&HRManagerNo=17'],
  [{ name: 'A&B=C' }, 'Name=A%26B%3DC'],
  [{}, ''],
])('places are searched by %j', async (filters, query) => {
  await new AddressCollection().fetchFiltered(filters);
  expect(sent).toEqual([`/address/?${query}`]);
});

test("the employee's own homes need no search", async () => {
  const homes = new ContactAddressCollection([{ PK: 1 }, { PK: 2 }]);
  const places = new AddressCollection([{ PK: 9 }]);
  await places.fetchFiltered({ filterType: 'Home' }, {}, homes.models);
  expect([places.models.map(({ id }) => id), sent]).toEqual([[1, 2], []]);
});
