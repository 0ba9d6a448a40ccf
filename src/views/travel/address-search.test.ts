import { beforeEach, expect, test, vi } from 'vitest';
import { type Address, AddressModel } from '../../models/address';
import { AppModel } from '../../models/app';
import { EmployeeModel } from '../../models/employee';
import { TravelModel } from '../../models/travel';
import { UserModel } from '../../models/user';
import { application } from '../../services/application';
import { pages, popups } from '../../services/screen';
import { openText, turn } from '../calendar/testing';
import { answer, answerLater, prepare, pressAll, sent, sentTo } from '../scheduling/testing';
import { type AddressKind, OrganisationFilter, toFilters } from './address-filters';
import { AddressSearchView } from './address-search';
import { chooseAddress } from './choose-address';

vi.mock('../../services/web-service', { spy: true });

const HOME = { PK: 3, OwnerContactName: 'Home' };

beforeEach(async () => {
  await prepare();
  AppModel.set({ States: [{ State: 'OH' }], calendarEmployeeNo: null });
  UserModel.set('Employee', new EmployeeModel({ PK: 42, HomeAddresses: [HOME] }), { silent: true });
});

function open(data: object = {}) {
  const model = new TravelModel({ PK: 0, EmployeeNo: 42, FromAddress: {}, ToAddress: {}, BreakTimes: [], ...data });
  const page = new AddressSearchView({ model, toFromType: 'to' });
  pages.changePage(page);
  return { page, model };
}

const listed = (page: AddressSearchView) =>
  [...page.list.el.querySelectorAll('.grow')].map(each => each.textContent.trim());
const back = () => vi.mocked(application.VUVeruda.back).mock.calls.length;
const places = (length: number) =>
  Array.from({ length }, (_, index) => ({ PK: index + 1, OwnerContactName: `Place ${index + 1}` }));

function choose(page: AddressSearchView, kind: AddressKind) {
  const field = page.el.querySelector('select') as HTMLSelectElement;
  field.value = kind;
  field.dispatchEvent(new Event('change'));
}

function type(page: AddressSearchView, name: string, value: string) {
  (page.el.querySelector(`[name=${name}]`) as HTMLInputElement).value = value;
}

test('a narrower choice stays only within the wider one that it was made in', () => {
  const filter = new OrganisationFilter();
  filter.choose('Region', 'North', 11);
  filter.choose('Team', 'Blue', 5);
  expect(filter.choices.Region).toBeUndefined();
  filter.choose('Region', 'North', 11);
  filter.choose('District', 'Dock', 31);
  filter.clear('Team');
  expect([filter.choices.Region?.key, filter.parametersFor('Region')]).toEqual([11, { TeamNo: undefined }]);
  filter.choose('Team', 'Blue', 5);
  expect([filter.choices.Region?.key, filter.choices.District?.key]).toEqual([11, 31]);
  filter.choose('Branch', 'East', 21);
  expect([filter.choices.Region?.key, filter.choices.District]).toEqual([11, undefined]);

  filter.choose('Retailer', 'Corner', 9);
  const typed = { name: 'a', city: '' };
  expect(toFilters('Employee', typed, filter)).toEqual({
    name: 'a',
    teamno: 5,
    regionno: 11,
    branchno: 21,
    filterType: 'Employee',
  });
  expect(toFilters('Hotel', typed, filter)).toEqual({ name: 'a', filterType: 'Hotel' });
});

test.each<[string, Partial<Address>, Partial<Address>, object, boolean[]]>([
  ['from a store home', { PK: 1 }, { PK: 3 }, {}, [true, true]],
  ['from a hotel to a store', { PK: 2, IsHotel: true }, { PK: 1 }, {}, [false, true]],
  ['from store to store', { PK: 1 }, { PK: 4 }, { Commute: true }, [false, false]],
  ['home, with its miles locked', { PK: 1 }, { PK: 3 }, { IsMileageOrTimeLocked: true }, [true, false]],
])('travel %s', (_, FromAddress, to, data, expected) => {
  const travel = new TravelModel({ FromAddress, ToAddress: {}, Commute: false, ...data });
  chooseAddress(travel, 'to', new AddressModel(to), [new AddressModel(HOME)]);
  expect([travel.get('IsToMyHome'), travel.get('Commute')]).toEqual(expected);
  expect([travel.changedAfterFetch, travel.isUserSelectedToAddress, travel.isUserSelectedFromAddress]).toEqual([
    true,
    true,
    false,
  ]);
});

test('the homes are those of whoever has travelled, and are asked for once', async () => {
  const { page } = open();
  await vi.waitFor(() => expect(listed(page)).toEqual(['Home']));
  expect([sent, page.viewingResultsTab]).toEqual([[], false]);

  answer('employee/profile', { PK: 43, HomeAddresses: [{ PK: 8, OwnerContactName: 'Cabin' }] });
  const { page: other } = open({ EmployeeNo: 43, ToAddress: { PK: 1 } });
  await vi.waitFor(() => expect(listed(other)).toEqual(['Cabin']));
  choose(other, 'Private');
  choose(other, 'Home');
  await turn();
  expect([listed(other), sentTo('employee/profile').length, other.viewingResultsTab]).toEqual([['Cabin'], 1, true]);
});

test.each([
  [0, 'returned no addresses', false],
  [99, '', true],
  [100, 'the first 100 addresses', true],
])('%i addresses', async (count, text, staysOnResults) => {
  const { page } = open();
  choose(page, 'Store');
  void page.populateResults();
  await vi.waitFor(() => expect(openText()).toContain('at least one filter'));
  await pressAll('OK');
  expect(sentTo('address/')).toEqual([]);

  answer('address/?', { Collection: places(count) });
  type(page, 'name', "O'Hara & Co");
  const isOver = page.populateResults();
  await vi.waitFor(() => expect(listed(page).length).toBe(count));
  await turn();
  expect(openText()).toContain(text);
  if (popups.open) await pressAll('OK');
  await isOver;
  expect(page.viewingResultsTab).toBe(staysOnResults);
  expect(sentTo('address/?')[0].path).toBe("address/?Name=O'Hara%20%26%20Co&filterType=Store");
});

test('the list shows what was asked for last', async () => {
  const { page } = open();
  const answerFirst = answerLater('address/?', { Collection: places(2) });
  choose(page, 'Hotel');
  type(page, 'city', 'Alder');
  const first = page.populateResults();
  await page.populateResults();
  answerFirst({ Collection: places(1) });
  await first;
  expect(listed(page).length).toBe(2);
});

test('an address is chosen once, and one that comes after Cancel changes nothing', async () => {
  answer('address/3', { ...HOME, City: 'Ely' });
  const { page, model } = open();
  await vi.waitFor(() => expect(listed(page).length).toBe(1));
  const box = page.list.el.querySelector('input') as HTMLInputElement;
  box.click();
  box.click();
  await page.SelectAddress();
  expect([page.list.selected, sent]).toEqual([undefined, []]);
  box.click();
  await Promise.all([page.SelectAddress(), page.SelectAddress()]);
  expect([model.get('ToAddress').get('City'), model.get('IsToMyHome'), back()]).toEqual(['Ely', true, 1]);

  const { page: left, model: kept } = open();
  await vi.waitFor(() => expect(listed(left).length).toBe(1));
  const send = answerLater('address/3');
  left.list.el.querySelector('input')?.click();
  const isOver = left.SelectAddress();
  left.cancel();
  send(HOME);
  await isOver;
  expect([kept.get('ToAddress').id, back()]).toEqual([undefined, 2]);
});
