import dayjs from 'dayjs';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { position } from '../../device/location';
import { clock } from '../../lib/clock';
import { connection } from '../../lib/connection';
import { FailedResponse } from '../../lib/http';
import { openRecordStore, recordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import { SJAModel } from '../../models/assignment';
import { CallReportModel } from '../../models/callreport';
import { EmployeeModel } from '../../models/employee';
import { UserModel } from '../../models/user';
import { loadLocalizedStrings } from '../../nls/localized-strings';
import { PunchPoll } from '../../offline/punch-poll';
import { application } from '../../services/application';
import { popups } from '../../services/screen';
import { createNewPunch, displayLocationAlerts } from './punch-recording';
import { WorkTimeNewView } from './work-time';

vi.mock('../../device/location', async original => ({
  ...(await original<object>()),
  canLocate: () => true,
  position: vi.fn(),
}));

const NOW = dayjs('2024-07-04T12:00:00-05:00');
const AT_STORE = {
  latitude: 41.88,
  longitude: -87.63,
  accuracy: 5,
  altitude: null,
  altitudeAccuracy: null,
  heading: null,
  speed: null,
  time: NOW.valueOf(),
};
const timeout = Object.assign(new Error(), { code: 'timeout' });

let request: ReturnType<typeof vi.fn>;
let block: WorkTimeNewView;

beforeAll(async () => {
  openRecordStore({ version: 1, stores: ['App', 'User', 'Punches'], secrets: [] });
  await loadLocalizedStrings('en-US');
});

beforeEach(async () => {
  vi.mocked(position).mockReset().mockResolvedValue(AT_STORE);
  vi.spyOn(clock, 'now').mockReturnValue(NOW.toDate());
  request = vi.fn(async () => ({ SaveSucceeded: true, PK: 90 }));
  Object.assign(connection, { serviceRoot: 'svc/', request });
  AppModel.set({
    OnlineState: true,
    Features: {
      Allow_Start_Stop_GeoLoc_Collection: '1',
      Location_Compliance_Distance_In_Miles: '0.5',
      GeoLoc_Param_Timeout_Seconds: '10',
    },
  });
  UserModel.set({ RDUserNo: 1, Employee: new EmployeeModel({ PK: 42, GeoLocOptInMethod: 'Admin Opt In' }) });
  Object.assign(application, {
    VUVeruda: {},
    Authenticator: { authenticate: vi.fn() },
    CheckServerErrorForOfflineOption: vi.fn(async () => false),
  });
  for (const punch of PunchPoll.PunchPolls) PunchPoll.pop(punch);
  await recordStore.clear(['Punches']);
  block = {
    model: new SJAModel({ PK: 7, Punches: [] }),
    StoreInfo: { Address: { Latitude: 41.88, Longitude: -87.63 } },
    stopLocationRetry: false,
    render: vi.fn(),
  } as unknown as WorkTimeNewView;
});

const sent = () => request.mock.calls.map(([, , body]) => body);
const listed = () => block.model.get('Punches').length;
const press = async (name: string) =>
  vi.waitFor(() => {
    const buttons = [...(popups.open?.el.querySelectorAll('button') ?? [])];
    const button = buttons.find(({ textContent }) => textContent?.trim() === name);
    if (!button) throw new Error(`no button ${name}`);
    button.click();
  });

test('a punch carries the time of the tap and where it was made, and nothing of it is left to send', async () => {
  await createNewPunch(block, 'Start', NOW.subtract(20, 'second'), 'Start Work Punch');
  expect(sent()).toMatchObject([
    {
      TimeNo: 7,
      Cause: 'Start Work Punch',
      Location: { OptedIn: true, LocationCompliance: 'Compliant', ComplianceDistance: '0.0', Latitude: 41.88 },
    },
  ]);
  expect(dayjs(sent()[0].Location.ClientDateTime).valueOf()).toBe(NOW.subtract(20, 'second').valueOf());
  expect(sent()[0]).not.toHaveProperty('IgnoreWarnings');
  expect(await recordStore.getAll('Punches')).toEqual([]);
});

test('nobody is located who has not agreed to it', async () => {
  UserModel.set('Employee', new EmployeeModel({ PK: 42, GeoLocOptInMethod: 'Employee Opt In' }));
  await createNewPunch(block, 'Start', NOW);
  expect(position).not.toHaveBeenCalled();
  expect(sent()[0].Location).toEqual({
    ClientDateTime: expect.any(String),
    OptedIn: false,
    LocationCompliance: 'Unknown',
  });
});

test('a punch is on the device before its position is known', async () => {
  vi.mocked(position).mockReturnValue(new Promise(() => {}));
  void createNewPunch(block, 'Start', NOW);
  expect(await recordStore.getAll('Punches')).toMatchObject([{ TimeNo: 7, RDUserNo: 1 }]);
});

test.each([
  ['a failure waits, and offline work is offered', 'Start', true, 500, 1, 1, 0],
  ['a periodic punch waits without a word', 'Periodic', true, 401, 1, 0, 0],
  ['so does any punch offline', 'Start', false, 401, 1, 0, 0],
  ['an ended session asks for a login, after which it goes out', 'Start', true, 401, 1, 0, 1],
] as const)('%s', async (_case, type, isOnline, status, queued, offers, logins) => {
  AppModel.set('OnlineState', isOnline);
  request.mockRejectedValue(new FailedResponse(status, 'error'));
  await createNewPunch(block, type, NOW);
  expect(listed()).toBe(1);
  expect(PunchPoll.PunchPolls).toHaveLength(queued);
  expect((await recordStore.getAll('Punches')).filter(({ TimeNo }) => TimeNo)).toHaveLength(queued);
  expect(application.CheckServerErrorForOfflineOption).toHaveBeenCalledTimes(offers);
  expect(application.Authenticator.authenticate).toHaveBeenCalledTimes(logins);
});

test('offline, an accepted punch is queued too', async () => {
  AppModel.set('OnlineState', false);
  await createNewPunch(block, 'Start', NOW);
  expect(PunchPoll.PunchPolls.map(punch => punch.get('PK'))).toEqual([90]);
});

test('a refused punch leaves, and comes back once its warnings are accepted', async () => {
  request.mockResolvedValueOnce({
    SaveSucceeded: false,
    ValidationMessages: [{ IsError: false, IsWarning: true, Message: 'Early' }],
  });
  const recorded = createNewPunch(block, 'Start', NOW);
  await vi.waitFor(() => expect(popups.open).toBeDefined());
  expect(listed()).toBe(0);
  await press('OK');
  await recorded;
  expect(listed()).toBe(1);
  expect(sent()[1]).toMatchObject({ IgnoreWarnings: true });
});

test('a punch without a position is sent, then located again with twice the patience', async () => {
  vi.mocked(position).mockRejectedValueOnce(timeout);
  request.mockRejectedValueOnce(new FailedResponse(0, 'error'));
  const recorded = createNewPunch(block, 'Stop', NOW);
  await press('Retry');
  await recorded;
  expect(vi.mocked(position).mock.calls.map(([{ timeoutMs }]) => timeoutMs)).toEqual([10_000, 20_000]);
  expect(sent().map(({ Location }) => Location.LocationCompliance)).toEqual(['Unknown', 'Compliant']);
  expect(sent()[0].Location.TimeoutExpired).toBe(true);
  expect(listed()).toBe(1);
  expect(PunchPoll.PunchPolls).toEqual([]); // the copy that had failed would only undo the position
});

test('a stale position is not kept, and nobody is asked once the page was left', async () => {
  vi.mocked(position).mockResolvedValue({ ...AT_STORE, time: NOW.subtract(1, 'hour').valueOf() });
  const CallReport = new CallReportModel({ StoreJobNo: 1, Assignments: [{ PK: 7, BreakTimes: [], Punches: [] }] });
  const model = CallReport.get('Assignments').models[0];
  const left = new WorkTimeNewView({ model, CallReport, StartStopAllowed: true });
  const recorded = createNewPunch(left, 'Start', NOW);
  left.remove();
  await recorded;
  expect(sent()[0].Location).toMatchObject({ LocationEnabled: true, LocationCompliance: 'Unknown' });
  expect(sent()[0].Location).not.toHaveProperty('Latitude');
  expect(popups.open).toBeUndefined();
});

test('after its time a punch is no longer located, only explained', async () => {
  vi.mocked(position).mockRejectedValue(timeout);
  const recorded = createNewPunch(block, 'Start', NOW.subtract(301, 'second'));
  await press('OK');
  await recorded;
  expect(position).toHaveBeenCalledOnce();

  const explained = displayLocationAlerts(block, null);
  expect(popups.open?.el.textContent).toContain('Edited Time Manually');
  await press('OK');
  await explained;
});
