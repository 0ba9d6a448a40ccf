/*
 * Exercises the travel page together with its loading, address proposals and saving, against a web
 * service whose replies are laid out in advance. A test queues replies, builds a model and its
 * page or calls the loader, changes the model or presses buttons, and then reads the model, the
 * dialog text and the recorded requests. The application, user and screen objects are shared
 * between tests, so the setup puts them back to known values before each one. Much of the work is
 * asynchronous: expected effects are awaited by polling, while effects that must not happen are
 * checked after a turn.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { FailedResponse } from '../../lib/http';
import { AddressModel } from '../../models/address';
import { AppModel } from '../../models/app';
import { SJAModel } from '../../models/assignment';
import { EmployeeModel } from '../../models/employee';
import { type Travel, TravelModel } from '../../models/travel';
import { UserModel } from '../../models/user';
import { application } from '../../services/application';
import { FormatSystemDate } from '../../services/format';
import { pages } from '../../services/screen';
import { goOn, openText, press, turn } from '../calendar/testing';
import { leaveFor } from '../common/testing';
import { answer, answerLater, prepare, pressAll, SAVED, sent, sentTo, WARNED } from '../scheduling/testing';
import { chooseAddress } from './choose-address';
import { openTravel } from './open-travel';
import { getLoadData, getViewData, TravelView } from './travel';

vi.mock('../../services/web-service', { spy: true });

/**
 * Serves both as the server's reply for a new travel and as the base of every model that open
 * builds. PK 0 means not yet saved, and the empty address objects have no PK, so the page takes
 * neither place as chosen.
 */
const BLANK = { PK: 0, BeginDate: '', BeginTime: '', EndTime: '', FromAddress: {}, ToAddress: {}, BreakTimes: [] };
/**
 * Puts a time on one fixed day. An end earlier than its beginning is meant as the next day: 22:00
 * to 01:30 is sent as May 14 to May 15.
 */
const at = (time: string) => `2024-05-14T${time}:00`;
const place = (PK: number, more = {}) => ({ PK, OwnerContactName: `Place ${PK}`, ...more });

beforeEach(async () => {
  await prepare();
  // The shared features and the list of reasons start empty, so that a flag or a list from one
  // test cannot decide the next.
  AppModel.set({ Features: {}, CommuteOverrideReasons: null, TimeInterval: 15, calendarEmployeeNo: null } as never);
  // Number 42 is also what open gives the travel, so by default it belongs to the user, and 43
  // stands for somebody else.
  UserModel.set('Employee', new EmployeeModel({ PK: 42 }), { silent: true });
  application.VUVeruda.currentTravel = undefined;
});

/**
 * Two reasons are out of use, so that a test can tell the one kept because the travel has it from
 * the one left out.
 */
const REASONS = [
  { PK: 1, Description: 'Tools', Active: true },
  { PK: 2, Description: 'Old', Active: false },
  { PK: 3, Description: 'Older', Active: false },
];

/**
 * Shows a page for BLANK overlaid with the given data, which wins because it is spread last. The
 * predicate handed to openTravel names the fragments that may be visited with changes pending;
 * leaving for others asks first.
 */
function open(data: object = {}, sja?: object) {
  const model = new TravelModel({ ...BLANK, EmployeeNo: 42, BeginDate: at('00:00'), ...data });
  const page = new TravelView({ model, sjamodel: sja && new SJAModel(sja), reasons: REASONS });
  application.VUVeruda.openWork = openTravel(model, fragment => fragment.startsWith('addresssearch'));
  pages.changePage(page);
  return { page, model };
}

const complete = { BeginTime: at('08:00'), EndTime: at('09:00'), FromAddress: place(1), ToAddress: place(2) };
const back = () => vi.mocked(application.VUVeruda.back).mock.calls.length;
const button = (page: TravelView, text: string) =>
  [...page.el.querySelectorAll('button')].find(each => each.textContent.trim() === text) as HTMLButtonElement;

/**
 * A refusal shows up as a call of failCallBack and not as a rejected promise, hence the flag next
 * to the result. An own failCallBack among the options would replace the spy and leave isRefused
 * false.
 */
const load = (options: object = {}) => {
  const failCallBack = vi.fn();
  return getLoadData({ failCallBack, ...options }).then(loaded => ({
    loaded,
    isRefused: failCallBack.mock.calls.length > 0,
  }));
};

// Each row gives a title, the options, the features and whether loading is refused. A flag forbids
// both as the text '0' and as the number 0. Travel for an assignment heeds its own flag and not
// the one for travel alone, saved travel opens despite both, and a stranger's is refused because
// the service denies the authority.
test.each([
  ['alone', {}, { Allow_Travel_Without_Assignment: '0' }, true],
  ['for an assignment', { sjaid: '7' }, { Allow_Travel_With_Assignment: 0 }, true],
  ['for an assignment, forbidden alone', { sjaid: '7' }, { Allow_Travel_Without_Assignment: 0 }, false],
  ['saved', { travid: '5' }, { Allow_Travel_Without_Assignment: 0, Allow_Travel_With_Assignment: 0 }, false],
  ['of a stranger', { employeeno: '43' }, {}, true],
])('travel %s', async (_, options, Features, isRefused) => {
  AppModel.set({ Features });
  answer('checkemployee', { HasAuthority: false });
  answer('time/travel', BLANK);
  expect((await load(options)).isRefused).toBe(isRefused);
  // A refusal has to come before the travel is requested, not after it.
  expect(sentTo('time/travel').length).toBe(isRefused ? 0 : 1);
});

test('new travel takes place on the day of its assignment, else on the one asked for, else today', async () => {
  answer('time/travel', BLANK);
  answer('time/assignment/7', { PK: 7, BeginDate: at('00:00'), JobNo: 9, EmployeeNo: 44 });
  // The assignment is on May 14 and the options ask for May 16, so the expected May 14 shows which
  // one wins. The assignment also supplies the job and the employee, 44 instead of the user's 42.
  const { loaded } = await load({ sjaid: '7', begindate: '2024-05-16' });
  expect(loaded?.model.attributes).toMatchObject({ BeginDate: at('00:00'), ParentTimeNo: 7, JobNo: 9, EmployeeNo: 44 });
  for (const [begindate, day] of [
    ['2024-05-16', '2024-05-16'],
    ['Invalid', FormatSystemDate()],
    ['', FormatSystemDate()],
  ]) {
    expect((await load({ begindate })).loaded?.model.attributes).toMatchObject({ BeginDate: day, EmployeeNo: 42 });
  }
  // Four loads made one request, so the reasons are kept after the first.
  expect(sentTo('commuteoverridereasons').length).toBe(1);
});

test('a lost connection on the way back to edited travel costs neither the edits nor the page', async () => {
  answer('time/travel', BLANK);
  // The first request for the assignment succeeds and serves getLoadData; the second, made on the
  // way back by getViewData, fails.
  answer('time/assignment/7', { PK: 7 }, () => Promise.reject({ status: 500 }));
  const options = { sjaid: '7', failCallBack: vi.fn() };
  const loaded = await getLoadData(options);
  // Not awaited yet, because it settles after the message about the failure has been confirmed
  // with OK.
  const data = getViewData(options, loaded?.model as TravelModel);
  await press('OK');
  expect([(await data)?.sja?.id, back()]).toEqual([7, 0]);
});

test('new travel is saved once, however often OK is pressed', async () => {
  // The first reply holds a warning and the second confirms the save, so one successful save takes
  // two requests: IgnoreWarnings is false at first, and true once the user has agreed.
  answer('time/travel/0', WARNED, SAVED);
  const { page, model } = open(complete);
  model.set('Drove', true);
  const isOver = page.saveClicked();
  // This second press comes while the first save is still running and must end at the maySave
  // check.
  void page.saveClicked();
  await pressAll('OK');
  await isOver;
  // A press after the finished save must not add a third request either.
  await page.saveClicked();
  expect(sentTo('time/travel/0').map(({ body }) => body.IgnoreWarnings)).toEqual([false, true]);
  // Leaving for the calendar without a question proves that the save has cleared the mark for
  // pending changes.
  expect([back(), leaveFor('calendar')]).toEqual([1, true]);
});

// The last column is the number of requests. Without an ending place the model's own check stops
// the save, so none goes out; in the other row the request goes out and is refused without any
// message, which brings up the general error text.
test.each([
  ['what is missing is told, and nothing sent', { ToAddress: {} }, 'Please select an Ending Location.', 0],
  ['a refusal keeps the changes', {}, 'Travel (saveTravel)', 1],
])('%s', async (_, data, text, requests) => {
  answer('time/travel/0', { SaveSucceeded: false, ValidationMessages: [] });
  const { page, model } = open({ ...complete, ...data });
  model.set('Drove', true);
  const isOver = page.saveClicked();
  await vi.waitFor(() => expect(openText()).toContain(text));
  await pressAll('OK');
  await isOver;
  // After either failure the page stays, the changes are still pending and OK works again, so the
  // user can correct and retry.
  expect([sentTo('time/travel').length, back(), page.changesPending, page.maySave]).toEqual([requests, 0, true, true]);
});

test('changes are given up only on purpose, and go along to the address search', async () => {
  const { model } = open(complete);
  application.VUVeruda.currentTravel = model;
  // Adding a break is enough to mark the travel as changed, which the questions below depend on.
  model.get('BreakTimes').add({ PK: -1 });
  expect(leaveFor('addresssearch/to/0')).toBe(true);
  expect([leaveFor('calendar'), application.VUVeruda.currentTravel]).toEqual([false, model]);
  await pressAll('Discard Changes');
  await vi.waitFor(() => expect(goOn).toHaveBeenCalledOnce());
  // Once discarded, the changes no longer hold the user back, and the application lets go of the
  // travel.
  expect([leaveFor('calendar'), application.VUVeruda.currentTravel]).toEqual([true, undefined]);
});

test('places are proposed for the times that are entered now, and never replace a chosen one', async () => {
  answer('address/1', place(1));
  answer('address/2', place(2, { IsHotel: true }));
  // Holds back the reply to the first request, while the second is answered at once with places 1
  // and 2. The order of arrival is thus the reverse of the order of asking.
  const answerFirst = answerLater('travel/addresses', {
    FromAddress: { PK: 1 },
    ToAddress: { PK: 2 },
    IsToHome: false,
  });
  const { page, model } = open({ BeginTime: at('22:00') });
  model.set('EndTime', at('23:00'));
  model.set('EndTime', at('01:30'));
  // Neither end is reported as a home, so it is the hotel at place 2 that makes this a commute.
  await vi.waitFor(() => expect(model.get('Commute')).toBe(true));
  // The reply for 23:00 arrives after the one for 01:30 has been used. It is out of date, so place
  // 3 must not appear.
  answerFirst({ FromAddress: { PK: 3 }, ToAddress: null, IsToHome: true });
  // There is no change to poll for when nothing should happen, so the late reply gets a turn to do
  // its harm first.
  await turn();
  expect([model.get('FromAddress').id, model.get('ToAddress').id, model.get('IsToMyHome')]).toEqual([1, 2, false]);
  // Skips the request for 23:00 and looks at the one for 01:30, whose end has moved to the next
  // day; 22:00 to 01:30 makes the 3:30 shown on the page.
  const [, { body }] = sentTo('travel/addresses');
  expect([body.BeginDateTime, body.EndDateTime, body.EmployeeNo]).toEqual([
    '2024-05-14T22:00:00-05:00',
    '2024-05-15T01:30:00-05:00',
    42,
  ]);
  expect(page.el.textContent).toContain('3:30');

  answer('travel/addresses', { FromAddress: { PK: 4 }, ToAddress: { PK: 2 } });
  const sendAddress = answerLater('address/4');
  model.set('EndTime', at('02:00'));
  await vi.waitFor(() => expect(sentTo('address/4').length).toBe(1));
  // The user chooses while address 4 is already requested, so the flag has to be looked at again
  // when the address arrives, not just before asking.
  model.isUserSelectedFromAddress = true;
  const chosen = model.get('FromAddress');
  sendAddress(place(4));
  await turn();
  expect(model.get('FromAddress')).toBe(chosen);

  // Empties the shared record in place. With both ends chosen by the user there is nothing left to
  // propose, and a new time sends no request.
  sent.length = 0;
  model.isUserSelectedToAddress = true;
  model.set('EndTime', at('03:00'));
  expect(sent).toEqual([]);
});

test('places for other times are gone with them, though a new one never comes', async () => {
  answer('travel/addresses', { FromAddress: { PK: 1 }, ToAddress: { PK: 4 } });
  answer('address/1', place(1));
  // Place 4 is proposed, but its address cannot be fetched.
  answer('address/4', () => Promise.reject(new FailedResponse(0, '')));
  const { page, model } = open({ ...complete, FromAddress: place(3) });
  model.set('EndTime', at('09:30'));
  await vi.waitFor(() => expect(openText()).toContain('To Address (travelTimeChanged)'));
  // The proposal counts as running until the message is confirmed, and OK stays disabled that
  // long.
  expect(button(page, 'OK').disabled).toBe(true);
  await press('OK');
  await vi.waitFor(() => expect(button(page, 'OK').disabled).toBe(false));
  // The start has moved from 3 to the proposed 1. The end is empty instead of falling back to 2,
  // which belonged to the former times, so saving now asks for it.
  expect([model.get('FromAddress').id, model.get('ToAddress').id]).toEqual([1, undefined]);
  button(page, 'OK').click();
  await vi.waitFor(() => expect(openText()).toContain('Please select an Ending Location.'));
  await press('OK');
});

test('the places for corrected times are there after a new login too, not those for the old ones', async () => {
  // The first request is turned down for want of a login, and the repeated one proposes place 3.
  answer('travel/addresses', () => Promise.reject(new FailedResponse(401, '')), { ToAddress: { PK: 3 } });
  answer('address/3', place(3));
  const { model } = open(complete);
  application.Authenticator.authenticate = retry => {
    // The old end must be gone by the time the login is asked for, not just when the new one
    // arrives.
    expect(model.get('ToAddress').id).toBeUndefined();
    retry?.();
  };
  model.set('EndTime', at('20:00'));
  await vi.waitFor(() => expect(model.get('ToAddress').id).toBe(3));
  expect(model.get('FromAddress').id).toBe(1); // none is known for the new ones
});

test('what the user says about a commute outlasts a corrected time, as long as the places stay', async () => {
  answer('address/1', place(1));
  answer('address/2', place(2));
  answer('address/3', place(3));
  const proposed = { FromAddress: { PK: 1 }, ToAddress: { PK: 2 }, IsFromHome: true, IsToHome: false };
  // The second proposal equals the first, and the third differs in its end. The user's answer
  // about the commute has to survive the second and give way to the third.
  answer('travel/addresses', proposed, proposed, { ...proposed, ToAddress: { PK: 3 } });
  const { model } = open({ BeginTime: at('06:00') });
  model.set('EndTime', at('07:00'));
  await vi.waitFor(() => expect([model.get('ToAddress').id, model.get('Commute')]).toEqual([2, true]));
  model.set('Commute', false);
  model.set('EndTime', at('07:15'));
  // Commute is already false here, so polling for it would succeed too early; the test waits for
  // the second request and a further turn instead.
  await vi.waitFor(() => expect(sentTo('travel/addresses')).toHaveLength(2));
  await turn();
  expect(model.get('Commute')).toBe(false);
  model.set('EndTime', at('12:00'));
  await vi.waitFor(() => expect([model.get('ToAddress').id, model.get('Commute')]).toEqual([3, true]));
});

test('a chosen home makes the travel a commute, though a reason was given why it was none', () => {
  const home = new AddressModel(place(4));
  const { model } = open({ ...complete, CommuteOverrideReasonNo: 1 });
  // The last argument lists the homes. As the chosen address is among them, the travel becomes a
  // commute even though an override reason is set.
  chooseAddress(model, 'to', home, [home]);
  expect(model.get('Commute')).toBe(true);
});

test('new travel that never arrived does not replace the same way of the night before', async () => {
  const night = { ...complete, BeginTime: at('23:30'), EndTime: at('00:15') };
  answer('time/travel/0', () => Promise.reject(new FailedResponse(0, '')), SAVED);
  // Same places and times of day as the new travel, but dated a day earlier. The search for an
  // unanswered save must not take it for the lost one.
  const before = { ...night, PK: 8, Type: 'Travel', BeginDate: '2024-05-13T00:00:00' };
  answer('rescheduletimecollection', { Collection: [before] });
  const { page } = open(night);
  const isOver = page.saveClicked();
  await press('OK');
  await isOver;
  // The retry looks for the lost travel first. Had it matched number 8, the second path would end
  // in 8 and overwrite that night; both end in 0.
  await page.saveClicked();
  expect(sentTo('time/travel').map(({ path }) => path.split('/').at(-1))).toEqual(['0', '0']);
});

test.each([
  ['from a store to a store', place(9), false, [false, false]],
  ['from home to a store', place(9), true, [true, true]],
])(
  'travel %s is told by the place that was chosen, not by the one proposed for it',
  async (_, chosen, isHome, expected) => {
    answer('address/2', place(2));
    // The proposal claims the opposite of what is true of the chosen start, so a model that
    // followed it would give the wrong flags in both rows.
    answer('travel/addresses', { FromAddress: { PK: 1 }, ToAddress: { PK: 2 }, IsFromHome: !isHome, IsToHome: false });
    const { model } = open({ BeginTime: at('06:00') });
    const address = new AddressModel(chosen);
    chooseAddress(model, 'from', address, isHome ? [address] : []);
    model.set('EndTime', at('07:00'));
    await vi.waitFor(() => expect(model.get('ToAddress').id).toBe(2));
    expect([model.get('IsFromMyHome'), model.get('Commute')]).toEqual(expected);
  },
);

test('after a restart, too, no proposal replaces a place that the user chose', async () => {
  const { model: before } = open({ BeginTime: at('08:00'), ToAddress: place(2) });
  // The mark is a property and not an attribute, so it reaches the second model through
  // getModelState and setModelState. PK is 0, so the page does not set the mark by itself.
  before.isUserSelectedToAddress = true;
  const { model } = open(before.toJSON());
  model.setModelState(before.getModelState());
  answer('travel/addresses', { FromAddress: { PK: 1 }, ToAddress: { PK: 3 } });
  answer('address/1', place(1));
  model.set('EndTime', at('09:00'));
  await vi.waitFor(() => expect(model.get('FromAddress').id).toBe(1));
  // The proposal named 3, but the restored mark protects place 2, while the empty start is filled
  // with 1.
  expect(model.get('ToAddress').id).toBe(2);
});

test('an overridden commute asks for a reason, among them the one that is out of use', () => {
  const home = { PK: 5, ...complete, Commute: true, IsToMyHome: true, CommuteOverrideReasonNo: 2 };
  const { page, model } = open(home);
  const reasons = () => [...page.el.querySelectorAll('select option')].map(each => each.textContent);
  expect(reasons()).toEqual([]);
  model.set('Commute', false);
  // Reason 2 is out of use but set on this travel, so it is offered; reason 3 is out of use and
  // not set, so it is missing.
  expect(reasons()).toEqual(['(none)', 'Tools', 'Old']);
});

// The expected flags are time disabled, places fixed and OK disabled. Locked mileage alone still
// allows a save, since the time may change; it takes both locks to block OK. An assignment held by
// employee 0 or null blocks time and OK, whatever the locks.
test.each([
  ['open', {}, 5, [false, false, false]],
  ['with its mileage locked', { MileageLocked: true }, 5, [false, true, false]],
  ['locked', { MileageLocked: true, TimeLocked: true }, 5, [true, true, true]],
  ['for work that nobody has', {}, 0, [true, false, true]],
  ['for work that is only planned', {}, null, [true, false, true]],
])('travel %s', (_, locks, EmployeeNo, expected) => {
  const { page } = open({ ...complete, ...locks }, { PK: 7, EmployeeNo });
  // The selector also matches a button disabled through its fieldset, which the button's own
  // disabled property would not reveal.
  const time = page.el.querySelector('.time-button') as HTMLButtonElement;
  const isFixed = !button(page, 'Select a Different Address');
  expect([time.matches(':disabled'), isFixed, button(page, 'OK').disabled]).toEqual(expected);
});

test('an empty table opens with a break, and offers the next once that is complete', async () => {
  const { page, model } = open(complete);
  const breaks = model.get('BreakTimes');
  const table = page.breakTable.el;
  (table.querySelector('summary') as HTMLElement).click();
  await vi.waitFor(() => expect(breaks.length).toBe(1));
  // The new break has no times yet, so no further one is offered, but it already counts as a
  // change.
  expect([page.breakTable.mayAdd, page.changesPending]).toEqual([false, true]);
  // The break runs over midnight, 23:30 to 00:15, and so lasts 0:45.
  breaks.at(0)?.set({ BeginTime: at('23:30'), EndTime: at('00:15') });
  expect([page.breakTable.mayAdd, table.querySelector('summary')?.textContent.trim()]).toEqual([
    true,
    'Break Times (0:45)',
  ]);
  expect(page.el.textContent).toContain('0:15'); // an hour on the way, without the break
  (table.querySelector('[aria-label=Delete]') as HTMLElement).click();
  expect(breaks.length).toBe(0);
});

// With a threshold of 10, a figure of -12 reads as over and 12 as under, both without a sign,
// while exactly -10 is not yet shown. Project pay is deducted for a store job amount unless the
// parent is paid by the hour.
test.each<[Partial<Travel>, string, boolean]>([
  [{ EstimateOverUnderPercent: -12 }, 'Over estimate by 12%', true],
  [{ EstimateOverUnderPercent: 12 }, 'Under estimate by 12%', true],
  [{ EstimateOverUnderPercent: -10 }, 'estimate by', false],
  [{ ParentEmpCompRateBasis: 'Hour', JobEmpCompBasis: 'Amount per Store Job' }, 'Less Project Pay:', false],
  [{ JobEmpCompBasis: 'Amount per Store Job' }, 'Less Project Pay:', true],
  [{ DisplayDistanceComputed: '' }, 'Calculations Pending', true],
])('figures of %o', (figures, text, isShown) => {
  AppModel.set({ Features: { OverUnderThreshold: '10' } });
  // A PK above 0 is needed here, as the figures are left out for new travel.
  const { page } = open({ PK: 5, ...complete, DisplayDistanceComputed: '9 mi', ...figures });
  expect(page.el.querySelector('fieldset')?.textContent.includes(text)).toBe(isShown);
});
