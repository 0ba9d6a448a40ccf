import { beforeAll, beforeEach, expect, test } from 'vitest';
import { AppModel } from '../../models/app';
import { SJAModel } from '../../models/assignment';
import type { StoreJobAssignment } from '../../models/assignment-data';
import { OpportunityModel } from '../../models/opportunity';
import { toTimeRecord } from '../../models/time-collection';
import { UserModel } from '../../models/user';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import type { Place } from '../common/place-link';
import { type MenuOptions, menuEntries, NO_ACTIONS } from './context-menu-entries';

beforeAll(() => loadLocalizedStrings('en-US'));
beforeEach(() => {
  AppModel.set({ OnlineState: true, Features: {} });
  UserModel.set(
    'Permissions',
    { EditCallReport: '1', SL_View_MyCalendar: '1', SL_View_StoreCalendar: '1' },
    { silent: true },
  );
});

const everything = {
  AllowAcceptDecline: true,
  AllowReschedule: true,
  AllowSkipCancel: true,
  AllowSkipRequest: true,
  AllowSkipApprove: true,
  AllowSkipDeny: true,
  AllowReset: true,
  AllowReassign: true,
  AllowAudit: true,
  AllowDelete: true,
};
const assignment = {
  PK: 7,
  Type: 'Assignment' as const,
  Status: 'Scheduled' as const,
  EmployeeNo: 42,
  StoreInfo: { PK: 3 },
  EmployeeInfo: { PK: 42 },
  JobInfo: { PK: 5, HasSurveyForm: true, SurveyFormActive: true },
};

const labels = (options: MenuOptions) =>
  menuEntries(options)
    .map(({ label }) => label)
    .join(', ');
const ofAssignment = (data: object, options: Partial<MenuOptions> = {}) =>
  labels({ model: new SJAModel({ ...assignment, ...data }), ...options });

const PLAIN = 'Store Calendar, Call Report, Get Directions, More Info, Call Report PDF, Documents, Admin, Add Travel';

test.each<[string, object, Partial<MenuOptions>, string]>([
  ['no flags', {}, {}, PLAIN],
  [
    'every flag',
    everything,
    {},
    'Store Calendar, Call Report, Accept, Get Directions, More Info, Decline, Call Report PDF, Documents, Reschedule, ' +
      'Cancel Skip Request, Skip Request, Deny Skip, Approve Skip, Reset, Reassign, Admin, Audit, Add Travel, Delete',
  ],
  ['a list that shows one store', {}, { HideStoreInfo: true }, PLAIN.replace('Store Calendar', 'Employee Calendar')],
  ['nobody to lead to there', { EmployeeInfo: {} }, { HideStoreInfo: true }, PLAIN.replace('Store Calendar, ', '')],
  ['a record that forbids edits', { AllowEdit: false }, {}, PLAIN.replace('Call Report, ', '').replace('Admin, ', '')],
  [
    'a list that forbids them',
    { AllowEdit: true },
    { config: { AllowEdit: false } },
    PLAIN.replace('Call Report, ', '').replace('Admin, ', ''),
  ],
  [
    'a failed security check',
    everything,
    { config: NO_ACTIONS },
    'Store Calendar, Get Directions, Call Report PDF, Documents',
  ],
  [
    'work without a date or employee',
    { Status: 'Projected', EmployeeNo: null, AllowReschedule: true, AllowReassign: true },
    {},
    PLAIN.replace('Documents, Admin', 'Documents, Schedule, Assign, Admin'),
  ],
  [
    'an incremental task whose form is not ready',
    { IsIncrementalTask: true, JobInfo: { HasSurveyForm: true, SchedulingMode: 'IncrementalTask' } },
    {},
    'Store Calendar, Call Report, More Info, Call Report PDF Pending, Documents',
  ],
])('an assignment with %s', (_case, data, options, expected) => expect(ofAssignment(data, options)).toBe(expected));

test('offline only what needs no web service is offered', () => {
  AppModel.set('OnlineState', false);
  expect(ofAssignment(everything)).toBe(
    'Store Calendar, Call Report, Accept, Get Directions, More Info, Decline, Documents, Admin',
  );
});

test('rights and settings of the server narrow the menu', () => {
  UserModel.set('Permissions', { EditCallReport: '0' }, { silent: true });
  AppModel.set('Features', { TravelWithAssignment: '0' });
  expect(ofAssignment({})).toBe('Get Directions, More Info, Call Report PDF');
});

test('the call report of an open offer is shown, but cannot be opened', () => {
  const isDisabled = (data: object) =>
    menuEntries({ model: new SJAModel({ ...assignment, ...data }) }).find(({ action }) => action === 'callReport')
      ?.isDisabled;
  expect(isDisabled({ ProvisionalStatus: 'Offer Outstanding', AllowAcceptDecline: true })).toBe(true);
  expect(isDisabled({ ProvisionalStatus: 'Offer Outstanding' })).toBe(false);
});

const offer = (Assignment: object, own: object = {}) =>
  new OpportunityModel({ OpportunityNo: 1, Type: 'Opportunity', Assignment, ...own });
const OPEN_OFFER = 'Accept, Get Directions, More Info, Documents, Decline';
const answered = { ProvisionalStatus: 'Offer Outstanding', EmployeeNo: 42 };

test.each<[string, MenuOptions['model'] | undefined, string]>([
  ['admin time', toTimeRecord({ Type: 'Time' }), 'Open'],
  ['time off', toTimeRecord({ Type: 'TimeOff' }), 'Unavailable, Delete'],
  ['travel', toTimeRecord({ Type: 'Travel' }), 'Open, Delete'],
  ['locked travel', toTimeRecord({ Type: 'Travel', ...{ IsMileageOrTimeLocked: true } }), 'Open'],
  ['unavailability', toTimeRecord({ Type: 'Unavailability' }), ''],
  ['an offer to nobody yet', offer({ ...answered, EmployeeNo: 0 }), OPEN_OFFER],
  ['an offer that may be answered', offer(answered, { AllowAcceptDecline: true }), OPEN_OFFER],
  ['one that may not', offer(answered), 'Get Directions, More Info, Documents'],
])('the menu of %s', (_case, model, expected) => {
  expect(labels({ model: model as MenuOptions['model'] })).toBe(expected);
});

test.each<[string, Place, string]>([
  ['coordinates, 0 included', { Latitude: 0, Longitude: -122.5, City: 'Seattle' }, '0,+-122.5'],
  [
    'a street',
    { Address1: '2400 Aurora Ave', City: 'Seattle', State: 'WA', PostalCode: '98109' },
    '2400%20Aurora%20Ave,+Seattle,%20WA%2098109',
  ],
])('directions lead to %s', (_case, Address, query) => {
  const link = menuEntries({
    model: new SJAModel({ ...assignment, Address: Address as StoreJobAssignment['Address'] }),
  }).find(({ href }) => href)?.href;
  expect(link?.split('?q=')[1]).toBe(query);
});
