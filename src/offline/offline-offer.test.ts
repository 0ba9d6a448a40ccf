import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { openRecordStore, recordStore } from '../lib/record-store';
import { AppModel } from '../models/app';
import { CallReportModel } from '../models/callreport';
import { loadLocalizedStrings } from '../nls/localized-strings';
import { MessageBox } from '../services/message-box';
import { CheckServerErrorForOfflineOption } from './offline-offer';

const phone = vi.hoisted(() => ({ isApp: true, isConnected: false }));
vi.mock('../device/platform', async original => ({ ...(await original<object>()), isApp: () => phone.isApp }));
vi.mock('../device/network', async original => ({
  ...(await original<object>()),
  hasInternetConnection: () => phone.isConnected,
}));

const SCHEDULE = { BeginDate: '2024-07-04', BeginTime: '2024-07-04T09:00:00', EndTime: '2024-07-04T10:00:00' };

const build = (data: object = { JobInfo: { ID: 'J1' } }) =>
  new CallReportModel({
    StoreJobNo: 12,
    Assignments: [
      {
        PK: 7,
        BeginDate: '',
        BeginTime: '',
        EndTime: '',
        OriginalBeginDate: SCHEDULE.BeginDate,
        OriginalBeginTime: SCHEDULE.BeginTime,
        OriginalEndTime: SCHEDULE.EndTime,
      },
    ],
    OriginalSJA: { PK: 7, ...SCHEDULE },
    ...data,
  } as object);

const failure = { errorResponse: { status: 0, statusText: 'error' }, objectName: 'Survey' };

beforeAll(async () => {
  openRecordStore({ version: 1, stores: ['CallReport', 'Document', 'Signature', 'IncrementalSurvey'], secrets: [] });
  await loadLocalizedStrings('en');
});

beforeEach(async () => {
  vi.restoreAllMocks();
  Object.assign(phone, { isApp: true, isConnected: false });
  AppModel.set('OnlineState', true);
  await recordStore.put('CallReport', { StoreJobNo: 99 }, 99);
});

const show = (isAccepted: boolean) => {
  vi.spyOn(MessageBox, 'confirm').mockResolvedValue(isAccepted);
  return vi.spyOn(MessageBox, 'tell').mockResolvedValue({ button: 'OK', isChecked: false });
};

test('accepted, the open call report is the only one on the device, with its schedule', async () => {
  show(true);
  const model = build();
  expect(await CheckServerErrorForOfflineOption({ ...failure, model })).toBe(true);
  expect(AppModel.get('OnlineState')).toBe(false);
  const stored = await recordStore.getAll('CallReport');
  expect(stored).toMatchObject([{ StoreJobNo: 12, IsDirty: true, Assignments: [{ PK: 7, ...SCHEDULE }] }]);
  expect(model.getSJAByID(7)?.get('BeginTime')).toBe('');
});

test('declined, the failure is told, and nothing changes', async () => {
  const tell = show(false);
  const callback = vi.fn();
  expect(await CheckServerErrorForOfflineOption({ ...failure, model: build(), callback })).toBe(false);
  expect(tell).toHaveBeenCalledOnce();
  expect(callback).toHaveBeenCalledOnce();
  expect(AppModel.get('OnlineState')).toBe(true);
  expect(await recordStore.get('CallReport', 99)).not.toBeNull();
});

test.each([
  ['in a browser', { isApp: false }, true, build],
  ['with a connection', { isConnected: true }, true, build],
  ['offline already', {}, false, build],
  ['without a job', {}, true, () => build({})],
])('no offer %s', async (_case, state, isOnline, make) => {
  show(true);
  Object.assign(phone, state);
  AppModel.set('OnlineState', isOnline);
  expect(await CheckServerErrorForOfflineOption({ ...failure, model: make() })).toBe(false);
  expect(MessageBox.confirm).not.toHaveBeenCalled();
});
