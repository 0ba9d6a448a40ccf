/*
 * Checks the profile view, its dialog and the statistics view against real DOM, with fetch
 * replaced by a stub that records each address and answers with an empty list. The fixture is
 * always employee 42, so the number of the signed-in user decides whether a profile is the user's
 * own or another's. Most profile tests go through one helper that sets user and rights, draws the
 * page and returns its text. Connection state and features are put back before each test, and the
 * page is removed after it.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { connection } from '../../lib/connection';
import { openRecordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import { EmployeeModel } from '../../models/employee';
import { UserModel } from '../../models/user';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { EventDispatcher } from '../../services/event-dispatcher';
import { popups } from '../../services/screen';
import { EmployeeProfileView } from './employeeprofile';
import { EmployeeProfileDialog } from './employeeprofile-dialog';
import { EmployeeStatsView } from './employeestats';

/**
 * Gaps are deliberate: the empty second address line, empty home phone, null travel distance and
 * empty employee hours each exercise a fallback, and six districts are one more than the view
 * shows at first.
 */
const data = {
  PK: 42,
  EmployeeID: 'E 42',
  NameFML: 'Mara Lindqvist',
  PrimaryAddress: {
    Address1: '1 Elm St',
    Address2: '',
    Address3: 'Flat 2',
    City: 'Ely',
    State: 'OH',
    PostalCode: '43907',
  },
  HomePhone: '',
  MobilePhone: '555-0242',
  PrimaryEAddress: { EAddress: 'mara@example.com' },
  PayrollID: 'P42',
  DistrictForDisplay: [1, 2, 3, 4, 5, 6].map(No => ({ No, District: `North ${No}` })),
  HRManager: { PK: '17', NameFML: 'Ruth Ashdown' },
  HomeStore: { DisplayHomeStore: 'Store 9' },
  EmployeeNotes: 'Punctual',
  Status: 'Active',
  DisplayCompanyStandardHours: '40:00',
  DisplayEmployeeStandardHours: '',
  ShowMaxTravelDistance: true,
  MaxTravelDistance: null,
  SkillsForDisplay: [{ Category: 'Languages', Skills: 'French' }],
  GeoLocOptInMethod: 'Employee Opt In',
  GeoLocOptInDateTime: null,
  EmployeeAttributes: [
    {
      PK: 1,
      Entity: 'Employee',
      Attribute: 'Size',
      ValueString: '<b>M</b><img src=x onerror=alert(1)>',
      AllowView: true,
    },
    { PK: 2, Entity: 'Employee', Attribute: 'Locker', ValueString: '', AllowView: true, AllowEdit: true },
    { PK: 3, Entity: 'Employee', Attribute: 'Badge', ValueString: '', AllowView: true },
  ],
} as object;

/**
 * Receives addresses relative to the service root, for instance
 * 'employeeperformancestatistics/42'.
 */
const sent = vi.fn();
let page: EmployeeProfileView;

beforeAll(async () => {
  openRecordStore({ version: 1, stores: ['App', 'User'], secrets: [] });
  Object.assign(connection, { serviceRoot: 'https://host/svc/', baseUrl: 'https://host/', headers: () => ({}) });
  await loadLocalizedStrings('en');
});
beforeEach(() => {
  // Tests compare the whole list of calls, so calls left from an earlier test would make them
  // fail.
  sent.mockReset();
  vi.spyOn(window, 'fetch').mockImplementation(async address => {
    sent(String(address).replace('https://host/svc/', ''));
    return Response.json([]);
  });
  // Tests that go offline or set other features rely on this to restore the usual state for the
  // next one.
  AppModel.set({ OnlineState: true, Features: { Allow_Start_Stop_GeoLoc_Collection: '1' } }, { silent: true });
});
afterEach(() => {
  page?.remove();
  vi.restoreAllMocks();
});

/**
 * Signs in a user with the given number and rights, then draws employee 42 for that user. With
 * userNo 42 the profile is the user's own, with 7 it is another's. Options may add to the view's
 * options, and as no test passes a popup here, the page form is drawn.
 */
function show(userNo: number, rights: string[] = [], options = {}) {
  // ['ViewPersonPhone'] becomes { ViewPersonPhone: 1 }.
  const Permissions = Object.fromEntries(rights.map(name => [name, 1]));
  UserModel.set({ Employee: new EmployeeModel({ PK: userNo }), Permissions }, { silent: true });
  page = new EmployeeProfileView({ model: new EmployeeModel(data), ...options });
  page.render();
  document.body.append(page.el);
  // Runs of whitespace from the template shrink to one space, so that expected texts need not know
  // its line breaks.
  return page.el.textContent.replace(/\s+/g, ' ');
}

const OWN = [
  '1 Elm St',
  '555-0242',
  'mara@',
  'Employee ID:',
  'North 1',
  'Store 9',
  'Ruth',
  'More Login Info',
  'Active',
];
/**
 * The last entry is expected in none of the cases, the manager's taking the first four, so its
 * absence is checked each time.
 */
const OF_MANAGERS = ['P42', 'Punctual', 'Manage Notes', 'Employee Availability', 'Employee Performance'];
/**
 * The district label belongs here although the districts do not: without the right the row stays
 * and its value is left empty.
 */
const EVERYBODYS = ['Mara', 'District(s):', 'Last Login Information', 'French', 'Manage Skills', 'Size:M', 'No Limit'];

test.each<[string, number, string[], string[]]>([
  ['own', 42, [], [...EVERYBODYS, ...OWN]],
  ["another's", 7, [], EVERYBODYS],
  ["another's contacts", 7, ['ViewPersonPhone', 'ViewOtherFields'], [...EVERYBODYS, '555-0242', 'North 1']],
  [
    "another's for a manager",
    7,
    ['ViewPayrollInfo', 'EditContactNote', 'Edit_Schedule_Availability'],
    [...EVERYBODYS, ...OF_MANAGERS.slice(0, 4)],
  ],
])('%s profile shows what the user may see', (_case, userNo, rights, expected) => {
  const text = show(userNo, rights);
  // Filtering keeps the order of the joined lists, so an expected list must follow the same order.
  // Comparing the whole result catches a text that should be hidden as well as one that is
  // missing.
  expect([...EVERYBODYS, ...OWN, ...OF_MANAGERS].filter(part => text.includes(part))).toEqual(expected);
  // Badge may be viewed but has no value and cannot be edited, so its row is left out for every
  // user.
  expect(text).not.toContain('Badge');
  expect(sent).not.toHaveBeenCalled();
});

test('values fill in for what is missing, further districts unfold, and a value stands beside the end of its label', () => {
  const text = show(42);
  // The employee's own hours are '', so the company's 40:00 stand in for them.
  expect(text).toContain('Employee:40:00');
  // A null opt-in date gives the opted-out state beside the button that offers to opt in.
  expect(text).toContain('Opted Out Opt In');
  expect(text).not.toContain('North 6');
  const more = [...page.el.querySelectorAll('button')].find(({ textContent }) => textContent === 'Show More...');
  more?.click();
  expect(page.el.textContent).toMatch(/North 6\s+Show Less/);
  // The Size attribute carries an image with an onerror handler; its bold text may be drawn, the
  // handler must not reach the page.
  expect(page.el.querySelector('[onerror]')).toBeNull();
  const map = decodeURIComponent(page.el.querySelector<HTMLAnchorElement>('a[href*=maps]')?.href ?? '');
  // The empty second address line keeps its place in the query, hence the two separators in a row
  // after '1 Elm St'.
  expect(map).toMatch(/q=1 Elm St,\+,\+Flat 2,\+Ely, OH 43907$/);

  // Narrow enough for the label to wrap while the value stays lower in height; only then do the
  // bottom edges say anything about alignment. This needs a real layout.
  page.el.style.width = '280px';
  const label = [...page.el.querySelectorAll('dt')].find(({ textContent }) => textContent === 'Max Travel Miles:');
  const value = label?.nextElementSibling as HTMLElement;
  const [named, valued] = [label as HTMLElement, value].map(element => element.getBoundingClientRect());
  expect(valued.height).toBeLessThan(named.height);
  // Zero digits allow a difference of less than half a pixel.
  expect(valued.bottom).toBeCloseTo(named.bottom, 0);
});

test('offline nothing can be edited, and a note leads to no further notes', () => {
  AppModel.set({ OnlineState: false }, { silent: true });
  // The right to view notes is enough for the text to appear; the button to manage them is
  // withheld because the profile was opened from a note.
  const text = show(7, ['ViewContactNote'], { IsFromEmployeeNoteDailog: true });
  expect(text).toContain('Punctual');
  for (const part of ['Manage Notes', 'Last Login']) expect(text).not.toContain(part);
  // Locker is editable and its row is still drawn, so a missing button can only come from being
  // offline.
  expect(page.el.querySelector('[aria-label="Edit Locker"]')).toBeNull();
});

test('an employee without a number never shows, and nobody waits for it', async () => {
  // '' is not nullish, so userNo is not consulted; it converts to 0 and the dialog cancels itself
  // inside the constructor, before show() is called.
  const dialog = new EmployeeProfileDialog({ employeeNo: '' });
  dialog.show();
  // Would hang until the test times out if cancelling did not settle the promise.
  await dialog.finished;
  expect([dialog.isOpen, sent.mock.calls]).toEqual([false, []]);
});

// Columns are page address, picture address and expected link. The page placeholders take the
// encoded employee ID, 'E 42' giving E%2042, while the picture takes the number 42. A blank
// address counts as none, and a javascript: address must give no link.
test.each([
  ['', ' ', undefined],
  ['https://kpi.test/<|EmployeeID|>', '', 'https://kpi.test/E%2042'],
  ['https://kpi.test/?id={0}', '', 'https://kpi.test/?id=E%2042'],
  ['https://kpi.test/', 'https://kpi.test/{0}.png', 'https://kpi.test/'],
  ['javascript:alert(1)', '', undefined],
])('statistics lead to "%s" from a picture "%s"', async (Employee_KPI_Page_URL, Employee_KPI_Image_URL, expected) => {
  AppModel.set({ Features: { Employee_KPI_Page_URL, Employee_KPI_Image_URL } }, { silent: true });
  const stats = new EmployeeStatsView({ employeeno: 42, employeeid: 'E 42' });
  await vi.waitFor(() => expect(stats.el.querySelector('h2')).not.toBeNull());
  expect(stats.el.querySelector('a')?.getAttribute('href')).toBe(expected);
  const picture = stats.el.querySelector('img')?.getAttribute('src');
  expect(picture).toBe(Employee_KPI_Image_URL.trim() ? 'https://kpi.test/42.png' : undefined);
  // With a picture nothing is requested; without one exactly one request for the figures goes out.
  expect(sent.mock.calls).toEqual(picture ? [] : [['employeeperformancestatistics/42']]);
});

test('without a connection no statistics are asked for', () => {
  AppModel.set({ OnlineState: false, Features: {} }, { silent: true });
  const stats = new EmployeeStatsView({ employeeno: 42, employeeid: 'E 42' });
  AppModel.set({ OnlineState: true }, { silent: true });
  expect([stats.el.textContent?.trim(), sent.mock.calls]).toEqual(['', []]);
});

test('of the photos that come after a restart, only that of a skill continues here', async () => {
  // A drawn view has to exist, since it is the one listening for the photo event.
  show(42);
  const capture = { fromRestore: true, employeeModel: { PK: 42 }, skillModel: {}, skillEvidenceCollection: [] };
  EventDispatcher.trigger('photo_captured', 'file:///a.jpg', 'button', capture);
  // This capture comes from a restart but lacks the skill flag, so the view must ignore it.
  expect(popups.open).toBeUndefined();
  EventDispatcher.trigger('photo_captured', 'file:///a.jpg', 'button', {
    ...capture,
    isFromEmployeeSkillEvidence: true,
  });
  // Read straight after the trigger without waiting, so the popup has to open before the handler's
  // first pause.
  expect(popups.open?.id).toBe('pupAddEmployeeSkillEvidence');
  // The cleanup after each test removes the page but not this popup.
  popups.open?.finish();
});
