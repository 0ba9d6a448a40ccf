import { DataRecord } from '../lib/record';
import { RecordList } from '../lib/record-list';
import type { Key } from '../lib/record-store';

export interface StoreManagerSignature {
  /** The first signed assignment once it is saved offline, 0 before. */
  firstPK: Key;
  AssignmentNos: Key[];
  FirstName: string | null;
  LastName: string | null;
  /** Data of an SVG path. */
  Signature: string | null;
  /** As typed by the signer. */
  Comments: string | null;
  /** Always empty; the web service expects it. */
  Comment: string;
  SendToEmailAddress: string | null;
  ManagerNotAvailable: boolean | null;
  StoreNo: Key;
  StoreJobNo: Key;
  Type: 'Survey' | 'Assembly';
  SubmitDateTimeLocal: string;
  SubmitDateTimeUTC: string;
  IgnoreWarnings: boolean;
  online: boolean;
}

/** A store manager's confirmation of one or more assignments. */
export class SignatureModel extends DataRecord<StoreManagerSignature> {
  static override readonly key = 'firstPK';
  static override readonly path = 'storemanagersignature/sja/';
  static override readonly storeName = 'Signature';
  changedAfterFetch = false;
}

/** All signatures that wait on the device. */
export class SignatureCollection extends RecordList<SignatureModel> {
  static override readonly record = SignatureModel;
  static override readonly storeName = 'Signature';
}
