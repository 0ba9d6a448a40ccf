import { DataRecord } from '../lib/record';
import { RecordList } from '../lib/record-list';

interface JustificationEvidence {
  PK: number;
  /** Local time with its offset. */
  DateEntered: string;
  EnteredBy: string;
  FileName: string;
  /** The file's bytes in Base64. */
  Blob: string;
  IsDirty: boolean;
}

/** A file that backs a justification; it is sent within the record whose save asked for one. */
export class JustificationEvidenceModel extends DataRecord<JustificationEvidence> {
  static override readonly path = 'justificationevidence/';
}

export class JustificationEvidenceCollection extends RecordList<JustificationEvidenceModel> {
  static override readonly record = JustificationEvidenceModel;
}
