import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { actAsPhone } from '../device/testing';
import { connection } from '../lib/connection';
import { openRecordStore, recordStore } from '../lib/record-store';
import { AppStateModel } from '../models/appstate';
import { CallReportModel } from '../models/callreport';
import { application, type FramedPage } from '../services/application';
import { PageView } from '../views/common/page';
import { HistoryLog } from './history-log';
import { showPage } from './page-loading';
import type { RouteRun } from './route-run';

class TestPage extends PageView {
  constructor(
    readonly model: CallReportModel,
    readonly data?: unknown,
  ) {
    super();
  }
  render() {}
}

const VISIT = '#callreport/12/34';
const SURVEY = `${VISIT}/survey`;
const ANSWER = 'Answer 12 1';

let shown: TestPage[];
let isCurrent: boolean;
let run: RouteRun;
const getLoadData = vi.fn(async () => ({ model: new CallReportModel({ StoreJobNo: 12 }), data: 'fresh' }));
const getDataAtHand = vi.fn(async () => 'beside it');
const initView = vi.fn((model: CallReportModel, data?: string) => new TestPage(model, data));

const open = (more: { currentModel?: CallReportModel; parent?: CallReportModel; storeOriginalDirty?: boolean } = {}) =>
  showPage(run, {
    loaders: { getLoadData, getViewData: getDataAtHand },
    options: {},
    rebuild: data => new CallReportModel(data),
    initView,
    ...more,
  });

beforeAll(() => {
  openRecordStore({ version: 1, stores: ['AppState', 'Answers'], secrets: [] });
  connection.isOnline = () => true;
});

beforeEach(() => {
  actAsPhone();
  location.hash = SURVEY;
  AppStateModel.attributes = {};
  shown = [];
  isCurrent = true;
  const show = (page: FramedPage, takeOver?: () => void) => {
    takeOver?.();
    shown.push(page as TestPage);
  };
  run = {
    shell: {},
    show,
    isCurrent: () => isCurrent,
    get isReturning() {
      return location.hash === AppStateModel.get('CurrentView');
    },
  } as unknown as RouteRun;
});

afterEach(() => {
  vi.clearAllMocks();
  actAsPhone(false);
});

test('a record at hand keeps its edits; only what stands beside it is fetched', async () => {
  const model = new CallReportModel({ StoreJobNo: 12 });
  model.changedAfterFetch = true;
  await open({ currentModel: model, storeOriginalDirty: true });
  expect(shown[0]).toMatchObject({ model, data: 'beside it' });
  expect(getLoadData).not.toHaveBeenCalled();
  expect(AppStateModel.get('OriginalModelDirty')).toBe(true);
});

test.each([
  ['edited above', { OriginalModelDirty: true }, true],
  ['edited only below', { OriginalModelDirty: false }, false],
])('after a restart on the same page a call report %s is rebuilt without a request', async (_, dirty, isEdited) => {
  AppStateModel.set({
    CurrentView: location.hash,
    CurrentViewModel: { StoreJobNo: 12 },
    CurrentViewData: 'kept',
    CurrentModelDirty: true,
    CurrentModelState: { backToCalendar: true },
    ...dirty,
  });
  await open({ storeOriginalDirty: true });
  expect(shown[0].model).toMatchObject({ id: 12, changedAfterFetch: isEdited, backToCalendar: true });
  expect(shown[0].data).toBe('kept');
  expect(getLoadData).not.toHaveBeenCalled();
});

test('the call report that work goes on with is not rebuilt when a page below it opens only after a login', async () => {
  const parent = new CallReportModel({ StoreJobNo: 12 });
  run.shell.currentCallReport = parent;
  AppStateModel.set({ CurrentView: location.hash, ParentCallReport: parent });
  await open({ parent });
  expect(run.shell.currentCallReport).toBe(parent);
});

test('whatever the device has written last when the application is killed is one page with its own work', async () => {
  const stored: Record<string, unknown> = {};
  const written: unknown[] = [];
  vi.spyOn(recordStore, 'putAll').mockImplementation(async (_, changed) => {
    Object.assign(stored, structuredClone(changed));
    const { CurrentView, CurrentViewData, EditViewHistory } = stored.current as Record<string, unknown>;
    written.push([CurrentView, CurrentViewData, stored.CurrentViewModel, stored[ANSWER], EditViewHistory]);
  });
  const isWritten = async (...state: unknown[]) => {
    await vi.waitFor(() => expect(written.at(-1)).toEqual(state));
  };
  const model = new CallReportModel({ StoreJobNo: 12 });
  Object.assign(application, { VUVeruda: { openWork: {} } });
  const go = async (fragment: string, DocumentCount: number) => {
    location.hash = fragment;
    model.set({ DocumentCount }, { silent: true });
    HistoryLog.record();
    getDataAtHand.mockResolvedValueOnce(fragment);
    await open({ currentModel: model });
    return expect.objectContaining({ DocumentCount });
  };
  const answer = { survey: 12, SurveyQuestionNo: 1, Answer: {} };
  await isWritten(VISIT, VISIT, await go(VISIT, 1), undefined, undefined);
  written.length = 0; // an earlier test may have left a write
  const work = await go(SURVEY, 2);
  await isWritten(SURVEY, SURVEY, work, undefined, VISIT);
  AppStateModel.set(ANSWER, answer);
  await isWritten(SURVEY, SURVEY, work, answer, VISIT);
  expect(recordStore.putAll).toHaveBeenLastCalledWith('AppState', { [ANSWER]: answer }); // it comes with every key
  await isWritten(VISIT, VISIT, await go(VISIT, 3), null, undefined);
  location.hash = '#calendar';
  HistoryLog.record();
  await isWritten(undefined, undefined, null, null, undefined);
  expect(written).toHaveLength(4); // nothing in between
  vi.mocked(recordStore.putAll).mockRestore();
});

test.each([
  ['loaded', {}],
  ['at hand', { currentModel: new CallReportModel({ StoreJobNo: 12 }) }],
])('a page whose record is %s, and that comes too late, leaves alone what was opened since', async (_, at) => {
  const opening = open(at);
  isCurrent = false;
  const kept = { CurrentViewModel: { StoreJobNo: 13 }, CurrentViewData: 'its own' };
  AppStateModel.set(kept);
  await opening;
  expect(initView).not.toHaveBeenCalled();
  expect(AppStateModel.attributes).toMatchObject(kept);
});

test('a page whose code comes too late asks for nothing and leaves alone what was opened since', async () => {
  isCurrent = false;
  const kept = { CurrentViewModel: { StoreJobNo: 13 }, CurrentModelDirty: true };
  AppStateModel.set(kept);
  await open();
  expect(getLoadData).not.toHaveBeenCalled();
  expect(AppStateModel.attributes).toMatchObject(kept);
});

test('edits are kept for a restart while the page says so', async () => {
  await open();
  const [{ model }] = shown;
  model.set('DocumentCount', 1);
  shown[0].trigger('ListenToModel').trigger('ListenToModel');
  expect(AppStateModel.get('CurrentViewModel')).not.toHaveProperty('DocumentCount');
  model.set('DocumentCount', 2);
  shown[0].trigger('StopListeningToModel');
  model.set('DocumentCount', 3);
  expect(AppStateModel.get('CurrentViewModel')).toMatchObject({ DocumentCount: 2 });
  expect(AppStateModel.get('CurrentModelDirty')).toBe(true);
  shown[0].trigger('saved');
  expect(AppStateModel.has('CurrentViewModel')).toBe(false);
});

test('the last edit is kept at once when the system hides the application, which it may end then', async () => {
  await open();
  shown[0].trigger('ListenToModel').model.set('DocumentCount', 1);
  document.dispatchEvent(new Event('visibilitychange', { bubbles: true }));
  expect(AppStateModel.get('CurrentViewModel')).toMatchObject({ DocumentCount: 1 });
});
