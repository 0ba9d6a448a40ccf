import { expect, test } from 'vitest';
import { mayOpenRoute, mayRunTask, parseQueryString, parseRoute, validateCalendarTab } from './routes';

test.each([
  ['callreport/12/34/keyrecpo', { EditCallReport: '0' }, false],
  ['callreport/12/34', { EditCallReport: '1' }, true],
  ['#calendar?employeeno=12', {}, false],
  ['moreinfo/34', {}, true],
])('%s with the rights %j', (fragment, granted, answer) =>
  expect(mayOpenRoute(parseRoute(fragment), granted)).toBe(answer),
);

test('one right is enough for a task that names several', () => {
  expect(mayRunTask('managenotes', { EditContactNote: 'Yes' })).toBe(false);
  expect(mayRunTask('managenotes', { EditContactNote: '1x' })).toBe(true);
});

test.each([
  ['EmployeeNo=12&employeeno=abc', 'calendar', { employeeno: '12' }],
  ['tab', 'calendar', { tab: '' }],
  ['?task=OptIn&x=1', 'deeplink', { task: 'OptIn' }],
  ['assignmentid=7/../8', 'reschedule', {}],
  [null, 'travel', {}],
] as const)('the query %s of %s gives %j', (query, route, values) =>
  expect(parseQueryString(query, route)).toEqual(values),
);

test('a tab has one name', () => {
  expect(['ASSIGNED', 'opportunities', 'constructor'].map(validateCalendarTab)).toEqual([
    'Unscheduled',
    'Opportunity',
    '',
  ]);
});
