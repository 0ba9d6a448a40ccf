import dayjs from 'dayjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { AppModel } from '../../models/app';
import { UserModel } from '../../models/user';
import { EventDispatcher } from '../../services/event-dispatcher';
import { pages, popups } from '../../services/screen';
import { press, turn } from '../calendar/testing';
import { answer, prepare, pressAll, sentTo } from '../scheduling/testing';
import { PrivateAddressDialog } from './private-address';

vi.mock('../../services/web-service', { spy: true });

const blank = { PK: 0, Country: 'USA', State: 'OH', City: '', Latitude: null, Longitude: null };
const located = { ...blank, PK: 7, Latitude: 40.5, Longitude: -80.5 };
const daysAgo = (days: number) => dayjs().subtract(days, 'day').subtract(1, 'hour').format('YYYY-MM-DDTHH:mm:ss');
const FAILED = () => Promise.reject({ status: 500 });
const REGIONS = [
  { Country: 'USA', State: 'OH' },
  { Country: 'Canada', State: 'ON' },
];

const added = vi.fn();
const refreshed = vi.fn();
EventDispatcher.on('addaddresslistitem', added);
EventDispatcher.on('refreshaddresslistitem', refreshed);

beforeEach(async () => {
  await prepare();
  UserModel.set('Permissions', { EditAddressLatitudeLongitude: 1 }, { silent: true });
  answer('statesandcountries', { Collection: REGIONS });
});

async function open(address: typeof blank | typeof located) {
  answer('contact/address', address);
  new PrivateAddressDialog({ addressNo: address.PK }).show();
  await vi.waitFor(() => expect(popups.open?.id).toBe('pupPrivateAddress'));
}

function enter(label: string, value: string) {
  const labels = [...(popups.open?.el.querySelectorAll('label') ?? [])];
  const field = labels.find(each => each.textContent.trim().startsWith(label))?.querySelector('input, select');
  (field as HTMLInputElement).value = value;
  field?.dispatchEvent(new Event('input'));
}

const saved = () => sentTo('contact/address').filter(({ body }) => body);

test('a new address is saved once, however often Save is pressed, and told by its number', async () => {
  await open(blank);
  const refusal = { SaveSucceeded: false, ValidationMessages: [{ IsError: true, Message: 'No city' }] };
  answer('contact/address', refusal, { SaveSucceeded: true, AddressNo: 9 });
  enter('Name', 'Barn');
  enter('Country', 'Canada');
  await pressAll('Save', 'OK');
  enter('City', 'Ely');
  await Promise.all([press('Save'), press('Save')]);
  await vi.waitFor(() => expect(added).toHaveBeenCalledWith(9));
  expect(saved().map(({ body }) => body.City)).toEqual(['', 'Ely']);
  const { body } = saved()[1];
  expect(body).toMatchObject({
    IsPrivate: true,
    SortName: 'Barn',
    State: '',
    Country: 'Canada',
    IgnoreWarnings: false,
  });
  expect([popups.open, refreshed.mock.calls]).toEqual([undefined, []]);
});

test('a new address whose answer was lost is not entered twice', async () => {
  await open(blank);
  answer('contact/address', FAILED, FAILED, { SaveSucceeded: true });
  const unit = { PK: 8, OwnerContactName: 'Barn', Address2: 'Unit 8', City: '', State: 'OH' };
  answer('address/?', { Collection: [unit, { ...unit, PK: 9, Address2: null }] });
  enter('Name', 'Barn');
  await pressAll('Save', 'OK');
  enter('City', 'Ely');
  await pressAll('Save', 'OK', 'Save');
  await vi.waitFor(() => expect(added).toHaveBeenLastCalledWith(9));
  expect(saved().map(({ path, body }) => [path, body.City])).toEqual([
    ['contact/address/0', ''],
    ['contact/address/9', 'Ely'],
    ['contact/address/9', 'Ely'],
  ]);
});

test.each([
  ['only the street', { 'Street 1': 'New Road' }, 'Yes', [40.5, -80.5]],
  ['the street, for a new position', { 'Street 1': 'New Road' }, 'No', [null, null]],
  ['one coordinate', { Latitude: '41' }, 'Yes', ['41', -80.5]],
  ['both coordinates', { Latitude: '41', Longitude: '-81' }, '', ['41', '-81']],
])('a change of %s', async (_, entries, choice, position) => {
  await open(located);
  answer('contact/address', { SaveSucceeded: true });
  for (const [label, value] of Object.entries(entries)) enter(label, value);
  await pressAll('Save');
  if (choice) await pressAll(choice);
  await vi.waitFor(() => expect(refreshed).toHaveBeenCalledWith(7));
  const { Latitude, Longitude } = saved()[0].body;
  expect([Latitude, Longitude]).toEqual(position);
});

test.each([
  ['as old as allowed', { GeocodeServerDateTime: daysAgo(30) }, true],
  ['a day older', { GeocodeServerDateTime: daysAgo(31) }, false],
  ['without a coordinate', { GeocodeServerDateTime: daysAgo(1), Latitude: null }, false],
  ['of a new address', { PK: 0 }, true],
])('a position %s', async (_, data, isKept) => {
  AppModel.set({ Features: { MinimumGeocodeRecalcAge: '30' } });
  UserModel.set('Permissions', { RequestGeocodeRecalculate: 1 }, { silent: true });
  await open({ ...located, ...data } as typeof located);
  const buttons = [...(popups.open?.el.querySelectorAll('button') ?? [])];
  expect(buttons.find(each => each.textContent.trim() === 'Recalculate Geocodes')?.disabled).toBe(isKept);
  await pressAll('Cancel');
});

test('a failed save brings the dialog back with what was typed; a failed load never opens it', async () => {
  await open(blank);
  answer('contact/address', FAILED);
  enter('Name', 'Barn');
  await pressAll('Save', 'OK');
  await vi.waitFor(() => expect(popups.open?.el.querySelector('input')?.value).toBe('Barn'));
  expect(pages.routeLocker?.('travel')).toBe(false); // a phone's Back asks as well
  await pressAll('Cancel');
  await vi.waitFor(() => expect(popups.open?.id).toBe('pupPrivateAddress'));
  await pressAll('Cancel', 'Discard Changes');
  expect([popups.open, pages.routeLocker]).toEqual([undefined, undefined]);

  const dialog = new PrivateAddressDialog({ addressNo: 7 });
  dialog.show();
  await pressAll('OK');
  await dialog.finished;
  await turn();
  expect(popups.open).toBeUndefined();
});
