import { download, type TransferError } from '../device/file-transfer';
import { type Address, dir, joinAddress } from '../device/files';
import { announceFailure, FailedResponse } from '../lib/http';
import { hideLoadingPrompt, showLoadingPrompt } from './loading-prompt';
import { displayServerError, type ServerErrorOptions } from './server-errors';
import { currentSession, renewSession, sessionHeader } from './session';

/** Fetches a file to a place on the device, if need be after a new login; nothing when that fails, which is told. */
export async function fetchFile(
  address: string,
  target: Address,
  failure: ServerErrorOptions,
): Promise<Address | undefined> {
  const session = currentSession();
  try {
    return await download({ address, target, headers: sessionHeader(address) });
  } catch (error) {
    hideLoadingPrompt();
    const { http_status: status = 0, message: statusText } = error as TransferError;
    if (status === 401) {
      if (!(await renewSession(session))) return undefined;
      showLoadingPrompt();
      return fetchFile(address, target, failure);
    }
    if (status === 470) {
      announceFailure(new FailedResponse(status, statusText, address)); // the device itself tells nobody
      return undefined;
    }
    await displayServerError({
      errorResponse: { status, statusText, isTransfer: true },
      data: JSON.stringify(error),
      ...failure,
    });
    return undefined;
  }
}

/** The same into a folder of the application's own data. */
export const downloadAndReturnDownloadedPath = async (
  url: string,
  filename: string,
  path: string,
  failure?: ServerErrorOptions,
) =>
  fetchFile(url, joinAddress(await dir('data'), path, filename), {
    objectName: 'File Download (downloadAndReturnDownloadedPath)',
    whatHappened: 'An error occurred while downloading a file.',
    ...failure,
  });
