import { sameKey } from '../../lib/address';
import { recordStore } from '../../lib/record-store';
import type { SJAModel } from '../../models/assignment';
import type { CallReportModel } from '../../models/callreport';
import { IncrementalSurveyModel } from '../../models/incremental-survey';
import { load } from '../../services/load';

/** What a task asks for is done, for this store or, where it concerns only the person, anywhere. */
function isMetElsewhere(job: number, sjaid: string, store: unknown, reports: readonly CallReportModel[]) {
  return reports.some(report =>
    report.get('IncrementalCallReportSurveysToSave')?.models.some(task => {
      if (!sameKey(task.get('IncrementalJobNo'), job) || !task.get('MeetsRequirement')) return false;
      const assignment = task.get('ParentStoreJobAssignmentNo');
      if (sameKey(assignment, sjaid) || !report.getSJAByID(assignment)?.isDoneOffline()) return false;
      const isForStore = ['Store', 'Both'].includes(task.get('Audience'));
      return !isForStore || sameKey(report.get('StoreInfo')?.PK, store);
    }),
  );
}

/** Only tasks with questions are taken along. */
async function fetchTask(sjaid: string, job: number) {
  const read = async () => (await recordStore.get('IncrementalSurvey', `${sjaid}|${job}`)) ?? {};
  const answer = await load(read, {
    objectName: 'Call Reports (getModelData)',
    data: `IncrSurvey: ${sjaid}|${job}`,
    whatHappened: 'An error occurred while fetching Incremental Task.',
  });
  return answer && new IncrementalSurveyModel(answer);
}

/** The extra tasks of an assignment that offline work has not seen to yet; nothing when one cannot be read. */
export async function fetchStoredTasks(
  report: CallReportModel,
  sja: SJAModel | null,
  sjaid: string,
  edited: readonly CallReportModel[],
) {
  if (sja?.isDoneOffline()) return [];
  const held = report.get('IncrementalCallReportSurveysToSave');
  const open = (report.get('IncrementalJobNoList') ?? []).filter(
    job => !held?.get(`${sjaid}|${job}`) && !isMetElsewhere(job, sjaid, report.get('StoreInfo')?.PK, edited),
  );
  const tasks = await Promise.all(open.map(job => fetchTask(sjaid, job)));
  if (tasks.includes(undefined)) return undefined;
  return (tasks as IncrementalSurveyModel[]).filter(task => task.get('QandA')?.length > 0);
}
