import { remove, removeFolder } from '../device/files';
import { recordStore } from '../lib/record-store';
import type { CallReportDocument } from '../models/document';
import { displayServerError, type ErrorResponse } from '../services/server-errors';
import { THUMBNAIL_FOLDER } from './product-thumbnails';
import { clearSelectData } from './select-data';

async function removeDocuments() {
  try {
    const documents = (await recordStore.getAll('Document')) as unknown as CallReportDocument[];
    await Promise.all(documents.map(({ URIPath }) => URIPath && remove(URIPath)));
  } catch (error) {
    void displayServerError({
      errorResponse: error as ErrorResponse,
      objectName: 'Offline Data',
      whatHappened: 'An error occurred while fetching Documents in Clear Offline Data.',
    });
  }
}

/**
 * Removes what offline work leaves behind once all of it is with the web service; failures stop nothing. Evidence,
 * signatures and punches leave the device one by one, each when the web service has confirmed it.
 */
export async function clearOfflineData() {
  clearSelectData();
  await Promise.all([removeDocuments(), removeFolder('QandAPhoto'), removeFolder(THUMBNAIL_FOLDER)]);
}
