import { clock } from '../lib/clock';
import { REQUEST_TIMEOUT_MS } from '../lib/http';
import { escapeMarkup } from '../lib/markup';
import { type Key, recordStore } from '../lib/record-store';
import { AppModel } from '../models/app';
import { CallReportCollection, CallReportModel } from '../models/callreport';
import { IncrementalSurveyModel } from '../models/incremental-survey';
import { QuestionType } from '../models/question-definition';
import { SignatureModel } from '../models/signature';
import { LocalizedStrings } from '../nls/localized-strings';
import { format } from '../services/format';
import { hideLoadingPrompt, showLoadingPrompt } from '../services/loading-prompt';
import { callService } from '../services/web-service';
import { createDocumentSteps } from './document-download';
import { getOfflineSelectData } from './select-data';
import { orEnd, type RunQueue, type Step, type Tell } from './switch-step';

const texts = () => LocalizedStrings.MobileClient_Views;

async function fetchStatusReasons() {
  showLoadingPrompt();
  const request = callService('GET', 'statusreasons/', { query: { incrementaltask: 1 } });
  const { Collection } = (await orEnd(request.finally(hideLoadingPrompt), {
    objectName: 'Offline',
    whatHappened: 'An error occurred while going Offline.',
  })) as { Collection: object[] };
  AppModel.set('IncrementalTaskStatusReasonList', Collection);
}

async function getNextSignature(assignment: Key) {
  const signature = new SignatureModel({ firstPK: assignment });
  const fetchAndKeep = async () => {
    await signature.fetchOffline();
    await recordStore.put('Signature', { ...signature.toJSON(), IgnoreWarnings: false }, signature.get('firstPK'));
  };
  await orEnd(fetchAndKeep(), {
    objectName: 'Signature',
    whatHappened: 'An error occurred while fetching Signatures.',
  });
}

/** Only a pair of assignment and job that has questions leaves something. */
async function getNextIncrementalSurvey(assignment: Key, job: number) {
  const key = `${assignment}|${job}`;
  const fetchAndKeep = async () => {
    const answer = (await new IncrementalSurveyModel({ SJANoAndJobNo: key }).fetchOffline()) as { QandA?: object[] };
    if (answer.QandA?.length) await recordStore.put('IncrementalSurvey', { ...answer, SJANoAndJobNo: key }, key);
  };
  await orEnd(fetchAndKeep(), {
    objectName: 'Incremental Survey',
    whatHappened: 'An error occurred while fetching Incremental Surveys.',
  });
}

/** Fetched as the survey's page does, so that the web view has it at hand; one that is missing shows as such. */
async function getNextThumbnail(address: string) {
  const image = new Image();
  const ended = new Promise(done => {
    image.onload = done;
    image.onerror = done;
  });
  image.src = address;
  await Promise.race([ended, clock.wait(REQUEST_TIMEOUT_MS)]);
}

function thumbnailsOf(report: CallReportModel) {
  const entries = report.get('Survey')?.get('QandA')?.models ?? [];
  return entries
    .filter(entry => entry.get('Question').get('QuestionType') === QuestionType.Photo)
    .map(entry => entry.get('Answer').getPhotoThumbnailUrl());
}

/** What a call report needs besides its own record. */
function stepsBelow(report: CallReportModel, tell: Tell): Step[] {
  const assignments = (report.get('Assignments')?.models ?? []).map(assignment => assignment.id as Key);
  const isSigned = report.get('HasManagerSignature') && report.get('JobInfo')?.SystemActivityID === 'Assembly';
  const signed = isSigned ? assignments.filter(assignment => Number(assignment) > 0) : [];
  const jobs = report.get('IncrementalJobNoList') ?? [];
  return [
    ...signed.map(assignment => () => getNextSignature(assignment)),
    ...assignments.flatMap(assignment =>
      jobs.map(job => () => {
        tell(format(texts().SyncEngine_DownloadAssignmentWithDetails, report.id));
        return getNextIncrementalSurvey(assignment, job);
      }),
    ),
    ...thumbnailsOf(report).map(address => () => {
      tell(texts().SyncEngine_DownloadAssets);
      return getNextThumbnail(address);
    }),
  ];
}

async function getNextCallreport(storeJob: Key, tell: Tell) {
  tell(format(texts().SyncEngine_DownloadAssignmentWithDetails, escapeMarkup(storeJob)));
  const report = new CallReportModel({ StoreJobNo: Number(storeJob) });
  const failure = { objectName: 'Call Report', whatHappened: 'An error occurred while fetching Call Reports.' };
  const fetchAndKeep = async () => recordStore.put('CallReport', (await report.fetchOffline()) as object, storeJob);
  await orEnd(fetchAndKeep(), failure);
  return stepsBelow(report, tell);
}

/** Takes everything that offline work needs onto the device, whose stores are empty; rejects as its steps do. */
export async function goOffline(tell: Tell, run: RunQueue) {
  tell(texts().SyncEngine_IdentifyAssignmentsForDownload);
  const reports = new CallReportCollection([], { online: true });
  await orEnd(reports.fetchOffline(), {
    objectName: 'Call Reports',
    whatHappened: 'An error occurred while fetching Callreports Offline.',
  });
  const getNextDoclist = createDocumentSteps(tell);
  const fetchList: Step[] = [];
  /** What a step finds to be needed comes after everything else. */
  const extend = (step: () => Promise<Step[]>) => async () => fetchList.push(...(await step()));
  for (const { id } of reports.models) {
    fetchList.push(
      extend(() => getNextCallreport(id as Key, tell)),
      extend(() => getNextDoclist(id as Key)),
    );
  }
  await fetchStatusReasons();
  await run(fetchList);
  await getOfflineSelectData(reports, tell);
}
