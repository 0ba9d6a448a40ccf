import { type Key, recordStore } from '../lib/record-store';
import type { SJAModel } from '../models/assignment';
import { CallReportCollection, CallReportModel } from '../models/callreport';
import { EvidenceCollection } from '../models/evidence';
import { SignatureCollection } from '../models/signature';
import type { SurveyModel } from '../models/survey';
import { load } from '../services/load';

interface StoredList {
  fetch(): Promise<unknown>;
}

const read = (list: StoredList, name: string, records: string) =>
  load(() => list.fetch(), {
    objectName: `${name} (discardChanges - Offline)`,
    whatHappened: `An error occurred while fetching ${records}.`,
    stays: true,
  });

function forgetPhotos(survey: SurveyModel | undefined) {
  for (const entry of survey?.get('QandA')?.models ?? []) entry.set('PhotoUploadPending', false, { silent: true });
}

/** Takes back what asks for an upload; the work itself stays as it was entered. */
function unmark(report: CallReportModel, key: Key) {
  const assignment = report.getSJAByID(key);
  assignment?.unset('ValidationMessages');
  assignment?.set({
    IsBeingSaved: false,
    SurveyIsBeingSaved: false,
    SignatureIsBeingSaved: false,
    EvidenceIsBeingSaved: false,
  });
  report.set('SavingAnswers', false);
  report.unset('AssemblyItemsIsDirty');
  report.unset('AssemblyItemsOriginalSJA');
  forgetPhotos(report.get('Survey'));
  for (const task of report.get('IncrementalCallReportSurveysToSave')?.models ?? []) forgetPhotos(task);
  for (const item of report.get('AssemblyItems')?.models ?? []) {
    item.set('KeyRecPhotoFilePath', null);
    for (const detail of item.get('AssemblyItemDetails') ?? []) detail.PhotoFilePath = null;
  }
  report.refreshResolutionRequired();
}

/** Takes back the uploads of these assignments, which the device may no longer hold; false when it cannot be read. */
export async function discardUpdates(listed: readonly SJAModel[]) {
  const reports = new CallReportCollection([], { online: false });
  const evidence = new EvidenceCollection([], { online: false });
  const signatures = new SignatureCollection();
  const isRead =
    (await read(reports, 'CallReports', 'CallReports')) &&
    (await read(evidence, 'Evidence', 'Evidence')) &&
    (await read(signatures, 'Signature', 'Signature'));
  if (!isRead) return false;

  for (const { id } of listed) {
    const [report, assignment] = reports.fetchCallReportAndAssignment(id as Key) ?? [];
    if (!report || !assignment) continue;
    const isAssembly = assignment.get('JobInfo')?.get('SystemActivityID') === 'Assembly';
    if (isAssembly || assignment.get('SignatureIsBeingSaved')) {
      const others = await signatures.removeSignatureByAssignmentPK(assignment.id as Key);
      await others?.save();
    }
    if (assignment.get('EvidenceIsBeingSaved')) await evidence.removeEvidenceByAssignmentPK(assignment.id as Key);
    await recordStore.update('CallReport', report.id as Key, stored => {
      const current = new CallReportModel(stored); // a queued punch may have been noted on it meanwhile
      unmark(current, assignment.id as Key);
      return current.toJSON();
    });
  }
  return true;
}
