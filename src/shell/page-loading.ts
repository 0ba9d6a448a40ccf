import { isApp } from '../device/platform';
import type { Json } from '../lib/plain';
import type { View } from '../lib/view';
import { AppStateModel } from '../models/appstate';
import { CallReportModel } from '../models/callreport';
import { OpportunityModel } from '../models/opportunity';
import type { FramedPage } from '../services/application';
import { HistoryLog } from './history-log';
import { ModelListener, type StatefulModel } from './model-listener';
import type { RouteRun } from './route-run';

/** A page's record, with the further data that its page needs. */
export interface Loaded<Model, Data> {
  model: Model;
  data?: Data;
}

interface EditableModel extends StatefulModel {
  /** The user has changed the record since it was loaded. */
  changedAfterFetch?: boolean;
}

export type ShownPage = FramedPage & View;

/** What a page's module exports beside its class. A refused session is thrown on: the route then runs again. */
export interface PageLoaders<Options, Model, Data> {
  /** Loads record and further data; nothing when the loader has told of a failure. */
  getLoadData(options: Options): Promise<Loaded<Model, Data> | undefined>;
  /** Loads only the further data for a record at hand; undefined when that has failed. */
  getViewData?(options: Options, model: Model): Promise<Data | undefined>;
}

interface PageLoading<Options, Model extends EditableModel, Data> {
  loaders: PageLoaders<Options, Model, Data>;
  options: Options;
  /** Builds the record anew from what was kept before a restart. */
  rebuild(data: Json): Model;
  /** The page to show; none when a message is shown instead. */
  initView(model: Model, data?: Data): ShownPage | undefined | Promise<ShownPage | undefined>;
  /** A record that the router already holds. */
  currentModel?: Model;
  /** The page lies below a call report: remember whether that was edited before. */
  storeOriginalDirty?: boolean;
  /** The call report or offer that the page belongs to, without editing it. */
  parent?: CallReportModel | OpportunityModel;
  /** That one is at hand again after a restart, and may have edits to lose. */
  parentRebuilt?(parent: CallReportModel | OpportunityModel): void | Promise<void>;
}

const PARENT_KEYS = ['ParentCallReport', 'ParentModelDirty', 'ParentModelState'] as const;
const REBUILD_KEYS = [
  'CurrentViewModel',
  'CurrentViewData',
  'CurrentModelState',
  'CurrentModelDirty',
  'OriginalModelDirty',
] as const;

const forget = (names: readonly Parameters<typeof AppStateModel.unset>[0][]) => {
  for (const name of names) AppStateModel.unset(name);
};

function keepParent(parent: CallReportModel | OpportunityModel) {
  AppStateModel.set({
    ParentCallReport: parent,
    ParentModelDirty: parent.changedAfterFetch === true,
    ParentModelState: (parent as StatefulModel).getModelState?.(),
  });
}

/** What the page belongs to, with the edits that it had before the restart. */
function rebuildParent(run: RouteRun) {
  const data = AppStateModel.get('ParentCallReport');
  if (!data) return undefined;
  const changedAfterFetch = AppStateModel.get('ParentModelDirty') === true;
  if ('OpportunityNo' in data) {
    run.shell.currentOpportunity = Object.assign(new OpportunityModel(data), { changedAfterFetch });
    return run.shell.currentOpportunity;
  }
  const parent = Object.assign(new CallReportModel(data), { changedAfterFetch });
  (parent as StatefulModel).setModelState?.(AppStateModel.get('ParentModelState'));
  run.shell.currentCallReport = parent;
  return parent;
}

function rebuildModel<Options, Model extends EditableModel, Data>(
  loading: PageLoading<Options, Model, Data>,
  data: Json,
) {
  const model = loading.rebuild(data);
  const wasEditedAbove = !loading.storeOriginalDirty || AppStateModel.get('OriginalModelDirty') !== false;
  if (AppStateModel.get('CurrentModelDirty') && wasEditedAbove) model.changedAfterFetch = true;
  const state = AppStateModel.get('CurrentModelState');
  if (state) model.setModelState?.(state);
  return model;
}

const keepData = (data: unknown) => {
  if (data !== undefined && data !== '') AppStateModel.set('CurrentViewData', data);
};

/** Takes the record at hand. */
async function reuse<Options, Model extends EditableModel, Data>(
  run: RouteRun,
  loading: PageLoading<Options, Model, Data>,
  model: Model,
) {
  const isDirty = model.changedAfterFetch === true;
  const CurrentModelState = model.getModelState?.();
  AppStateModel.set({ CurrentViewModel: model, CurrentModelState, CurrentModelDirty: isDirty });
  AppStateModel.unset('CurrentViewData'); // the last page's would be taken for this one's
  if (loading.storeOriginalDirty) AppStateModel.set('OriginalModelDirty', isDirty);
  const { loaders, options } = loading;
  if (!loaders.getViewData) return { model };
  const data = await loaders.getViewData(options, model);
  if (data === undefined || !run.isCurrent()) return undefined;
  keepData(data);
  return { model, data };
}

/** Loads everything afresh, and notes on the installed application what a restart would need. */
async function load<Options, Model extends EditableModel, Data>(
  run: RouteRun,
  loading: PageLoading<Options, Model, Data>,
) {
  if (isApp()) forget(REBUILD_KEYS);
  const loaded = await loading.loaders.getLoadData(loading.options);
  if (!loaded || !isApp() || !run.isCurrent()) return loaded;
  const { model, data } = loaded;
  AppStateModel.set('CurrentViewModel', model);
  if (loading.storeOriginalDirty) AppStateModel.set('OriginalModelDirty', model.changedAfterFetch === true);
  keepData(data);
  return loaded;
}

async function choose<Options, Model extends EditableModel, Data>(
  run: RouteRun,
  loading: PageLoading<Options, Model, Data>,
): Promise<Loaded<Model, Data> | undefined> {
  const { currentModel } = loading;
  const isReturning = !currentModel && isApp() && run.isReturning;
  HistoryLog.hasReturned();
  const kept = isReturning ? AppStateModel.get('CurrentViewModel') : undefined;
  const rebuiltParent = isReturning && !loading.parent ? rebuildParent(run) : undefined; // a login leaves it at hand
  if (rebuiltParent) await loading.parentRebuilt?.(rebuiltParent);
  if (kept) {
    const model = rebuildModel(loading, kept);
    const data = (AppStateModel.get('CurrentViewData') || undefined) as Data | undefined;
    const loaded = data ? { model, data } : await reuse(run, loading, model);
    // Never shown, it is offered again, unless the page before goes on with it.
    if (!loaded && run.isCurrent() && !run.shell.openWork) AppStateModel.set('AllowPreviousView', true);
    return loaded;
  }
  const isBelow = Boolean(loading.parentRebuilt);
  const parent = loading.parent ?? (isBelow ? rebuiltParent : undefined);
  if (isApp() && parent) keepParent(parent);
  else forget(PARENT_KEYS);
  // The user had turned back to this page from one below, which never came but had been noted in its place.
  const held = currentModel ?? (isBelow ? undefined : (rebuiltParent as unknown as Model | undefined));
  return held ? reuse(run, loading, held) : load(run, loading);
}

/** Shows a page with its record: the one at hand, the one kept before a restart, or one loaded afresh. */
export async function showPage<Options, Model extends EditableModel, Data>(
  run: RouteRun,
  loading: PageLoading<Options, Model, Data>,
) {
  if (!run.isCurrent()) return; // its code came too late: a failure would be told on the page opened since
  const loaded = await choose(run, loading);
  if (!run.isCurrent()) return; // a page opened since must keep its own record
  const page = loaded && (await loading.initView(loaded.model, loaded.data));
  if (!page || !run.isCurrent()) return;
  if (isApp()) ModelListener.initialize(loaded.model, page);
  page.on('saved', HistoryLog.clearLocalData); // the page may stay for a last word
  run.show(page);
}
