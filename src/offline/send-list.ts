import { getAssemblyItemSkuTypeGroupKey } from '../models/assembly-item';
import type { CallReportCollection, CallReportModel } from '../models/callreport';
import type { CardTransactionModel } from '../models/card-transactions';
import type { EvidenceCollection, EvidenceModel } from '../models/evidence';
import type { SignatureCollection, StoreManagerSignature } from '../models/signature';
import type { SurveyModel } from '../models/survey';
import { LocalizedStrings } from '../nls/localized-strings';
import { format } from '../services/format';
import { PunchPoll } from './punch-poll';
import type { Step, Tell } from './switch-step';
import { putNextEvidence } from './upload-evidence';
import {
  deleteNextReceiptPhoto,
  putNextKeyRecPOPhoto,
  putNextPhoto,
  putNextReceiptPhoto,
  putNextSerialPhoto,
} from './upload-photos';
import { putNextPunch } from './upload-punch';
import { callReportUpload, putNextAnswers, putNextAssemblyItems } from './upload-records';
import { putNextSignature } from './upload-signature';

/** What the device holds of an offline period. */
export interface OfflineWork {
  localCRs: CallReportCollection;
  localSigs: SignatureCollection;
  evidence: EvidenceCollection;
  failedEvidencePhotoUploads: EvidenceModel[];
}

function surveyPhotos(report: CallReportModel): Step[] {
  const tasks = report.get('IncrementalCallReportSurveysToSave')?.models ?? [];
  const surveys: { survey: SurveyModel; assignment?: number }[] = [
    { survey: report.get('Survey') },
    ...tasks.map(task => ({
      survey: task as object as SurveyModel,
      assignment: task.get('PrimaryStoreJobAssignmentNo'),
    })),
  ];
  return surveys.flatMap(({ survey, assignment }) => {
    const pending = survey?.get('QandA')?.models.filter(question => question.get('PhotoUploadPending') === true) ?? [];
    return pending.map(question => () => putNextPhoto({ report, survey, question, assignment }));
  });
}

function serialPhotos(report: CallReportModel): Step[] {
  const details = (report.get('AssemblyItems')?.models ?? []).flatMap(item =>
    (item.get('AssemblyItemDetails') ?? []).map((detail, index) => ({ detail, snindex: index + 1 })),
  );
  return details
    .filter(({ detail }) => detail.PhotoFilePath)
    .map(
      ({ detail, snindex }) =>
        () =>
          putNextSerialPhoto(report, detail, snindex),
    );
}

/** The first item of a group speaks for all of it. */
function keyRecPhotos(report: CallReportModel): Step[] {
  const items = report.get('AssemblyItems')?.models ?? [];
  const firstOfGroups = new Map(items.toReversed().map(item => [getAssemblyItemSkuTypeGroupKey(item), item]));
  return items
    .filter(item => firstOfGroups.get(getAssemblyItemSkuTypeGroupKey(item)) === item && item.get('KeyRecPhotoFilePath'))
    .map(item => () => putNextKeyRecPOPhoto(report, item));
}

const receiptsOf = (report: CallReportModel) =>
  (report.get('Assignments')?.models ?? []).flatMap(assignment => assignment.get('CardTransactions')?.models ?? []);

function isDeleted(receipt: CardTransactionModel) {
  const original = receipt.get('OriginalReceiptPhotoNo') ?? 0;
  return !receipt.get('ReceiptPhotoFilePath') && original > 0 && original !== receipt.get('ReceiptPhotoNo');
}

const photosOf = (report: CallReportModel): Step[] => [
  ...surveyPhotos(report),
  ...serialPhotos(report),
  ...keyRecPhotos(report),
  ...receiptsOf(report)
    .filter(receipt => receipt.get('ReceiptPhotoFilePath'))
    .map(receipt => () => putNextReceiptPhoto(report, receipt)),
];

const deletionsOf = (report: CallReportModel): Step[] =>
  receiptsOf(report)
    .filter(isDeleted)
    .map(receipt => () => deleteNextReceiptPhoto(report, receipt));

/** Everything that waits, in the order in which the web service needs it: records name the photos sent before them. */
export function listUploads(work: OfflineWork, tell: Tell): Step[] {
  const { localCRs, localSigs, evidence } = work;
  const reports = localCRs.models;
  const marked = (mark: 'AssemblyItemsIsDirty' | 'SavingAnswers' | 'IsDirty') =>
    reports.filter(report => report.get(mark) === true);
  const signatures = (type: StoreManagerSignature['Type']): Step[] =>
    localSigs.models
      .filter(signature => signature.get('Type') === type && signature.isWaiting())
      .map(signature => () => putNextSignature(localCRs, signature));
  const withStatus = (step: Step) => {
    const item = () => {
      const text = LocalizedStrings.MobileClient_Views.SyncEngine_UploadingCallReportsProgress;
      tell(format(text, queue.indexOf(item), queue.length));
      return step();
    };
    return item;
  };
  const queue: Step[] = [
    ...reports.flatMap(deletionsOf),
    ...reports.flatMap(photosOf),
    ...marked('AssemblyItemsIsDirty').map(report => withStatus(() => putNextAssemblyItems(report))),
    ...signatures('Assembly'),
    ...marked('SavingAnswers').map(report => () => putNextAnswers(report)),
    ...PunchPoll.own().map(punch => () => putNextPunch(localCRs, punch)),
    ...marked('IsDirty').map(report => withStatus(callReportUpload(report))),
    ...signatures('Survey'),
    ...evidence.models.map(each => () => putNextEvidence(work, each)),
  ];
  return queue;
}
