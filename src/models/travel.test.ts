import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { clock } from '../lib/clock';
import { connection } from '../lib/connection';
import type { Input } from '../lib/record';
import { loadLocalizedStrings } from '../nls/localized-strings';
import { AppModel } from './app';
import { type Travel, TravelModel } from './travel';
import type { ValidationMessage } from './validation-message';

const STORE = { PK: 1 };
const HOTEL = { PK: 2, IsHotel: true };
const travel = (data: Input<Travel> = {}) =>
  new TravelModel({
    BeginDate: '2024-05-14T00:00:00',
    BeginTime: '2024-05-14T08:00:00',
    EndTime: '2024-05-14T09:00:00',
    FromAddress: STORE,
    ToAddress: STORE,
    BreakTimes: [],
    ...data,
  });

beforeAll(() => loadLocalizedStrings('en'));
beforeEach(() => {
  connection.isOnline = () => true;
  AppModel.set('TimeInterval', 15, { silent: true });
  vi.spyOn(clock, 'now').mockReturnValue(new Date(2024, 9, 31, 9, 0, 0));
});

const REASON = 'You must select a Commute Override Reason.';

test.each<[string, Input<Travel>, string[]]>([
  ['from store to store', {}, []],
  ['from a hotel', { FromAddress: HOTEL }, [REASON]],
  ['from a hotel with a reason', { FromAddress: HOTEL, CommuteOverrideReasonNo: 3 }, []],
  ['home', { IsToMyHome: true }, [REASON]],
  ['home, as a commute', { IsToMyHome: true, Commute: true }, []],
  ['from nowhere to a hotel', { FromAddress: {}, ToAddress: HOTEL }, ['Please select a Starting Location.']],
  ['to nowhere', { ToAddress: { PK: 0 } }, ['Please select an Ending Location.']],
  ['without time', { EndTime: '2024-05-14T08:00:00' }, ['Travel duration cannot be 0.']],
  ['without time, by car', { EndTime: '2024-05-14T08:00:00', Drove: true }, []],
  ['dated 25 years ago', { BeginDate: '1999-10-31T00:00:00' }, ['Cannot enter travel more than 25 years in the past.']],
  ['dated a day later', { BeginDate: '1999-11-01T00:00:00' }, []],
  [
    'with an open break',
    { BreakTimes: [{ BeginTime: '2024-05-14T08:30:00' }] },
    ['All break times must have a begin time and end time specified.'],
  ],
  [
    'with its time locked, from home, off the grid',
    { TimeLocked: true, IsFromMyHome: true, BeginTime: '2024-05-14T08:07:00' },
    [],
  ],
  ['with its mileage locked, to nowhere', { MileageLocked: true, ToAddress: {} }, []],
])('travel %s', (_, data, texts) => {
  const messages: ValidationMessage[] = [];
  travel(data).beforeUpdate(messages);
  expect(messages.map(({ Message }) => Message)).toEqual(texts);
});

test('a change of an address is one of the travel, a change of a break ends the stored total', () => {
  const record = travel({ BreakDuration: 30 });
  const told = vi.fn();
  record.on('change', told);
  record.get('ToAddress').set('City', 'x');
  expect([told.mock.calls.length, record.get('BreakDuration')]).toEqual([1, 30]);
  record.get('BreakTimes').add({ PK: -1 });
  expect(record.has('BreakDuration')).toBe(false);
});
