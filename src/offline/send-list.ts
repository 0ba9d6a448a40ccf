import { groupBy } from '../lib/group';
import type { CallReportCollection, CallReportModel } from '../models/callreport';
import type { CardTransactionModel } from '../models/card-transactions';
import type { EvidenceCollection, EvidenceModel } from '../models/evidence';
import type { SignatureCollection, StoreManagerSignature } from '../models/signature';
import { LocalizedStrings } from '../nls/localized-strings';
import { format } from '../services/format';
import { devicePhotos } from './device-photos';
import { PunchPoll } from './punch-poll';
import { runThrough, type Step, type Tell } from './switch-step';
import { putNextEvidence } from './upload-evidence';
import { deleteNextReceiptPhoto, putNextPhoto } from './upload-photos';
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

const receiptsOf = (report: CallReportModel) =>
  (report.get('Assignments')?.models ?? []).flatMap(assignment => assignment.get('CardTransactions')?.models ?? []);

function isDeleted(receipt: CardTransactionModel) {
  const original = receipt.get('OriginalReceiptPhotoNo') ?? 0;
  return !receipt.get('ReceiptPhotoFilePath') && original > 0 && original !== receipt.get('ReceiptPhotoNo');
}

/** A grid is one item, whose photos go out one after the other. */
const photosOf = (report: CallReportModel): Step[] =>
  [...groupBy(devicePhotos(report), photo => photo.question ?? photo).values()].map(photos => async () => {
    for (const photo of photos) await runThrough(() => putNextPhoto(report, photo));
  });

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
