import dayjs from 'dayjs';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { FailedResponse } from '../../lib/http';
import { recordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import { CallReportModel } from '../../models/callreport';
import { application } from '../../services/application';
import { callService } from '../../services/web-service';
import { getLoadData, getViewData } from './loading';
import { answer, back, prepare, question, reset, service } from './testing';

vi.mock('../../services/web-service', { spy: true });
beforeAll(prepare);
beforeEach(reset);

const ROUTE = { crid: '12', sjaid: '7' };
const asked = () => vi.mocked(callService).mock.calls.map(([, path]) => path);

const task = (no: number, more: object = {}) => ({
  SJANoAndJobNo: `7|${no}`,
  IncrementalJobNo: no,
  ParentStoreJobAssignmentNo: 7,
  QandA: [question(no, '')],
  ...more,
});

test('online the reasons for missing serial numbers are asked once, and held tasks keep their answers', async () => {
  AppModel.unset('AssemblyJustificationReasons');
  const report = {
    StoreJobNo: 12,
    Assignments: [{ PK: 7, BeginTime: 'a' }],
    IncrementalCallReportSurveysToSave: [task(1, { Status: 'Completed' })],
  };
  service.present = () => structuredClone(report);
  vi.mocked(callService).mockImplementation(async (_method, path) => {
    if (path.includes('lastallowed')) return { ReturnValue: '2024-07-04T08:00:00' };
    return { Collection: path.startsWith('incremental') ? [task(1), task(2)] : [] };
  });
  const loaded = await getLoadData({ ...ROUTE, backToCalendar: true });
  const model = loaded?.model;
  expect(loaded?.data).toEqual({ viewData: '2024-07-04T08:00:00' });
  expect(model?.get('OriginalSJA').get('BeginTime')).toBe('a');
  expect(model?.get('IncrementalCallReportSurveysToSave').models.map(each => each.get('Status'))).toEqual([
    'Completed',
    undefined,
  ]);
  expect([model?.get('IncrementalQandAVisible'), model?.backToCalendar]).toEqual([true, true]);
  expect(application.VUVeruda.currentCallReport).toBe(model);
  expect(asked().filter(path => path === 'justificationreasons/')).toHaveLength(2);

  vi.mocked(callService).mockClear();
  await getLoadData(ROUTE);
  expect(asked()).toHaveLength(2);
});

test('a call report that a page below has loaded alone gets its tasks on the way back, once', async () => {
  const model = new CallReportModel({ StoreJobNo: 12, Assignments: [{ PK: 7 }] } as object);
  vi.mocked(callService).mockImplementation(async (_method, path) => {
    return { Collection: path.startsWith('incremental') ? [task(1)] : [] };
  });
  await getViewData(ROUTE, model);
  expect(model.get('IncrementalCallReportSurveysToSave').models.map(({ id }) => id)).toEqual(['7|1']);
  expect(model.withoutEdits()).toMatchObject({ IncrementalCallReportSurveysToSave: [{ SJANoAndJobNo: '7|1' }] });
  vi.mocked(callService).mockClear();
  await getViewData(ROUTE, model);
  expect(asked()).toEqual(['time/assignment/7/lastallowedstartstop/']);
});

test('without the limit no visit is opened, but one that is open goes on with the limit known before', async () => {
  application.VUVeruda.currentCallReport = undefined;
  const fail = (status: number) =>
    vi.mocked(callService).mockRejectedValueOnce(new FailedResponse(status, 'error', '', { ErrorMessage: 'Busy' }));
  fail(500);
  const refused = getLoadData(ROUTE);
  await answer('LastAllowedStartStop', 'OK');
  expect(await refused).toBeUndefined();
  expect(back).toHaveBeenCalledOnce();

  const model = new CallReportModel({ StoreJobNo: 12, IncrementalQandAVisible: false });
  model.lastAllowedStartStopBeginDateTime = '2024-07-04T08:00:00';
  fail(500);
  expect(await getViewData(ROUTE, model)).toEqual({ viewData: '2024-07-04T08:00:00' });
  fail(401);
  await expect(getViewData(ROUTE, model)).rejects.toMatchObject({ status: 401 }); // the route asks for a login
});

test('offline the latest other work of the last day counts that was not discarded, and tasks that are met already stay away', async () => {
  AppModel.set('OnlineState', false);
  const end = (hoursAgo: number) => new Date(Date.now() - hoursAgo * 3_600_000).toISOString();
  const worked = (PK: number, hoursAgo: number) => ({
    PK,
    IsDirty: true,
    IsBeingSaved: true,
    ...{ BeginDate: end(hoursAgo + 0.1), BeginTime: end(hoursAgo + 0.1), EndTime: end(hoursAgo) },
  });
  const met = (IncrementalJobNo: number, Audience: string) =>
    task(IncrementalJobNo, {
      SJANoAndJobNo: `9|${IncrementalJobNo}`,
      ParentStoreJobAssignmentNo: 9,
      MeetsRequirement: true,
      Audience,
    });
  const opened = {
    StoreJobNo: 12,
    StoreInfo: { PK: 3 },
    Assignments: [{ ...worked(7, 1), IsBeingSaved: false }],
    IsDirty: true,
    IncrementalJobNoList: [1, 2, 3, 4],
  };
  const other = {
    StoreJobNo: 13,
    StoreInfo: { PK: 4 },
    Assignments: [worked(9, 3), worked(10, 2), worked(11, 30), { ...worked(12, 1), IsBeingSaved: false }],
    IncrementalCallReportSurveysToSave: [met(1, 'Store'), met(2, 'Person')],
  };
  await Promise.all([opened, other].map(report => recordStore.put('CallReport', report, report.StoreJobNo)));
  const stored = [task(1), task(3), task(4, { QandA: [] })];
  await Promise.all(stored.map(each => recordStore.put('IncrementalSurvey', each, each.SJANoAndJobNo)));

  const loaded = await getLoadData(ROUTE);
  expect(dayjs(loaded?.data.viewData).isSame(end(2), 'minute')).toBe(true);
  const tasks = loaded?.model.get('IncrementalCallReportSurveysToSave').models ?? [];
  expect(tasks.map(each => each.id)).toEqual(['7|1', '7|3']);
  expect(callService).not.toHaveBeenCalled();
});
