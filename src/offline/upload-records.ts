import type { FailedResponse } from '../lib/http';
import type { Json } from '../lib/plain';
import type { Key } from '../lib/record-store';
import { getAssemblyItemSkuTypeGroupKey } from '../models/assembly-item';
import type { SJAModel } from '../models/assignment';
import type { CallReportModel } from '../models/callreport';
import type { SaveReply } from '../models/save-reply';
import { withoutAnswers } from '../models/survey';
import { isUnanswered } from './attempts';
import { tellFailedPhotos } from './failed-photos';
import { addFindings, type Holder, type UploadFailure, write } from './findings';
import { put, retryOrTell } from './send-record';
import { hasOwnAnswers, isWaiting, savedAssignment } from './waiting';

const ITEMS_FAILED: UploadFailure = {
  objectName: 'AssemblyItems',
  whatHappened: 'An error occurred while uploading Assembly Items from Offline.',
  piece: 'order',
};
const ANSWERS_FAILED: UploadFailure = {
  objectName: 'Survey Answers',
  whatHappened: 'An error occurred while uploading Surveys from Offline.',
  piece: 'answers',
};
const REPORT_FAILED: UploadFailure = {
  objectName: 'CallReport',
  whatHappened: 'An error occurred while uploading a Call Report from Offline.',
  piece: 'visit',
};

/** The assignment on whose page the items were saved. */
function orderHolder(report: CallReportModel) {
  const { PK } = (report.get('AssemblyItemsOriginalSJA') ?? {}) as { PK?: number };
  return report.getSJAByID(PK ?? '') ?? report.get('Assignments').models[0];
}

/** The items stand for the assignment as it was when they were edited; visits and answers go out on their own. */
function withItemsOnly(report: CallReportModel) {
  const items = report.get('AssemblyItems').startedOnly();
  const total = items.sumSubTotal();
  const data = report.toJSON();
  const assignment = data.AssemblyItemsOriginalSJA as Json;
  const Justifications = orderHolder(report).get('Justifications') ?? assignment.Justifications;
  return {
    ...data,
    ...(data.Survey ? { Survey: withoutAnswers(data.Survey as Json) } : {}),
    IncrementalCallReportSurveysToSave: [],
    Assignments: [{ ...assignment, Justifications, Assy_Amount: total, IsBeingSaved: true, IsDirty: true }],
    AssemblyItems: items.toJSON(),
    InvoiceDate: assignment.OriginalBeginDate,
    Assy_Total: total,
    IgnoreWarnings: true,
    IsSavingAssemblyItemsFromOffline: true,
  };
}

/** The items come back with the web service's keys; label photos that still wait are known to the device alone. */
function takeItems(report: CallReportModel, items: Json[]) {
  const waiting = report.get('AssemblyItems').models.filter(item => item.get('KeyRecPhotoFilePath'));
  const photos = new Map(waiting.map(item => [getAssemblyItemSkuTypeGroupKey(item), item.get('KeyRecPhotoFilePath')]));
  report.merge({ AssemblyItems: items });
  for (const item of report.get('AssemblyItems')) {
    const photo = photos.get(getAssemblyItemSkuTypeGroupKey(item));
    if (photo) item.set('KeyRecPhotoFilePath', photo);
  }
}

export async function putNextAssemblyItems(report: CallReportModel) {
  const assignment = orderHolder(report);
  const holder: Holder = [report, assignment];
  assignment.dropFindings(({ Piece }) => Piece === 'order');
  await tellFailedPhotos(report, ['SN']);
  if (report.hasFindings()) return write(report);
  try {
    const { findings, ResultingAssemblyItems } = await put(report.url(), withItemsOnly(report));
    if (findings.length) return addFindings(holder, findings, 'order');
    report.unset('AssemblyItemsIsDirty');
    report.unset('AssemblyItemsOriginalSJA');
    if (ResultingAssemblyItems) takeItems(report, ResultingAssemblyItems);
    return write(report);
  } catch (error) {
    return retryOrTell(error, ITEMS_FAILED, { item: report.get('AssemblyItems'), holder, retriesAlways: true });
  }
}

function takeQuestions(report: CallReportModel, asked: SaveReply['ResultingSurvey']) {
  report.get('Survey')?.takeQuestions(asked, hasOwnAnswers(report));
}

export async function putNextAnswers(report: CallReportModel) {
  const source = savedAssignment(report);
  await tellFailedPhotos(report, ['Survey']);
  if (report.hasFindings()) return undefined;
  const survey = report.get('Survey');
  try {
    const IgnoreWarnings = source.get('IgnoreWarnings') === true || undefined;
    const { findings, ResultingSurvey } = await put(survey.url(), { ...survey.toJSON(), IgnoreWarnings });
    if (findings.length) {
      takeQuestions(report, ResultingSurvey);
      return addFindings([report, source], findings, 'answers');
    }
    report.unset('SaveAnswersSourceSJAid');
    report.set({ SavingAnswers: false });
    return write(report);
  } catch (error) {
    return retryOrTell(error, ANSWERS_FAILED, { item: survey, holder: [report, source] });
  }
}

/** Noted at once: a switch that breaks off sends only the rest when it is made again. */
function settle(report: CallReportModel, assignment: SJAModel) {
  if (!assignment.IsOnlyAdminTimesDirty()) assignment.set('SentWork', []);
  const SavedWork = assignment.work();
  assignment.set({ IsVisitSettled: true, IsAdminTimesDirty: false, IsBreakTimesDirty: false, SavedWork });
  if (!report.get('Assignments').models.some(isWaiting)) {
    report.set('IsDirty', false);
    report.get('Survey')?.set('IsQandADirty', false);
  }
  return write(report);
}

/** One assignment with what belongs to it alone; answers, tasks and a work order that were given up stay here. */
function withOne(report: CallReportModel, assignment: SJAModel) {
  const isOrdered = !report.get('IsOrderGivenUp') && !report.get('AreNumbersGivenUp');
  const { AssemblyItems, Assy_Total, ...data } = report.toJSON();
  const { Assy_Amount, ...own } = assignment.toJSON();
  return {
    ...data,
    ...(AssemblyItems && isOrdered
      ? { AssemblyItems: report.get('AssemblyItems').startedOnly().toJSON(), Assy_Total }
      : {}),
    Survey: report.get('Survey')?.toSend(),
    Assignments: [{ ...own, ...(isOrdered && { Assy_Amount }) }],
    IncrementalCallReportSurveysToSave: report
      .tasksOf(assignment.id as Key)
      .filter(task => task.get('Status') !== null)
      .map(task => task.toJSON()),
    IgnoreWarnings: assignment.get('IgnoreWarnings') === true,
  };
}

/** Sends the submitted assignments one by one, the last one first; another attempt goes on where this one has ended. */
export function callReportUpload(report: CallReportModel) {
  let waiting: SJAModel[] | undefined;
  return async function putNextCallReport() {
    if (!waiting) {
      await tellFailedPhotos(report);
      if (report.hasFindings()) return undefined;
      waiting = report.get('Assignments').models.filter(isWaiting);
      if (!waiting.length) return undefined;
    }
    for (let assignment = waiting.at(-1); assignment; assignment = waiting.at(-1)) {
      try {
        const { findings, ResultingSurvey } = await put(report.url(), withOne(report, assignment));
        takeQuestions(report, ResultingSurvey);
        if (findings.length) {
          const isError = findings.some(({ IsError }) => IsError);
          assignment.noteRefusedWork(assignment.work(), isError);
          await addFindings([report, assignment], findings, 'visit');
        } else await settle(report, assignment);
      } catch (error) {
        const isWorkSent = !assignment.IsOnlyAdminTimesDirty();
        if (isWorkSent && isUnanswered(error as FailedResponse))
          assignment.noteSentWork(assignment.work(), assignment.get('IgnoreWarnings') === true);
        return retryOrTell(error, REPORT_FAILED, { item: report, holder: [report, assignment] });
      }
      waiting.pop();
    }
  };
}
