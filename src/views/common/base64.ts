import { readAsDataUrl } from '../../device/chosen-files';

export const toBase64 = async (file: Blob) => (await readAsDataUrl(file)).replace(/^.*,/, '');

export const fromBase64 = (text: string) => Uint8Array.from(atob(text), sign => sign.charCodeAt(0));
