import { type Address, dir, joinAddress } from '../device/files';
import { openExternal, openFile } from '../device/opening';
import { IsAndroid } from '../device/platform';
import { withQuery } from '../lib/address';
import { LocalizedStrings } from '../nls/localized-strings';
import type { DialogOptions } from './dialog';
import { downloadAndReturnDownloadedPath, fetchFile } from './download';
import { hideLoadingPrompt, showLoadingPrompt } from './loading-prompt';
import { MessageBox } from './message-box';
import { sessionHeader } from './session';

interface OpenedFile extends DialogOptions {
  /** Where the web service holds it, or its copy on the device. */
  address: string;
  name: string;
  /** False for a copy on the device. */
  online: boolean;
}

/** Another application may read what lies in Android's external cache, and nothing else of ours. */
export const androidFolder = async () =>
  joinAddress(await dir('externalCache'), LocalizedStrings.MobileClient_Literals.VarnholtTitle, 'download');

async function fetchCopy({ address, name, parentPopup }: OpenedFile) {
  const failure = { parentPopup };
  if (!IsAndroid()) return downloadAndReturnDownloadedPath(address, name, 'downloads', failure);
  return fetchFile(address, joinAddress(await androidFolder(), name), {
    objectName: 'File Download (downloadAndLaunchFile)',
    whatHappened: 'An error occurred while downloading and launching a file.',
    ...failure,
  });
}

async function launch(copy: Address, parentPopup: DialogOptions['parentPopup']) {
  if ((await openFile(copy)) === 'opened') return;
  const { MobileClient_Literals, MobileClient_Main } = LocalizedStrings;
  const options = { parentPopup, ShowParentAfterOk: true };
  await MessageBox.tell(MobileClient_Literals.Errors, MobileClient_Main.NoAppToLaunchFile, options);
}

/** Shows a file with another application of the phone, once it is there. */
export async function deviceOpenFile(file: OpenedFile) {
  if (!file.online) return launch(file.address, file.parentPopup);
  showLoadingPrompt();
  const copy = await fetchCopy(file).finally(hideLoadingPrompt);
  if (copy) await launch(copy, file.parentPopup);
}

/** Shows a file in a browser, which cannot tell the web service who asks but by the address. */
export function openInBrowser(address: string) {
  const { PXAuth: sessionID } = sessionHeader(address);
  openExternal(sessionID ? withQuery(address, { sessionID }) : address);
}
