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
  /** Given by a page that has a parent: that one is at hand again after a restart, and may have edits to lose. */
  parentRebuilt?(parent: CallReportModel | OpportunityModel): void | Promise<void>;
}

/** What the page belongs to, with the edits that it had before the restart. */
function rebuildParent({ shell }: RouteRun) {
  const data = AppStateModel.get('ParentCallReport');
  if (!data) return undefined;
  const changedAfterFetch = AppStateModel.get('ParentModelDirty') === true;
  if ('OpportunityNo' in data) {
    shell.currentOpportunity = Object.assign(new OpportunityModel(data), { changedAfterFetch });
    return shell.currentOpportunity;
  }
  const parent = Object.assign(new CallReportModel(data), { changedAfterFetch });
  (parent as StatefulModel).setModelState?.(AppStateModel.get('ParentModelState'));
  shell.currentCallReport = parent;
  return parent;
}

function rebuildModel<Options, Model extends EditableModel, Data>(loading: PageLoading<Options, Model, Data>) {
  const data = AppStateModel.get('CurrentViewModel');
  if (!data) return undefined;
  const model = loading.rebuild(data);
  const wasEditedAbove = !loading.storeOriginalDirty || AppStateModel.get('OriginalModelDirty') !== false;
  if (AppStateModel.get('CurrentModelDirty') && wasEditedAbove) model.changedAfterFetch = true;
  const state = AppStateModel.get('CurrentModelState');
  if (state) model.setModelState?.(state);
  return model;
}

/** The record at hand, else the one kept before a restart, else one loaded afresh. */
async function load<Options, Model extends EditableModel, Data>(
  loading: PageLoading<Options, Model, Data>,
  isReturning: boolean,
): Promise<Loaded<Model, Data> | undefined> {
  const { loaders, options } = loading;
  const model = isReturning ? rebuildModel(loading) : loading.currentModel;
  if (!model) return loaders.getLoadData(options);
  const kept = isReturning && (AppStateModel.get('CurrentViewData') as Data | undefined);
  if (kept || !loaders.getViewData) return { model, data: kept || undefined };
  const data = await loaders.getViewData(options, model);
  return data === undefined ? undefined : { model, data };
}

/** Shows a page with its record. Only then is its work kept for a restart, in place of the last page's. */
export async function showPage<Options, Model extends EditableModel, Data>(
  run: RouteRun,
  loading: PageLoading<Options, Model, Data>,
) {
  if (!run.isCurrent()) return; // its code came too late: a failure would be told on the page opened since
  const isReturning = run.isReturning && !loading.currentModel;
  let { parent } = loading; // a login leaves it at hand
  if (!parent && isReturning && loading.parentRebuilt) {
    parent = rebuildParent(run);
    if (parent) await loading.parentRebuilt(parent);
  }
  const loaded = await load(loading, isReturning);
  if (!loaded || !run.isCurrent()) return; // a page opened since must keep its own record
  const { model, data } = loaded;
  const isDirty = model.changedAfterFetch === true;
  const page = await loading.initView(model, data);
  if (!run.isCurrent()) return;
  if (!page) return isReturning ? HistoryLog.clearLocalData() : undefined; // the user has read why there is nothing to go on with
  page.on('saved', HistoryLog.clearLocalData); // the page may stay for a last word
  run.show(page, () => {
    HistoryLog.keep({
      CurrentViewModel: model,
      CurrentModelState: model.getModelState?.(),
      CurrentModelDirty: isDirty,
      OriginalModelDirty: loading.storeOriginalDirty && isDirty,
      CurrentViewData: data,
      ...(isReturning && AppStateModel.keptAnswers()),
      ParentCallReport: parent,
      ParentModelDirty: parent?.changedAfterFetch,
      ParentModelState: (parent as StatefulModel | undefined)?.getModelState?.(),
    });
    ModelListener.initialize(model, page);
  });
}
