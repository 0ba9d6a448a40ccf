import { expect, test } from 'vitest';
import type { CalendarTab } from '../../models/app';
import { chooseTab } from './tabs';

test.each<[CalendarTab | '', CalendarTab | '' | null, CalendarTab[], CalendarTab]>([
  ['', '', ['Overdue', 'Unscheduled'], 'Overdue'],
  ['', null, ['Opportunity'], 'Opportunity'],
  ['', 'Unscheduled', ['Overdue', 'Opportunity'], 'Opportunity'],
  ['', 'Overdue', [], 'Schedule'],
  ['', 'Opportunity', ['Overdue', 'Unscheduled'], 'Schedule'],
  ['', 'Schedule', ['Overdue'], 'Schedule'],
  ['Overdue', 'Schedule', [], 'Overdue'],
  ['Opportunity', '', ['Unscheduled'], 'Unscheduled'],
  ['Opportunity', '', ['Overdue', 'Opportunity'], 'Opportunity'],
])('asked for "%s" after "%s", with work in %j, the calendar opens on %s', (asked, last, filled, opened) =>
  expect(chooseTab(asked, last, each => filled.includes(each))).toBe(opened),
);
