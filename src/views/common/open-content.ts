import { saveBytes } from '../../device/chosen-files';
import { fileName, write } from '../../device/files';
import { isApp } from '../../device/platform';
import type { Popup } from '../../lib/popups';
import { deviceOpenFile } from '../../services/open-file';
import { fromBase64 } from './base64';

/** Shows a file that a record holds as Base64: a phone with another application, a browser saves it. */
export async function openContent(content: string, givenName: string, parentPopup: Popup) {
  const name = fileName(givenName);
  const bytes = fromBase64(content);
  if (isApp())
    await deviceOpenFile({ address: await write('downloads', name, bytes), name, online: false, parentPopup });
  else saveBytes(bytes, name, '');
}
