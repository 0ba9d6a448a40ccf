import { DataRecord } from '../lib/record';
import type { Key } from '../lib/record-store';
import { JustificationEvidenceCollection } from './justification-evidence';

export interface Justification {
  JustificationType: string;
  TeamNo: Key;
  ParentTimeNo: Key;
  /** Not above 0 until a reason is chosen. */
  JustificationReasonNo: number;
  Explanation: string;
  JustificationEvidences: JustificationEvidenceCollection;
}

/** Why a save that breaks a rule is right all the same; it is sent within the record saved. */
export class JustificationModel extends DataRecord<Justification> {
  static override readonly children = { JustificationEvidences: JustificationEvidenceCollection };
}
