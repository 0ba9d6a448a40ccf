import dayjs from 'dayjs';
import { path, sameKey } from '../../lib/address';
import { connection } from '../../lib/connection';
import type { FailedResponse } from '../../lib/http';
import { recordStore } from '../../lib/record-store';
import { AppModel } from '../../models/app';
import type { SJAModel } from '../../models/assignment';
import { CallReportCollection, type CallReportModel } from '../../models/callreport';
import { type IncrementalSurveyModel, IncrementalTaskCollection } from '../../models/incremental-survey';
import { application } from '../../services/application';
import { lookUp } from '../../services/ask';
import { fetchAssemblyReasons } from '../../services/assembly-reasons';
import { load } from '../../services/load';
import { callService } from '../../services/web-service';
import { fetchCallReport } from '../common/fetch-call-report';
import { fetchProducts, keepProducts } from '../common/retailer-products';
import { fetchStatusReasons } from '../common/status-reason';
import { fetchStoredTasks } from './stored-tasks';

interface CallReportOptions {
  crid: string;
  sjaid: string;
  /** Another application has opened the window. */
  closeWhenDone?: boolean;
  backToCalendar?: boolean;
}

export interface CallReportData {
  /** Latest end of the user's other work; this one may not begin before it. */
  viewData?: string | null;
}

interface Rows<Row> {
  Collection: Row[];
}

const FETCH_FAILED = 'An error occurred while fetching CallReport.';

/** Everything that the call report's page needs; nothing when the user has been told of a failure. */
export async function getLoadData(options: CallReportOptions) {
  const data = await findLimit(options);
  const model = data && (await getModelData(options));
  return model && { model, data };
}

/** A page below that was opened first has loaded its call report alone, so the rest is added here. */
export async function getViewData(options: CallReportOptions, model: CallReportModel) {
  const data = await findLimit(options, model);
  const isWhole = model.has('IncrementalQandAVisible');
  return data && (isWhole || (await addTasksAndProducts(model, options))) ? data : undefined;
}

async function findLimit({ crid, sjaid }: CallReportOptions, held?: CallReportModel) {
  const data = connection.isOnline() ? await askLastAllowed(sjaid, held) : await findLastAllowed(crid, sjaid);
  if (data) application.VUVeruda.lastAllowedStartStopBeginDateTime = data.viewData;
  return data;
}

async function askLastAllowed(sjaid: string, held?: CallReportModel): Promise<CallReportData | undefined> {
  const ask = () =>
    callService('GET', path`time/assignment/${sjaid}/lastallowedstartstop/`).catch((error: FailedResponse) => {
      // A visit that is open stays so with the limit known before; others go on without one when nobody has answered.
      if (error.status === 401 || (error.body && !held)) throw error;
      return { ReturnValue: held?.lastAllowedStartStopBeginDateTime };
    });
  const answer = await load(ask, {
    objectName: 'LastAllowedStartStop',
    data: `SJA: ${sjaid}`,
    whatHappened: 'An error occurred while fetching LastAllowedStartStop.',
    model: application.VUVeruda.currentCallReport,
  });
  return answer ? { viewData: (answer as { ReturnValue?: string | null }).ReturnValue } : undefined;
}

interface Stored {
  Assignments?: { IsBeingSaved?: boolean }[];
}

/** The call reports worked on; building all that were taken along, with their questions, would take long. */
async function fetchEditedReports(crid: string, objectName: string) {
  const failure = { objectName, data: `CallReport: ${crid}`, whatHappened: FETCH_FAILED };
  const stored = (await load(() => recordStore.getAll('CallReport'), failure)) as Stored[] | undefined;
  const isEdited = ({ Assignments }: Stored) => Assignments?.some(({ IsBeingSaved }) => IsBeingSaved);
  return stored && new CallReportCollection(stored.filter(isEdited));
}

async function findLastAllowed(crid: string, sjaid: string): Promise<CallReportData | undefined> {
  const reports = await fetchEditedReports(crid, 'Call Reports (getViewData)');
  if (!reports) return undefined;
  const ends = reports
    .fetchAssignments()
    .filter(other => other.isDoneOffline() && !sameKey(other.id, sjaid) && other.isInTheLast24Hours())
    .map(other => other.EndDateTime());
  const latest = ends.reduce((last, end) => (last && !dayjs(end).isAfter(last) ? last : end), null);
  return { viewData: latest };
}

/** The call report with all that belongs to the open assignment. */
export async function getModelData(options: CallReportOptions) {
  const report = await fetchCallReport(options, {
    objectName: 'Call Report (getModelData)',
    whatHappened: FETCH_FAILED,
  });
  if (!report || !(await addTasksAndProducts(report, options))) return undefined;
  report.keepAsSaved();
  const shell = application.VUVeruda;
  shell.currentCallReport = report;
  report.lastAllowedStartStopBeginDateTime = shell.lastAllowedStartStopBeginDateTime;
  report.closeWhenDone = options.closeWhenDone;
  report.backToCalendar = options.backToCalendar;
  return report;
}

/** False when the user has been told of a failure. */
async function addTasksAndProducts(report: CallReportModel, options: CallReportOptions) {
  const sja = report.getSJAByID(options.sjaid);
  const tasks = connection.isOnline()
    ? await fetchAdditions(report, sja, options)
    : await readAdditions(report, sja, options);
  if (tasks) takeTasks(report, tasks, options.sjaid);
  return Boolean(tasks);
}

const isAssembly = (report: CallReportModel) => report.get('JobInfo')?.SystemActivityID === 'Assembly';

async function fetchAdditions(report: CallReportModel, sja: SJAModel | null, { crid, sjaid }: CallReportOptions) {
  const address = path`incrementalcallreportsurveysbystorejobassignment/${sjaid}`;
  const answer = await load(() => callService('GET', address, { cache: false }), {
    objectName: 'Call Reports (getModelData)',
    data: `CallReport: ${crid}`,
    whatHappened: FETCH_FAILED,
    model: application.VUVeruda.currentCallReport,
  });
  if (!answer || !(await fetchCardTransactions(sja))) return undefined;
  if (isAssembly(report) && !(await fetchProducts(report, 'Call Reports (getModelData)'))) return undefined;
  if (!(await fetchJustificationReasons())) return undefined;
  const tasks = new IncrementalTaskCollection((answer as Rows<object>).Collection).models;
  if (tasks.length) void keepSkipReasons();
  return tasks;
}

/** Why tasks are left out may have to be told when the connection is lost. */
async function keepSkipReasons() {
  if (AppModel.get('IncrementalTaskStatusReasonList')) return;
  const request = () => fetchStatusReasons({ incrementaltask: 1 });
  const reasons = await lookUp(request).catch(() => undefined); // the next visit asks again
  if (reasons) AppModel.set('IncrementalTaskStatusReasonList', reasons);
}

function fetchCardTransactions(sja: SJAModel | null) {
  const cards = sja?.get('CardActivation');
  if (!cards?.cardManagementAllowed()) return true;
  return cards.fetchCardTransactions({ restrict: true, showLoadingPrompt: true, goesBack: true });
}

/** Asked once; going online after offline work clears them. */
async function fetchJustificationReasons() {
  if (AppModel.get('AssemblyJustificationReasons')) return true;
  const reasons = await load(fetchAssemblyReasons, {
    objectName: 'Get Justification Reasons (getModelData)',
    whatHappened: 'An error occurred while loading Justification Reasons.',
  });
  if (reasons) AppModel.set('AssemblyJustificationReasons', reasons);
  return Boolean(reasons);
}

async function readAdditions(report: CallReportModel, sja: SJAModel | null, { crid, sjaid }: CallReportOptions) {
  const plan = report.get('JobInfo')?.CompanyCompPlanNo;
  keepProducts(report, (isAssembly(report) && AppModel.get(plan ? `SKU-${plan}` : 'SKU')) || []);
  const edited = await fetchEditedReports(crid, 'Call Reports (getModelData)');
  return edited && fetchStoredTasks(report, sja, sjaid, edited.models);
}

/** Tasks that the call report holds already keep their answers. */
function takeTasks(report: CallReportModel, tasks: IncrementalSurveyModel[], sjaid: string) {
  const held = report.get('IncrementalCallReportSurveysToSave');
  if (tasks.length && held?.length) held.add(tasks);
  else if (tasks.length) {
    report.merge({ IncrementalCallReportSurveysToSave: new IncrementalTaskCollection(tasks) }, { received: true });
  }
  report.keepSaved({ IncrementalCallReportSurveysToSave: report.get('IncrementalCallReportSurveysToSave')?.toJSON() });
  const own = (held?.models ?? []).filter(task => sameKey(task.get('ParentStoreJobAssignmentNo'), sjaid));
  const IncrementalQandAVisible = (tasks.length ? tasks : own).some(task => task.get('QandA')?.length > 0);
  report.set({ IncrementalQandAVisible });
}
