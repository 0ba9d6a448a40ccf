import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { actAsPhone } from '../device/testing';
import { connection } from '../lib/connection';
import { openRecordStore } from '../lib/record-store';
import { AppStateModel } from '../models/appstate';
import { CallReportModel } from '../models/callreport';
import type { FramedPage } from '../services/application';
import { PageView } from '../views/common/page';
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
  openRecordStore({ version: 1, stores: ['AppState'], secrets: [] });
  connection.isOnline = () => true;
});

beforeEach(() => {
  actAsPhone();
  location.hash = '#callreport/12/34/survey';
  AppStateModel.attributes = {};
  shown = [];
  isCurrent = true;
  const show = (page: FramedPage) => shown.push(page as TestPage);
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

test('what a restart had cut off on its way is fetched for the rebuilt record', async () => {
  const model = Object.assign(new CallReportModel({ StoreJobNo: 12 }), { backToCalendar: true });
  AppStateModel.set({ CurrentView: location.hash, CurrentViewData: 'of the page before' });
  getDataAtHand.mockReturnValueOnce(new Promise(() => undefined));
  void open({ currentModel: model });
  await open();
  expect(shown).toMatchObject([{ model: { id: 12, backToCalendar: true }, data: 'beside it' }]);
});

test('work is offered again when its page could not be brought back', async () => {
  AppStateModel.set({ CurrentView: location.hash, CurrentViewModel: { StoreJobNo: 12 } });
  getDataAtHand.mockResolvedValueOnce(undefined as never);
  await open();
  expect(shown).toEqual([]);
  expect(AppStateModel.attributes).toMatchObject({ AllowPreviousView: true, CurrentViewModel: { StoreJobNo: 12 } });
});

test('the call report that work goes on with is not rebuilt when a page below it opens only after a login', async () => {
  const parent = new CallReportModel({ StoreJobNo: 12 });
  run.shell.currentCallReport = parent;
  AppStateModel.set({ CurrentView: location.hash, ParentCallReport: parent });
  await open({ parent });
  expect(run.shell.currentCallReport).toBe(parent);
});

test('work of another page is forgotten before a record is loaded for this one', async () => {
  AppStateModel.set({ CurrentView: '#travel', CurrentViewModel: { PK: 7 }, CurrentModelDirty: true });
  await open();
  expect(shown[0].data).toBe('fresh');
  expect(AppStateModel.get('CurrentViewModel')).toMatchObject({ StoreJobNo: 12 });
  expect(AppStateModel.get('CurrentModelDirty')).toBeUndefined();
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
