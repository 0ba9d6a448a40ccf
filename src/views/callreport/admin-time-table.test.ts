import { beforeAll, expect, test, vi } from 'vitest';
import type { Input } from '../../lib/record';
import { openRecordStore } from '../../lib/record-store';
import { type AdminTime, AdminTimeCollection } from '../../models/admin-time';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { type AdminTimeTableOptions, AdminTimeTableView } from './admin-time-table';

const at = (time: string) => `2024-05-14T${time}:00`;
const times = (BeginTime: string, EndTime: string) => ({
  BeginDate: at('00:00'),
  BeginTime: at(BeginTime),
  EndTime: at(EndTime),
});

beforeAll(async () => {
  openRecordStore({ version: 1, stores: ['App', 'User'], secrets: [] });
  await loadLocalizedStrings('en');
});

function open(data: Input<AdminTime>[], options: Partial<AdminTimeTableOptions> = {}) {
  const collection = new AdminTimeCollection(data);
  const table = new AdminTimeTableView({ collection, ParentNo: '7', DisplayPay: 'Admin pay', ...options });
  table.render();
  document.body.append(table.el);
  const add = () => table.el.querySelector('#btnAddAdmin') as HTMLButtonElement;
  const rows = () => [...table.el.querySelectorAll('tbody tr')];
  return { table, collection, add, rows };
}

const heading = ({ el }: AdminTimeTableView) => el.querySelector('summary')?.textContent?.trim();

test.each<[string, Input<AdminTime>[], string]>([
  ['over midnight', [times('22:00', '01:00')], 'Admin Times (3:00)'],
  ['no time at all', [times('10:00', '10:00')], 'Admin Times'],
  ['more than a day', [times('00:00', '23:00'), times('10:00', '12:00')], 'Admin Times (25:00)'],
  ['an incomplete one', [times('10:00', '10:30'), { BeginTime: at('10:00') }], 'Admin Times (0:30)'],
])('the total of %s', (_, data, expected) => {
  expect(heading(open(data.map((each, PK) => ({ PK, ...each }))).table)).toBe(expected);
});

test('one admin time is added at a time, under a key of its own', () => {
  const { collection, add, rows } = open([
    { PK: 9, ...times('8:00', '9:00') },
    { PK: -5, ...times('9:00', '9:30') },
  ]);
  add().click();
  const added = collection.at(-1);
  expect(added?.toJSON()).toMatchObject({ PK: -6, ParentTimeNo: 7, DisplayPay: 'Admin pay', Activity: 'Admin' });
  expect([rows().length, add().disabled]).toEqual([3, true]);
  added?.set(times('10:00', '11:00'));
  expect(add().disabled).toBe(false);

  add().click();
  (rows()[3].querySelector('[aria-label=Delete]') as HTMLButtonElement).click();
  expect([rows().length, add().disabled]).toEqual([3, false]);
});

test('an empty table opens with a row that joins the list with its first value', async () => {
  const { table, collection, add, rows } = open([]);
  await vi.waitUntil(() => rows().length);
  expect([collection.length, add().disabled]).toEqual([0, true]);
  table.ghost?.set('BeginDate', at('00:00'));
  expect([collection.length, rows().length, rows()[0].textContent]).toEqual([
    1,
    1,
    expect.stringContaining('05/14/2024'),
  ]);
});

test('locked admin times stay as they are, and a read-only table has no buttons', () => {
  const data = [
    { PK: 1, Locked: true, ...times('8:00', '9:00') },
    { PK: 2, ...times('9:00', '9:30') },
  ];
  const enabled = open(data)
    .rows()
    .map(row => row.querySelectorAll('button:enabled').length);
  expect(enabled).toEqual([0, 4]);
  const { table } = open(data, { readOnly: true });
  expect(table.el.querySelectorAll('button').length).toBe(0);
  expect(table.el.querySelector('tbody')?.textContent).toContain('05/14/2024 8:00 AM - 9:00 AM');
});
