import { path } from '../lib/address';
import { connection } from '../lib/connection';
import { DataRecord } from '../lib/record';
import { RecordList } from '../lib/record-list';
import type { Key } from '../lib/record-store';

export interface CallReportDocument {
  /** Call report and document, as in "12-7": each call report keeps its own copy. */
  _id: string;
  PK: number;
  Title: string;
  FileNameExt: string;
  /** A link; null for a file that the web service holds. */
  URL: string | null;
  IsJobInstructions: boolean;
  ContentType: string;
  /** The call report. */
  crid: Key;
  StoreJobNo: Key;
  /** The file lies on the device, at `URIPath`. */
  cached: boolean;
  URIPath: string;
}

/** A file or link that comes with a store job. */
export class DocumentModel extends DataRecord<CallReportDocument> {
  static override readonly key = '_id';
  static override readonly storeName = 'Document';

  /** Follows the working mode, also when that changes while the document is open. */
  protected override get storeInUse() {
    return connection.isOnline() ? this.collection?.store : DocumentModel.storeName;
  }
}

/** The documents of one call report; from the local store, those of all. */
export class DocumentCollection extends RecordList<DocumentModel, { crid: Key }> {
  static override readonly record = DocumentModel;
  static override readonly storeName = 'Document';

  get crid() {
    return this.options.crid;
  }

  /** Offline only on request, whatever the working mode. */
  protected override chooseStore(online?: boolean) {
    return online === false ? this.kind.storeName : undefined;
  }

  override url() {
    return connection.serviceRoot + path`callreports/${this.crid}/documents`;
  }
}
