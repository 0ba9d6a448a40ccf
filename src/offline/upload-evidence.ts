import { fileName, remove } from '../device/files';
import { path, sameKey } from '../lib/address';
import { connection } from '../lib/connection';
import { groupBy } from '../lib/group';
import type { FailedResponse } from '../lib/http';
import { escapeMarkup } from '../lib/markup';
import type { CallReportCollection } from '../models/callreport';
import type { Evidence, EvidenceModel } from '../models/evidence';
import { LocalizedStrings } from '../nls/localized-strings';
import { format } from '../services/format';
import { hideLoadingPrompt, showLoadingPrompt } from '../services/loading-prompt';
import { uploadPhoto } from '../services/photo-upload';
import { displayServerError, type ErrorResponse } from '../services/server-errors';
import { callService } from '../services/web-service';
import { addFindings, addValidationErrorOrWarningMsg, type UploadFailure, uploadWarning, write } from './findings';
import type { OfflineWork } from './send-list';

const CHECK_FAILED: UploadFailure = {
  objectName: 'Evidence',
  whatHappened:
    'An error occurred while fetching Evidence Collection for Evidence Photo Upload failed check from offline to online.',
  piece: 'evidence',
};

const nameOf = (evidence: EvidenceModel) => fileName(decodeURIComponent(evidence.get('FileName')));

async function fetchStored(evidence: EvidenceModel) {
  const { StoreJobNo, StoreJobAssignmentNo } = evidence.attributes;
  showLoadingPrompt();
  const address = path`callreports/${StoreJobNo}/${StoreJobAssignmentNo}/evidence`;
  const answer = await callService('GET', address).finally(hideLoadingPrompt);
  return (answer as { Collection: Evidence[] }).Collection;
}

const isAmong = (stored: Evidence[], evidence: EvidenceModel) =>
  stored.some(
    ({ FileName, PageNumber }) => FileName === nameOf(evidence) && sameKey(PageNumber, evidence.get('PageNumber')),
  );

/** The web service has it, and the call report on the device counts it. */
async function settle(localCRs: CallReportCollection, evidence: EvidenceModel) {
  const [report, assignment] = localCRs.fetchCallReportAndAssignment(evidence.get('StoreJobAssignmentNo')) ?? [];
  const EvidenceCount = (assignment?.get('EvidenceCount') ?? 0) + 1;
  assignment?.set({ EvidenceCount, HasEvidence: true }, { received: true });
  if (report) await write(report);
  await forget(evidence);
}

/** The record goes first: without its file it could never be sent again. */
async function forget(evidence: EvidenceModel) {
  try {
    await evidence.destroy();
    await remove(evidence.get('FileName'));
  } catch (error) {
    void displayServerError({ errorResponse: error as ErrorResponse, objectName: 'Evidence' });
  }
}

async function send(evidence: EvidenceModel) {
  const { StoreJobNo, StoreJobAssignmentNo, FileName } = evidence.attributes;
  await evidence.save({ IsBeingSent: true }).catch(() => undefined); // a full device stops no upload
  return uploadPhoto({
    photo: FileName as string,
    photoAnswerIdentifier: 0,
    isNumbered: false,
    postbackurl: `${connection.serviceRoot}evidence/${StoreJobNo}/${StoreJobAssignmentNo}`,
  });
}

/** Each upload makes a new piece of evidence, so one whose answer was lost is looked for first. */
async function hasArrived(evidence: EvidenceModel) {
  if (!evidence.get('IsBeingSent')) return false;
  try {
    return isAmong(await fetchStored(evidence), evidence);
  } catch (error) {
    const response = error as FailedResponse;
    if (![403, 404, 500].includes(response.status)) throw error;
    response.forbiddenResponseHandled = true;
    return false; // a list that is refused holds no work back
  }
}

export async function putNextEvidence({ localCRs, failedEvidencePhotoUploads }: OfflineWork, evidence: EvidenceModel) {
  const file = evidence.get('FileName');
  if (!file) return;
  try {
    if ((await hasArrived(evidence)) || (await send(evidence))) return await settle(localCRs, evidence);
  } catch (error) {
    const response = error as FailedResponse;
    if (response.status === 401) throw error;
    response.forbiddenResponseHandled = true; // told with the rest
  }
  const [report] = localCRs.fetchCallReportAndAssignment(evidence.get('StoreJobAssignmentNo')) ?? [];
  if (!report?.isLossAccepted(file)) failedEvidencePhotoUploads.push(evidence);
}

async function checkAssignment(localCRs: CallReportCollection, failed: EvidenceModel[]) {
  const holder = localCRs.fetchCallReportAndAssignment(failed[0].get('StoreJobAssignmentNo'));
  try {
    const stored = await fetchStored(failed[0]);
    for (const evidence of failed.filter(each => isAmong(stored, each))) await settle(localCRs, evidence);
    const text = LocalizedStrings.MobileClient_Views.SyncEngine_Evidence_FailedUpload_Message;
    const missing = failed.filter(each => !isAmong(stored, each));
    const warnings = missing.map(each =>
      uploadWarning(format(text, escapeMarkup(nameOf(each))), [each.get('FileName')]),
    );
    if (warnings.length) await addFindings(holder, warnings, CHECK_FAILED.piece);
  } catch (error) {
    const response = error as FailedResponse;
    if (response.status === 401) throw error;
    await addValidationErrorOrWarningMsg(
      holder,
      { ...CHECK_FAILED, items: failed.map(each => each.get('FileName')) },
      response,
    );
  }
}

/** An upload may have arrived although it failed here; what did not is told on its assignment. */
export async function checkFailedEvidence(localCRs: CallReportCollection, failed: EvidenceModel[]) {
  const assignments = [...groupBy(failed, evidence => evidence.get('StoreJobAssignmentNo')).values()];
  for (const evidence of assignments.reverse()) await checkAssignment(localCRs, evidence);
}
