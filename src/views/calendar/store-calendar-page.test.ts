import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { clock } from '../../lib/clock';
import { openRecordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import { EmployeeModel } from '../../models/employee';
import { UserModel } from '../../models/user';
import { EventDispatcher } from '../../services/event-dispatcher';
import { pages } from '../../services/screen';
import { callService } from '../../services/web-service';
import { StoreCalendarPage, type StoreCalendarPageOptions } from './store-calendar-page';
import { setUp } from './testing';

vi.mock('../../services/web-service', { spy: true });

const request = vi.mocked(callService);
let page: StoreCalendarPage;

const workIn = (store: unknown) => ({
  PK: store,
  Type: 'Assignment',
  BeginDate: '2026-12-24T00:00:00',
  EndDate: '2026-12-24T00:00:00',
  EndTime: '2026-12-24T10:00:00',
  StoreLongName: 'Store',
  EmployeeInfo: { PK: 1, NameLFM: `Worker of ${store}` },
});

function open(options?: StoreCalendarPageOptions) {
  page?.remove();
  page = new StoreCalendarPage(options);
  pages.changePage(page);
}

const cards = () =>
  [...page.el.querySelectorAll('.time-list .tcc')].map(card => card.querySelector('.line')?.textContent);
const shownStore = () => page.el.querySelector('.shown-employee')?.textContent?.trim();
const storesAsked = () => request.mock.calls.map(([, , options]) => options?.query?.StoreNo);

beforeAll(async () => {
  openRecordStore({ version: 1, stores: ['App', 'User'], secrets: [] });
  vi.spyOn(clock, 'now').mockReturnValue(new Date(2026, 11, 24, 9));
  await setUp();
});
beforeEach(() => {
  AppModel.attributes = { OnlineState: true, Features: {} };
  const HomeStore = { PK: 3, LongName: 'Home Market', DisplayHomeStore: 'Home' };
  UserModel.set('Employee', new EmployeeModel({ PK: 42, HomeStore }));
  request.mockImplementation(async (_method, _path, options) => [workIn(options?.query?.StoreNo)]);
});
afterEach(() => {
  page.remove();
  vi.clearAllMocks();
});

test('the home store comes first, with its employees; later the store that was looked at last', async () => {
  open();
  await vi.waitFor(() => expect(cards()).toEqual(['Worker of 3']));
  expect(shownStore()).toBe('Home Market');
  AppModel.set({ Store_selectedJobNo: 5, Store_selectedSortID: 'optStore' });
  page.setStoreNo(7, 'Corner Shop');
  await vi.waitFor(() => expect(cards()).toEqual(['Worker of 7']));
  expect([AppModel.get('Store_selectedJobNo'), AppModel.get('Store_selectedSortID')]).toEqual([0, null]);
  page.calendarView._navigateSchedulerView('month');

  open();
  expect([shownStore(), page.calendarView.getScheduler().viewName]).toEqual(['Corner Shop', 'month']);
  expect(storesAsked()).toEqual([3, 7, 7]);
});

test('only another store, another time or a change of work is asked for, and late answers are dropped', async () => {
  let answerFirst = (_answer: object[]) => {};
  request.mockReturnValueOnce(
    new Promise(answer => {
      answerFirst = answer;
    }),
  );
  open();
  page.setStoreNo(7, 'Corner Shop');
  answerFirst([workIn(3)]);
  await vi.waitFor(() => expect(cards()).toEqual(['Worker of 7']));
  page.setStoreNo(7, 'Corner Shop');
  expect(storesAsked()).toEqual([3, 7]);
  EventDispatcher.trigger('timeUpdated');
  expect(storesAsked()).toEqual([3, 7, 7]);
});

test('without any store nothing is asked', async () => {
  UserModel.set('Employee', new EmployeeModel({ PK: 42 }));
  open();
  await vi.waitFor(() => expect(AppModel.get('storeCalendarDisplayDate')).toBe('2026-12-24'));
  expect([shownStore(), cards(), storesAsked()]).toEqual(['', [], []]);
});
