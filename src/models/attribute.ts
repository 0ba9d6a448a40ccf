import { DataRecord } from '../lib/record';
import { RecordList } from '../lib/record-list';
import type { Key } from '../lib/record-store';

export interface Attribute {
  /** Not above 0 while the value is not stored. */
  PK: Key;
  /** What the value belongs to, as the web service names it. */
  Entity: string;
  DataAttributeNo: number;
  Attribute: string;
  AttributeDescription: string;
  ValueString: string;
  SequenceNo: number;
  MaxValueOrLen: number;
  AllowView: boolean;
  AllowEdit: boolean;
  /** Shown on the summary card of the assignment. */
  DisplayOnTCC: boolean;
  /** Told when the work is opened for the first time. */
  DisplayAtWorkStart: boolean;
}

/** A value that the firm attaches to a job, an employee, a store job or an assignment. */
export class AttributeModel extends DataRecord<Attribute> {
  protected override get path() {
    return `${this.get('Entity').toLowerCase()}attribute/`;
  }
}

export class AttributeCollection extends RecordList<AttributeModel> {
  static override readonly record = AttributeModel;
}
