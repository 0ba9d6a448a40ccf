import { openExternal } from '../../device/opening';
import { IsAndroid, isApp } from '../../device/platform';
import { path } from '../../lib/address';
import { connection } from '../../lib/connection';
import type { Popup } from '../../lib/popups';
import type { DocumentModel } from '../../models/document';
import type { AttachmentModel } from '../../models/inbox';
import { LocalizedStrings } from '../../nls/localized-strings';
import { MessageBox } from '../../services/message-box';
import { deviceOpenFile, openInBrowser } from '../../services/open-file';

async function tellNotDownloaded(parentPopup?: Popup) {
  const texts = LocalizedStrings.MobileClient_Views;
  const options = { parentPopup, ShowParentAfterOk: true };
  await MessageBox.tell(texts.DocListView_DocUnavailable, texts.DocListView_NotDownloaded, options);
}

/** Offline only what was taken along can be opened; a phone hands links to its browser, which may know a way. */
function isMissing(file: AttachmentModel | DocumentModel) {
  const { FileNameExt, cached } = file.attributes;
  return !connection.isOnline() && !cached && (Boolean(FileNameExt) || !isApp());
}

export async function openAttachment(file: AttachmentModel) {
  if (isMissing(file)) return tellNotDownloaded();
  const name = file.get('FileNameExt');
  if (!name) return openExternal(String(file.get('URL')));
  const address = file.get('URL') ?? connection.serviceRoot + path`docbytes/${file.id}`;
  if (isApp() && IsAndroid()) return deviceOpenFile({ address, name, online: true });
  openInBrowser(address);
}

export async function openDocument(file: DocumentModel, parentPopup?: Popup) {
  if (isMissing(file)) return tellNotDownloaded(parentPopup);
  const { PK, URL, URIPath, FileNameExt: name, IsJobInstructions } = file.attributes;
  if (!name) return openExternal(String(URL));
  const kind = IsJobInstructions ? 'jobinstructiondocbytes' : 'docbytes';
  const address = URL ?? connection.serviceRoot + path`${kind}/${PK}`;
  if (!isApp()) return openInBrowser(address);
  const online = connection.isOnline();
  await deviceOpenFile({ address: online ? address : String(URIPath), name, online, parentPopup });
}
