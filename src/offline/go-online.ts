import { CallReportCollection, type CallReportModel } from '../models/callreport';
import { EvidenceCollection } from '../models/evidence';
import { SignatureCollection } from '../models/signature';
import { LocalizedStrings } from '../nls/localized-strings';
import { reportAppActionsFromLocalStorage } from '../services/app-action-log';
import { application } from '../services/application';
import { reportErrorsFromLocalStorage } from '../services/error-log';
import { clearOfflineData } from './clear-offline-data';
import { tellFailedPhotos } from './failed-photos';
import { write } from './findings';
import { isOwnWork, tellOthersWork } from './own-work';
import { PunchPoll } from './punch-poll';
import { listUploads, type OfflineWork } from './send-list';
import { orEnd, type RunQueue, type Tell } from './switch-step';
import { checkFailedEvidence } from './upload-evidence';

/** What failed is tried again, so only findings that need the user hold their call report back. */
async function forgetFailures(report: CallReportModel) {
  if (!report.hasFindings()) return;
  for (const each of report.get('Assignments')) each.dropFindings(({ IsTriedAgain }) => IsTriedAgain === true);
  await write(report);
}

async function readOfflineWork(): Promise<OfflineWork> {
  const localSigs = new SignatureCollection();
  await orEnd(localSigs.fetch(), {
    objectName: 'Signatures',
    whatHappened: 'An error occurred while fetching local Signatures Offline.',
  });
  const localCRs = new CallReportCollection([], { online: false });
  await orEnd(localCRs.fetch(), {
    objectName: 'Call Reports',
    whatHappened: 'An error occurred while fetching local Callreports Offline.',
  });
  for (const report of localCRs) await forgetFailures(report);
  const evidence = new EvidenceCollection([], { online: false });
  await orEnd(evidence.fetch(), {
    objectName: 'Evidence',
    whatHappened: 'An error occurred while fetching local Evidence Offline.',
  });
  return { localCRs, localSigs, evidence, failedEvidencePhotoUploads: [] };
}

async function upload(tell: Tell, run: RunQueue) {
  const work = await readOfflineWork();
  const queue = listUploads(work, tell);
  if (queue.length) tell(LocalizedStrings.MobileClient_Views.SyncEngine_UploadingCallReports);
  await run(queue);
  await checkFailedEvidence(work.localCRs, work.failedEvidencePhotoUploads);
  for (const report of work.localCRs) await tellFailedPhotos(report);
  return work.localCRs.models.every(report => !report.hasFindings());
}

/** Sends what was recorded offline; false when something is left that the user must resolve. */
export async function goOnline(tell: Tell, run: RunQueue): Promise<boolean> {
  if (!isOwnWork()) {
    await tellOthersWork();
    application.Authenticator.authenticate(); // nothing else in offline work leads to a login
    throw new Error('This device holds offline work of another user.');
  }
  reportErrorsFromLocalStorage();
  reportAppActionsFromLocalStorage();
  PunchPoll.stopPolling();
  try {
    const isComplete = await upload(tell, run);
    if (isComplete) await clearOfflineData(); // the next way offline may want the same files
    return isComplete;
  } finally {
    PunchPoll.startPolling();
  }
}
