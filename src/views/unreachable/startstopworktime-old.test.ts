/*
 * Drives the block of work times with a pinned clock through starting, stopping, restoring and
 * locating. The helpers build a view on a fresh assignment, press buttons by their label and read
 * back the rows and the timer. Expected times follow from a grid of 15 minutes and a shortest
 * break of 15 minutes.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { position } from '../../device/location';
import { clock } from '../../lib/clock';
import { connection } from '../../lib/connection';
import { openRecordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import { SJAModel } from '../../models/assignment';
import { EmployeeModel } from '../../models/employee';
import { UserModel } from '../../models/user';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { pages, popups } from '../../services/screen';
import { StartStopWorkTimeView } from './startstopworktime-old';

// The rest of the module stays real; only the permission to locate and the position itself are
// replaced, so no device is needed.
vi.mock('../../device/location', async original => ({
  ...(await original<object>()),
  canLocate: () => true,
  position: vi.fn(),
}));

const at = (time: string) => `2024-05-14T${time}-05:00`;
/**
 * Pins the clock: time stands still between two calls, and each step happens at exactly the given
 * moment.
 */
const moveTo = (time: string) => vi.spyOn(clock, 'now').mockReturnValue(new Date(at(time)));
const request = vi.fn(async (..._sent: unknown[]) => ({ SaveSucceeded: true }));

beforeAll(async () => {
  openRecordStore({ version: 1, stores: ['App', 'User', 'Punches'], secrets: [] });
  await loadLocalizedStrings('en');
});
beforeEach(() => {
  Object.assign(connection, { serviceRoot: '/', request });
  request.mockClear();
  // Both settings are 15 minutes, so recorded times land on quarter hours and shorter gaps make no
  // break.
  AppModel.set({ OnlineState: true, Features: { TimeInterval: '15', TimeBreakMinLimit: '15' } });
  UserModel.set({ RDUserNo: 1, Employee: new EmployeeModel({ PK: 42, GeoLocOptInMethod: 'Admin Opt In' }) });
});

function open(data = {}) {
  const model = new SJAModel({ PK: 7, BreakTimes: [], AdminTimes: [], Punches: [], ...data });
  const view = new StartStopWorkTimeView({ model, StartStopAllowed: true });
  view.render();
  return { view, model };
}
/**
 * Finds the button by its trimmed text; if there is none, nothing is pressed and the checks that
 * follow fail.
 */
const press = (el: HTMLElement, name: string) =>
  [...el.querySelectorAll('button')].find(({ textContent }) => textContent?.trim() === name)?.click();
const breaks = (model: SJAModel) =>
  model.get('BreakTimes').models.map(each => [each.get('BeginTime'), each.get('EndTime')]);
/**
 * The number of periods listed and the text of the timer.
 */
const shown = ({ el }: StartStopWorkTimeView) => [
  el.querySelectorAll('li').length,
  el.querySelector('[role=timer]')?.textContent,
];

test('each period of work is recorded as it stops, and the time between two is a break', () => {
  const { view, model } = open();
  moveTo('08:02:10');
  press(view.el, 'Start Work');
  // Starting alone writes nothing to the assignment's times; they are recorded at the stop.
  expect(model.get('BeginDate')).toBeFalsy();
  moveTo('10:01:00');
  press(view.el, 'Stop Work');
  // 08:02:10 goes to 08:00 and 10:01 to 10:00, which makes one period of two hours.
  expect([model.get('BeginTime'), model.get('EndTime'), shown(view)]).toEqual([
    at('08:00:00'),
    at('10:00:00'),
    [1, '02:00'],
  ]);
  moveTo('10:29:00');
  press(view.el, 'Start Work');
  moveTo('11:29:05');
  view.render();
  // The running part is not rounded: 2 hours recorded, plus 10:29:00 to 11:29:05, give 03:00:05.
  expect(shown(view)).toEqual([2, '03:00:05']);
  press(view.el, 'Stop Work');
  // 10:29 goes to 10:30 and 11:29:05 to 11:30. The 30 minutes from 10:00 become the break, and the
  // total settles at three hours.
  expect([breaks(model), model.get('EndTime')]).toEqual([[[at('10:00:00'), at('10:30:00')]], at('11:30:00')]);
  expect(shown(view)).toEqual([2, '03:00']);
});

test('earlier punches give back the work that they tell, once', async () => {
  moveTo('12:00:00');
  const punch = (Type: string, time: string) => ({ TimeNo: 7, Type, Location: { ClientDateTime: at(time) } });
  // Out of order on purpose: they have to be sorted before starts and stops can be paired.
  const Punches = [punch('Start', '11:00:20'), punch('Stop', '10:00:00'), punch('Start', '08:00:00')];
  const { view, model } = open({ Punches });
  pages.trigger('shown');
  press((await vi.waitUntil(() => popups.open)).el, 'Yes');
  await vi.waitFor(() => expect(view.currentlyWorking()).toBe(true));
  // 08:00 to 10:00 is recorded, and the start at 11:00:20 is still running. At noon that is 2
  // hours plus 59:40.
  expect([model.get('BeginTime'), model.get('EndTime'), shown(view)]).toEqual([
    at('08:00:00'),
    at('10:00:00'),
    [2, '02:59:40'],
  ]);
  // A second view on the same model must not ask again, as the first one marked the restore as
  // attempted.
  new StartStopWorkTimeView({ model, StartStopAllowed: true });
  pages.trigger('shown');
  expect(popups.open).toBeUndefined();
});

test('an employee who works away from the store is told once', async () => {
  moveTo('08:00:00');
  // Allows half a mile; the position below lies 0.88 degrees of latitude south of the store, some
  // 60 miles.
  AppModel.set('Features', { Allow_Start_Stop_GeoLoc_Collection: '1', Location_Compliance_Distance_In_Miles: '0.5' });
  UserModel.set('UserSettings', { ShowPXLocationComplianceAlert: 1 });
  const spot = { latitude: 41, longitude: -87, accuracy: 5, time: clock.now().getTime() };
  vi.mocked(position).mockResolvedValue(spot as Awaited<ReturnType<typeof position>>);
  const model = new SJAModel({ PK: 7, BreakTimes: [], AdminTimes: [], Punches: [] });
  const StoreInfo = { Address: { Latitude: 41.88, Longitude: -87.63 } };
  const view = new StartStopWorkTimeView({ model, StartStopAllowed: true, StoreInfo });
  view.startWork();
  const alert = await vi.waitUntil(() => popups.open);
  expect(alert.el.textContent).toMatch(/miles/);
  alert.finish();
  // The stop is just as far away, but the start has already used the one alert of this assignment.
  view.stopWork();
  await vi.waitFor(() => expect(request).toHaveBeenCalledTimes(2));
  expect(popups.open).toBeUndefined();
  // Only the first request for a position asks for high accuracy.
  expect(vi.mocked(position).mock.calls.map(([options]) => options?.highAccuracy)).toEqual([true, false]);
});
