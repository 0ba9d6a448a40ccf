import { download } from '../device/file-transfer';
import { type Address, dir, exists, joinAddress } from '../device/files';
import { IsAndroid } from '../device/platform';
import { path } from '../lib/address';
import { connection } from '../lib/connection';
import { escapeMarkup } from '../lib/markup';
import { type Key, recordStore } from '../lib/record-store';
import { AppModel } from '../models/app';
import { type CallReportDocument, DocumentCollection } from '../models/document';
import { LocalizedStrings } from '../nls/localized-strings';
import { format } from '../services/format';
import { androidFolder } from '../services/open-file';
import { displayServerError, type ErrorResponse } from '../services/server-errors';
import { sessionHeader } from '../services/session';
import { orEnd, type Step, type Tell } from './switch-step';

const WHAT_HAPPENED = 'An error occurred while fetching Documents.';

/** One document that cannot be written costs neither the others nor the switch. */
async function keep(document: CallReportDocument) {
  try {
    await recordStore.put('Document', document, document._id);
  } catch (error) {
    const errorResponse = error as ErrorResponse;
    await displayServerError({
      errorResponse,
      objectName: 'Call Report Documents',
      whatHappened: WHAT_HAPPENED,
    });
  }
}

/** Another application opens it later, so it lies where that may read it. */
async function placeOf({ PK, FileNameExt }: CallReportDocument) {
  const extension = /\.[^./\\]*$/.exec(FileNameExt ?? '')?.[0] ?? '';
  return joinAddress(await (IsAndroid() ? androidFolder() : dir('documents')), PK + extension);
}

async function fetchFile(document: CallReportDocument): Promise<Address | undefined> {
  const kind = document.IsJobInstructions ? 'jobinstructiondocbytes' : 'docbytes';
  const address = connection.serviceRoot + path`${kind}/${document.PK}`;
  try {
    const target = await placeOf(document);
    if (await exists(target)) return target;
    return await download({ address, target, headers: sessionHeader(address) });
  } catch {
    return undefined;
  }
}

function tellDownload({ Title, PK }: CallReportDocument, tell: Tell) {
  const texts = LocalizedStrings.MobileClient_Views;
  if (Title) tell(format(texts.SyncEngine_DownloadDocumentWithTitle, escapeMarkup(Title), PK));
  else tell(format(texts.SyncEngine_DownloadDocument, PK));
}

/** Lists the documents of one call report after the other; the files come later, each once. */
export function createDocumentSteps(tell: Tell) {
  const downloadedDocs = new Map<Key, Address>();

  async function getNextFile(document: CallReportDocument) {
    const { PK } = document;
    if (!downloadedDocs.has(PK)) tellDownload(document, tell);
    const URIPath = downloadedDocs.get(PK) ?? (await fetchFile(document));
    if (!URIPath) return; // the list offline shows only what can be opened
    downloadedDocs.set(PK, URIPath);
    await keep({ ...document, cached: true, URIPath });
  }

  return async function getNextDoclist(crid: Key): Promise<Step[]> {
    tell(LocalizedStrings.MobileClient_Views.SyncEngine_DownloadAssignmentDocuments);
    const documents = new DocumentCollection([], { crid });
    await orEnd(documents.fetch(), { objectName: 'Document List', whatHappened: WHAT_HAPPENED });
    const files: Step[] = [];
    for (const { attributes } of documents.models) {
      const document = { ...attributes, crid, _id: `${crid}-${attributes.PK}` } as CallReportDocument;
      const isFile = document.URL == null;
      if (isFile && AppModel.get('DownloadFiles') === true) files.push(() => getNextFile(document));
      else void keep(document);
    }
    return files;
  };
}
