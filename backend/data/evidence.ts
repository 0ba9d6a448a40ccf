import type { LocalTime } from '../local-time.ts';
import { addPdf } from './files.ts';
import { visits } from './visits.ts';
import { table, type World } from './world.ts';

/** A proof of work: a photo, a stamped form, or the page that the store manager signed. */
export interface Evidence {
  EvidencePK: number;
  StoreJobNo: number;
  StoreJobAssignmentNo: number;
  PageNumber: number;
  FileName: string;
  ContentType: string;
  EvidenceStatus: string | null;
  EnteredBy: string | null;
  StoreSigned: boolean;
  StoreStamped: boolean;
  Locked: boolean;
  HasSignature: boolean;
  DateSigned: LocalTime | null;
  DateEntered: LocalTime | null;
  fileNo: number;
}

export const evidence = table<Evidence>(
  'Evidence',
  proof => proof.EvidencePK,
  world =>
    [...visits(world).values()]
      .filter(visit => visit.signed)
      .flatMap(visit =>
        visit.assignments.map(assignment => ({
          ...signedPage(world, visit.StoreJobNo, assignment.PK, assignment.EndTime, 'the store manager'),
          Locked: assignment.Locked,
        })),
      ),
);

export function signedPage(world: World, StoreJobNo: number, assignmentNo: number, time: LocalTime, by: string) {
  const file = addPdf(world, `Signature-${assignmentNo}.pdf`, 'Confirmation of work', [
    `Visit ${StoreJobNo}, assignment ${assignmentNo}`,
    `Signed by ${by}`,
  ]);
  const proof: Evidence = {
    EvidencePK: world.newKey(),
    StoreJobNo,
    StoreJobAssignmentNo: assignmentNo,
    PageNumber: 1,
    FileName: file.name,
    ContentType: file.type,
    EvidenceStatus: 'Accepted',
    EnteredBy: by,
    StoreSigned: true,
    StoreStamped: false,
    Locked: false,
    HasSignature: true,
    DateSigned: time,
    DateEntered: time,
    fileNo: file.No,
  };
  return proof;
}

export const evidenceOf = (world: World, assignmentNo: number) =>
  evidence(world).where(proof => proof.StoreJobAssignmentNo === assignmentNo);
