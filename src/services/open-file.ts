import { download, type TransferError } from '../device/file-transfer';
import { dir, joinAddress } from '../device/files';
import { openExternal, openFile } from '../device/opening';
import { IsAndroid } from '../device/platform';
import { withQuery } from '../lib/address';
import { connection } from '../lib/connection';
import { LocalizedStrings } from '../nls/localized-strings';
import { application } from './application';
import type { DialogOptions } from './dialog';
import { hideLoadingPrompt, showLoadingPrompt } from './loading-prompt';
import { MessageBox } from './message-box';
import { displayServerError } from './server-errors';

export interface OpenedFile extends DialogOptions {
  /** Where the web service holds it, or its copy on the device. */
  address: string;
  name: string;
  /** False for a copy on the device. */
  online: boolean;
}

const isOwnAddress = (address: string) => address.startsWith(connection.baseUrl);

/** Another application may read what lies in Android's external cache, and nothing else of ours. */
async function targetOf(name: string) {
  if (!IsAndroid()) return joinAddress(await dir('data'), 'downloads', name);
  return joinAddress(
    await dir('externalCache'),
    LocalizedStrings.MobileClient_Literals.VarnholtTitle,
    'download',
    name,
  );
}

async function fetchCopy({ address, name }: OpenedFile) {
  const headers = isOwnAddress(address) ? { PXAuth: application.AppModel.get('SessionID') } : undefined;
  return download({ address, target: await targetOf(name), headers: headers ?? {} });
}

async function open(copy: string, { parentPopup }: DialogOptions) {
  if ((await openFile(copy)) === 'opened') return;
  const { MobileClient_Literals, MobileClient_Main } = LocalizedStrings;
  const options = { parentPopup, ShowParentAfterOk: true };
  await MessageBox.tell(MobileClient_Literals.Errors, MobileClient_Main.NoAppToLaunchFile, options);
}

/** Shows a file with another application of the phone, once it is there. */
export async function deviceOpenFile(file: OpenedFile): Promise<void> {
  if (!file.online) return open(file.address, file);
  showLoadingPrompt();
  try {
    const copy = await fetchCopy(file).finally(hideLoadingPrompt);
    await open(copy, file);
  } catch (error) {
    const { http_status: status = 0, message: statusText } = error as TransferError;
    if (status === 401) return application.Authenticator.authenticate(() => void deviceOpenFile(file));
    await displayServerError({
      errorResponse: { status, statusText },
      objectName: 'File Download (downloadAndLaunchFile)',
      data: JSON.stringify(error),
      whatHappened: 'An error occurred while downloading and launching a file.',
      parentPopup: file.parentPopup,
      showParentAfterOK: true,
    });
  }
}

/** Shows a file in a browser, which cannot tell the web service who asks but by the address. */
export function openInBrowser(address: string) {
  const session = isOwnAddress(address) && { sessionID: application.AppModel.get('SessionID') };
  openExternal(session ? withQuery(address, session) : address);
}
