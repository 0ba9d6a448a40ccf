import { download, type TransferError } from '../device/file-transfer';
import { type Address, dir, joinAddress } from '../device/files';
import { hideLoadingPrompt, showLoadingPrompt } from './loading-prompt';
import { displayServerError } from './server-errors';
import { renewSession, sessionHeader } from './session';

/** Fetches a file into a folder of the application's data and answers its place there; nothing when that fails. */
export async function downloadAndReturnDownloadedPath(
  url: string,
  filename: string,
  path: string,
): Promise<Address | undefined> {
  try {
    return await download({
      address: url,
      target: joinAddress(await dir('data'), path, filename),
      headers: sessionHeader(url),
    });
  } catch (error) {
    hideLoadingPrompt();
    const { http_status: status = 0, message: statusText } = error as TransferError;
    if (status === 401) {
      if (!(await renewSession())) return undefined;
      showLoadingPrompt();
      return downloadAndReturnDownloadedPath(url, filename, path);
    }
    await displayServerError({
      errorResponse: { status, statusText },
      objectName: 'File Download (downloadAndReturnDownloadedPath)',
      data: JSON.stringify(error),
      whatHappened: 'An error occurred while downloading a file.',
    });
    return undefined;
  }
}
