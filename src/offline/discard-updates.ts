import { sameKey } from '../lib/address';
import { type Key, recordStore } from '../lib/record-store';
import type { SJAModel } from '../models/assignment';
import { CallReportCollection, CallReportModel } from '../models/callreport';
import { EvidenceCollection } from '../models/evidence';
import { SignatureCollection } from '../models/signature';
import type { Piece } from '../models/validation-message';
import { load } from '../services/load';
import { type DevicePhoto, devicePhotos } from './device-photos';
import { identityOf, PunchPoll } from './punch-poll';
import { joinStoredCallReport } from './stored-punches';
import { areAnswersWaiting } from './waiting';

interface StoredList {
  fetch(): Promise<unknown>;
}

const read = (list: StoredList, name: string, records: string) =>
  load(() => list.fetch(), {
    objectName: `${name} (discardChanges - Offline)`,
    whatHappened: `An error occurred while fetching ${records}.`,
    stays: true,
  });

/** What the findings of an assignment are about. */
function refusedOf(assignment: SJAModel) {
  const findings = assignment.get('ValidationMessages') ?? [];
  const items = new Set(findings.flatMap(({ Items = [] }) => Items));
  return {
    has: (...pieces: Piece[]) => findings.some(({ Piece }) => pieces.includes(Piece as Piece)),
    hasItem: (item: string | null | undefined) => items.has(item as string),
  };
}
type Refused = ReturnType<typeof refusedOf>;

/** Photos of the whole call report, and of this assignment. */
function forgetPhotos(report: CallReportModel, assignment: SJAModel, isMeant: (photo: DevicePhoto) => boolean) {
  const own = devicePhotos(report).filter(photo => !photo.assignment || photo.assignment === assignment);
  for (const photo of own.filter(isMeant)) photo.end();
}

/** The extra tasks of a visit wait with it, and so do the retailer's numbers. */
function forgetVisit(report: CallReportModel, assignment: SJAModel) {
  assignment.set({ IsBeingSaved: false }); // its admin times stay marked for the next save
  if (report.get('AssemblyItems')?.length) report.set('AreNumbersGivenUp', true);
  for (const task of report.tasksOf(assignment.id as Key)) task.set('Status', null);
  forgetPhotos(report, assignment, photo => photo.kind === 'Survey' && Boolean(photo.assignment));
}

/** Answers belong to the whole call report: they wait for as long as one save that carries them does. */
function forgetVisitAndAnswers(report: CallReportModel, assignment: SJAModel, refused: Refused) {
  const wereAnswersWaiting = areAnswersWaiting(report);
  if (refused.has('visit')) forgetVisit(report, assignment);
  if (refused.has('answers')) report.set('SavingAnswers', false);
  if (!wereAnswersWaiting || areAnswersWaiting(report)) return;
  forgetPhotos(report, assignment, ({ kind }) => kind === 'Survey');
  report.get('Survey')?.set('IsQandADirty', false);
  if (!report.get('SaveAnswersSourceSJAid')) report.set('SaveAnswersSourceSJAid', assignment.id as Key); // for the next save
}

function forgetOrder(report: CallReportModel, assignment: SJAModel) {
  if (report.get('AssemblyItemsIsDirty')) report.set('IsOrderGivenUp', true); // the visit goes without it
  report.unset('AssemblyItemsIsDirty');
  report.unset('AssemblyItemsOriginalSJA');
  forgetPhotos(report, assignment, ({ kind }) => kind === 'SN' || kind === 'KeyRecPO');
}

/** Takes back what was refused, and nothing else; the work itself stays as it was entered. */
function unmark(report: CallReportModel, assignment: SJAModel, refused: Refused) {
  forgetPhotos(report, assignment, ({ file }) => refused.hasItem(file));
  forgetVisitAndAnswers(report, assignment, refused);
  if (refused.has('order')) forgetOrder(report, assignment);
  assignment.dropFindings();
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
    const refused = refusedOf(assignment);
    const isAssembly = assignment.get('JobInfo')?.get('SystemActivityID') === 'Assembly';
    const isUnsigned = refused.has('signature') || (isAssembly && refused.has('visit', 'order'));
    const wasSigned = isUnsigned && (await signatures.release([assignment.id as Key]));
    const wasProven = refused.has('evidence');
    if (wasProven) {
      const own = evidence.models.filter(each => sameKey(each.get('StoreJobAssignmentNo'), assignment.id));
      for (const each of own.filter(other => refused.hasItem(other.get('FileName')))) await each.destroy();
    }
    const punches = PunchPoll.PunchPolls.filter(punch => sameKey(punch.get('TimeNo'), assignment.id));
    for (const punch of punches.filter(each => refused.hasItem(identityOf(each)))) {
      await joinStoredCallReport(punch); // its time is part of the work
      PunchPoll.pop(punch);
    }
    await recordStore.update('CallReport', report.id as Key, stored => {
      const current = new CallReportModel(stored); // a queued punch may have been noted on it meanwhile
      const own = current.getSJAByID(assignment.id as Key) as SJAModel;
      unmark(current, own, refused);
      if (wasSigned) own.markSigned(false);
      if (wasProven) evidence.noteOn(own);
      if (wasSigned && isAssembly) current.set('HasManagerSignature', false);
      return current.toJSON();
    });
  }
  return true;
}
