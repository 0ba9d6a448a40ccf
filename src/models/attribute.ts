import { path } from '../lib/address';
import { connection } from '../lib/connection';
import { DataRecord } from '../lib/record';
import { RecordList } from '../lib/record-list';
import type { Key } from '../lib/record-store';
import type { SaveReply } from './save-reply';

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
  /** The user has accepted the warnings about the value. */
  IgnoreWarnings: boolean;
}

/** A value that the firm attaches to a job, an employee, a store job or an assignment. */
export class AttributeModel extends DataRecord<Attribute> {
  protected override get path() {
    return path`${this.get('Entity').toLowerCase()}attribute/`;
  }

  /** Stores the edited value; a blank one is deleted. */
  async update(): Promise<SaveReply> {
    if (this.get('ValueString')?.trim()) {
      const reply = (await this.save()) as SaveReply & Pick<Attribute, 'PK'>;
      if (reply.PK) this.set('PK', reply.PK, { received: true });
      return reply;
    }
    if (!(Number(this.get('PK')) > 0)) return { ValidationMessages: [] };
    const query = this.get('IgnoreWarnings') ? { IgnoreWarnings: true } : undefined;
    const reply = ((await connection.request('DELETE', this.url(), undefined, query)) ?? {}) as SaveReply;
    const isDeleted = reply.SaveSucceeded ?? !reply.ValidationMessages?.length;
    if (isDeleted) this.set('PK', `-${this.cid.slice(1)}`); // a key that no other value has, and that counts as not stored
    return reply;
  }
}

/** Values of any entity: their keys are unique only within one. */
export class AttributeCollection extends RecordList<AttributeModel> {
  static override readonly record = AttributeModel;

  protected override memberKey({ Entity, PK }: Partial<Attribute>) {
    return PK == null ? undefined : `${Entity}${PK}`;
  }
}
