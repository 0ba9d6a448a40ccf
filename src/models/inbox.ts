import { DataRecord } from '../lib/record';
import { RecordList } from '../lib/record-list';

export interface InboxItem {
  /** The message has the same key. */
  PK: number;
  Subject: string;
  From: string;
  SentDate: string;
  /** "" or null while the message is unread. */
  ReadDate: string | null;
  /** Sent with high importance. */
  Urgent: boolean;
  HasAttachments: boolean;
}

/** One row of the inbox. */
export class InboxItemModel extends DataRecord<InboxItem> {
  static override readonly path = 'inboxitem/';
}

/** The inbox, in the order of the web service. */
export class InboxItemCollection extends RecordList<InboxItemModel> {
  static override readonly record = InboxItemModel;
  static override readonly path = 'inbox/';
}

export interface Attachment {
  /** Key of the stored file. */
  PK: number;
  Title: string;
  FileSize: string;
  /** File name with its extension; "" for a link. */
  FileNameExt: string;
  /** A link; null for a file that the web service holds. */
  URL: string | null;
  ContentType: string;
  /** A copy lies on the device. */
  cached: boolean;
}

export class AttachmentModel extends DataRecord<Attachment> {}

class AttachmentCollection extends RecordList<AttachmentModel> {
  static override readonly record = AttachmentModel;
}

export interface Message {
  PK: number;
  Subject: string;
  From: string;
  Urgent: boolean;
  /** The text, as markup. */
  BodyRtf: string;
  /** The message's row as it was when the message was fetched. */
  InboxItem: InboxItem;
  MessageAttachments: AttachmentCollection;
}

export class MessageModel extends DataRecord<Message> {
  static override readonly path = 'message/';
  static override readonly children = { MessageAttachments: AttachmentCollection };
}
