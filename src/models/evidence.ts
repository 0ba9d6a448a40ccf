import { sameKey } from '../lib/address';
import { DataRecord } from '../lib/record';
import { RecordList } from '../lib/record-list';
import type { Key } from '../lib/record-store';
import type { SJAModel } from './assignment';

export interface Evidence {
  /** Made by the local store for evidence taken offline. */
  EvidencePK: number;
  StoreJobNo: Key;
  StoreJobAssignmentNo: Key;
  PageNumber: number;
  EvidenceStatus: string | null;
  StoreSigned: boolean | null;
  StoreStamped: boolean | null;
  /** The page that the store manager has signed. */
  HasSignature: boolean;
  DateSigned: string | null;
  DateEntered: string | null;
  EnteredBy: string | null;
  /** The user can no longer delete it. */
  Locked: boolean;
  /** Taken offline: the full path on the device. */
  FileName: string;
  URL: string;
  ContentType: string;
  /** Taken offline: the full address of its upload. */
  postbackurl: string;
  /** Waits for its upload. */
  IsDirty: boolean;
  /** An upload was begun, whose answer may have been lost with the application. */
  IsBeingSent: boolean;
}

/** A photo or document that proves the work of one assignment. */
export class EvidenceModel extends DataRecord<Evidence> {
  static override readonly key = 'EvidencePK';
  static override readonly storeName = 'Evidence';
}

/** The evidence of one assignment; from the local store, that of all. Who reads it online names the address. */
export class EvidenceCollection extends RecordList<EvidenceModel> {
  static override readonly record = EvidenceModel;
  static override readonly storeName = 'Evidence';

  /** What waits here counts as given, or the summary of the work would ask for it again. */
  noteOn(assignment: SJAModel) {
    const isWaiting = this.models.some(each => sameKey(each.get('StoreJobAssignmentNo'), assignment.id));
    const HasEvidence = isWaiting || assignment.get('HasSignature') === true || assignment.get('EvidenceCount') > 0;
    assignment.set({ HasEvidence }, { received: true });
  }
}
