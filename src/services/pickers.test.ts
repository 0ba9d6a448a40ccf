import dayjs from 'dayjs';
import { beforeAll, expect, test, vi } from 'vitest';
import { clock } from '../lib/clock';
import { loadLocalizedStrings } from '../nls/localized-strings';
import { getdatepattern } from './date-pattern';
import { showDatePicker, showTimePicker } from './pickers';
import { pages } from './screen';

beforeAll(async () => {
  await loadLocalizedStrings('en-US');
  vi.spyOn(clock, 'now').mockReturnValue(new Date(2026, 11, 24, 9, 5));
});

const field = () => document.querySelector('dialog input') as HTMLInputElement;
const buttons = () => document.querySelectorAll('dialog button') as NodeListOf<HTMLButtonElement>;

function choose(text: string) {
  field().value = text;
  field().dispatchEvent(new Event('change'));
  buttons()[0].click();
}

test.each([
  ['12/02/2026', '2026-12-02'],
  ['', '2026-12-24'],
  ['soon', '2026-12-24'],
])('the date picker starts at "%s" or today', async (text, start) => {
  const picked = showDatePicker(text);
  expect(field().value).toBe(start);
  buttons()[0].click();
  expect(dayjs(await picked).format('YYYY-MM-DD')).toBe(start);
});

test.each([
  ['2026-12-23', 1, '2026-12-21'],
  ['2026-12-27', 1, '2026-12-21'],
  ['2026-12-21', 1, '2026-12-21'],
  ['2026-12-23', 0, '2026-12-23'],
  ['1850-01-01', 1, '1900-01-01'],
  ['2300-01-01', 0, '2100-12-31'],
])('%s with weeks from day %i gives %s', async (chosen, firstDay, date) => {
  const picked = showDatePicker('', firstDay);
  choose(chosen);
  expect(dayjs(await picked).format('YYYY-MM-DD')).toBe(date);
});

test('a time is one of today', async () => {
  const picked = showTimePicker('2:30 PM', 'End Time:');
  expect([field().value, field().ariaLabel, document.querySelector('h1')?.textContent]).toEqual([
    '14:30',
    'End Time',
    'End Time',
  ]);
  choose('16:45');
  expect(await picked).toEqual(new Date(2026, 11, 24, 16, 45));
});

test('a time that the clocks skip today stays as it was chosen', async () => {
  vi.mocked(clock.now).mockReturnValueOnce(new Date(2026, 2, 8, 9)); // for the start
  const picked = showTimePicker('', 'End Time:');
  vi.mocked(clock.now).mockReturnValueOnce(new Date(2026, 2, 8, 9));
  choose('02:30');
  expect(dayjs(await picked).format('HH:mm')).toBe('02:30');
});

test('the confirmed choice of an Android picker needs no second OK', async () => {
  const agent = vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Linux; Android 14');
  const picked = showDatePicker();
  field().value = '2026-12-02';
  field().dispatchEvent(new Event('change'));
  expect(await picked).toEqual(new Date(2026, 11, 2));
  agent.mockRestore();
});

test.each([
  ['Cancel', () => buttons()[1].click()],
  ['leaving the page', () => pages.trigger('leaving')],
])('%s answers nothing', async (_way, leave) => {
  const picked = showTimePicker('', 'End Time:');
  leave();
  expect(await picked).toBeUndefined();
  expect(document.querySelector('dialog')).toBeNull();
});

test.each([
  ['dddd, MMMM d, yyyy', 'Friday, July 4, 2025'],
  ['M/d/yy', '7/4/25'],
  ["d' de 'MMMM", '4 de July'],
  ["dddddd''MMM 'lost", "Friday04'Jul "],
  [undefined, undefined],
])('the server pattern %s', (pattern, text) => {
  const translated = getdatepattern(pattern);
  expect(translated && dayjs('2025-07-04').format(translated)).toBe(text);
});
