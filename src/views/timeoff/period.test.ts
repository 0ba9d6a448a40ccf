import { beforeAll, expect, test } from 'vitest';
import { type Blackout, BlackoutModel } from '../../models/time-off';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { FormatDate, FormatTime } from '../../services/format';
import { findMissing, switchAllDay, toShownForm, toStoredForm } from './period';

beforeAll(() => loadLocalizedStrings('en-US'));

const MIDNIGHT = '1900-01-01T00:00:00';
const days = { BeginDate: '2024-05-01T00:00:00', EndDate: '2024-05-04T00:00:00' };
const weekly = { BeginDay: 2, EndDay: 5 };
const times = { BeginTime: '1900-01-01T09:00:00', EndTime: '1900-01-01T17:00:00' };

function show(data: Partial<Blackout>) {
  const blackout = new BlackoutModel({ PK: 7, ...data });
  toShownForm(blackout);
  return blackout;
}

const shown = (blackout: BlackoutModel) => {
  const { EndDate, EndDay, boxes } = blackout.attributes;
  return [EndDate ? FormatDate(EndDate) : EndDay, boxes?.isAllDay, boxes?.isRecurring];
};

test.each([
  ['whole days', days, ['05/03/2024', true, undefined], '2024-05-04'],
  [
    'midnight to midnight',
    { ...days, BeginTime: MIDNIGHT, EndTime: MIDNIGHT },
    ['05/03/2024', true, undefined],
    '2024-05-04',
  ],
  ['times', { ...days, ...times }, ['05/04/2024', false, undefined], days.EndDate],
  ['the end of summer time', { EndDate: '2024-11-04T00:00:00' }, ['11/03/2024', true, undefined], '2024-11-04'],
])('%s show their last day, and are stored as they came', (_case, data, expected, EndDate) => {
  const blackout = show(data);
  expect(shown(blackout)).toEqual(expected);
  const afterRestart = show(blackout.toJSON());
  expect(shown(afterRestart)).toEqual(expected);
  const stored = toStoredForm(blackout);
  expect(stored.toJSON()).toMatchObject({ EndDate, BeginDay: null, EndDay: null });
  expect(stored.has('boxes')).toBe(false);
});

test.each([
  [{ ...weekly, EndDay: 5 }, 4],
  [{ ...weekly, EndDay: 1 }, 7],
  [{ ...weekly, ...times }, 5],
  [{ BeginDay: 2, EndDay: 2, BeginTime: times.EndTime, EndTime: MIDNIGHT }, 2],
])('the weekly period %o shows its end on day %i', (data, EndDay) => {
  const blackout = show(data);
  expect(shown(blackout)).toEqual([EndDay, !('BeginTime' in data), true]);
  expect(toStoredForm(blackout).get('EndDay')).toBe(data.EndDay);
});

test.each([
  [{ BeginDate: '2024-05-01', EndDate: '2024-05-01' }, '2024-05-02'],
  [{ BeginDate: '2024-05-01', EndDate: '2024-05-02' }, '2024-05-02'],
])('%o until midnight ends with the last day, not before it', (data, expected) => {
  const stored = toStoredForm(show({ ...data, BeginTime: times.EndTime, EndTime: MIDNIGHT }));
  expect(stored.get('EndDate')).toBe(expected);
});

test('whole days and midnights describe the same time', () => {
  const blackout = show(days);
  const texts = () => {
    const { BeginTime, EndTime, EndDate } = blackout.attributes;
    return [FormatDate(EndDate), FormatTime(BeginTime), FormatTime(EndTime)];
  };
  switchAllDay(blackout, false);
  expect(texts()).toEqual(['05/04/2024', '12:00 AM', '12:00 AM']);
  switchAllDay(blackout, true);
  expect(texts()[0]).toBe('05/03/2024');

  const oneDay = new BlackoutModel({ PK: 0, BeginDate: '2024-05-01', EndDate: '2024-05-01' });
  toShownForm(oneDay);
  switchAllDay(oneDay, true);
  expect(toStoredForm(oneDay).toJSON()).toMatchObject({
    BeginDate: '2024-05-01',
    EndDate: '2024-05-02',
    chkallDay: true,
  });

  const holiday = new BlackoutModel({ PK: 0, ...days });
  switchAllDay(holiday, true);
  expect(toStoredForm(holiday).get('EndDate')).toBe('2024-05-05');

  const everyWeek = show({ ...weekly, EndDay: 7, ...times });
  switchAllDay(everyWeek, true);
  expect(everyWeek.get('EndDay')).toBe(6);
  everyWeek.set('EndDay', 7);
  switchAllDay(everyWeek, false);
  expect(everyWeek.get('EndDay')).toBe(1);

  const mondays = show({ BeginDay: 2, EndDay: 2, ...times });
  switchAllDay(mondays, true);
  expect([mondays.get('EndDay'), toStoredForm(mondays).get('EndDay')]).toEqual([2, 3]);

  const always = show({ BeginDay: 2, EndDay: 2 });
  switchAllDay(always, false);
  switchAllDay(always, true);
  expect([always.get('EndDay'), toStoredForm(always).get('EndDay')]).toEqual([1, 2]);
});

test.each([
  [{}, { isAllDay: false }, ['A Start Date', 'An End Date', 'A Start Time', 'An End Time']],
  [{ ...days, EndDate: '' }, { isAllDay: true }, ['An End Date']],
  [{ ...days, BeginDay: 2 }, { isAllDay: true, isRecurring: true }, ['An End Day']],
  [weekly, { isAllDay: true, isRecurring: false }, ['A Start Date', 'An End Date']],
  [{ ...days, EndDate: '04/30/2024' }, { isAllDay: true }, ['The End Date should not be earlier than the Start Date.']],
  [{ ...days, EndDate: days.BeginDate }, { isAllDay: true }, []],
  [
    { ...days, EndDate: days.BeginDate, BeginTime: '2024-05-09T17:00:00', EndTime: '2024-05-09T09:00:00' },
    { isAllDay: false },
    ['The End Time should not be earlier than the Start Time.'],
  ],
  [
    { ...days, EndDate: days.BeginDate, BeginDay: 2, EndDay: 2, BeginTime: times.EndTime, EndTime: times.BeginTime },
    { isAllDay: false, isRecurring: true },
    [],
  ],
])('%o with %o lacks %o', (data, boxes, missing) => {
  const found = findMissing(new BlackoutModel({ ...data, boxes }));
  expect(found.map(({ Message }) => Message.split(' must')[0])).toEqual(missing);
});
