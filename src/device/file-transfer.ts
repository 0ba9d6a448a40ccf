import { Capacitor } from '@capacitor/core';
import { FileTransfer, type FileTransferError } from '@capacitor/file-transfer';
import { absent } from './absent';
import { type Address, fileName, move, readBlob, remove, toPluginPath, writeAt } from './files';
import { isApp } from './platform';

const TIMEOUT_MS = 120_000;
/** A browser sets these itself and complains when asked to. */
const RESERVED_HEADERS = ['connection'];

export interface Upload {
  path: Address;
  /** Where it goes, percent-encoded. */
  address: string;
  /** The form field that holds the file. */
  field: string;
  type: string;
  headers: Record<string, string>;
}

export interface Download {
  address: string;
  target: Address;
  headers: Record<string, string>;
}

interface Progress {
  sent: number;
  total?: number;
}

export interface TransferError extends Error {
  code: string;
  source: string;
  target: string;
  /** 0 without an answer. */
  http_status: number;
  body: string;
  exception: string;
}

const createError = (message: string, details: Omit<TransferError, keyof Error>): TransferError =>
  Object.assign(new Error(message), details);

/** The plugin tells the details beside its message, each only when known. */
function fromPlugin(thrown: unknown, source: string, target: string) {
  const { message, code, data } = thrown as Error & { code?: string; data?: Partial<FileTransferError> };
  const { httpStatus = 0, body = '', exception = message } = data ?? {};
  return createError(message, { code: code ?? '', source, target, http_status: httpStatus, body, exception });
}

function failure(source: string, target: string, http_status: number, body = '') {
  const exception = http_status ? `The server answered with ${http_status}.` : 'The server cannot be reached.';
  const code = http_status ? 'http' : 'network';
  return createError(exception, { code, source, target, http_status, body, exception });
}

let uploads = 0;

async function uploadFromPhone({ path, address, field, type, headers }: Upload, onProgress: (sent: Progress) => void) {
  const url = `${address}#${++uploads}`; // progress is told by address, and two files may go to the same one
  const listener = await FileTransfer.addListener('progress', progress => {
    if (progress.url !== url) return;
    onProgress({ sent: progress.bytes, total: progress.lengthComputable ? progress.contentLength : undefined });
  });
  try {
    const { response = '' } = await FileTransfer.uploadFile({
      url,
      path: toPluginPath(path),
      fileKey: field,
      mimeType: type,
      headers,
      progress: true,
      connectTimeout: TIMEOUT_MS,
      readTimeout: TIMEOUT_MS,
    });
    return { response };
  } catch (error) {
    throw fromPlugin(error, path, address);
  } finally {
    void listener.remove();
  }
}

async function uploadFromBrowser(
  { path, address, field, type, headers }: Upload,
  onProgress: (sent: Progress) => void,
) {
  const form = new FormData();
  const file = await readBlob(path);
  form.append(field, new Blob([file], { type }), fileName(decodeURIComponent(path)));
  const request = new XMLHttpRequest(); // fetch tells no progress
  request.open('POST', address);
  for (const [name, value] of Object.entries(headers)) {
    if (!RESERVED_HEADERS.includes(name.toLowerCase())) request.setRequestHeader(name, value);
  }
  request.upload.onprogress = ({ loaded, total, lengthComputable }) =>
    onProgress({ sent: loaded, total: lengthComputable ? total : undefined });
  await new Promise(ended => {
    request.onloadend = ended;
    request.send(form);
  });
  const { status, responseText } = request;
  if (status < 200 || status > 299) throw failure(path, address, status, responseText);
  return { response: responseText };
}

/** Posts one file, named as on the device; the answer holds the server's text. */
export async function upload(file: Upload, onProgress: (progress: Progress) => void = () => {}) {
  if (!isApp()) throw absent('The file transfer');
  return Capacitor.isNativePlatform() ? uploadFromPhone(file, onProgress) : uploadFromBrowser(file, onProgress);
}

async function fetchInBrowser({ address, target, headers }: Download, unfinished: Address) {
  const answer = await fetch(address, { headers }).catch(() => undefined);
  if (!answer?.ok) throw failure(address, target, answer?.status ?? 0, await answer?.text());
  await writeAt(unfinished, await answer.blob());
}

async function fetchOnPhone({ address, target, headers }: Download, unfinished: Address) {
  try {
    const timeouts = { connectTimeout: TIMEOUT_MS, readTimeout: TIMEOUT_MS };
    await FileTransfer.downloadFile({ url: address, path: toPluginPath(unfinished), headers, ...timeouts });
  } catch (error) {
    throw fromPlugin(error, address, target);
  }
}

/** Fetches a file to a place on the device and answers that place; a broken transfer leaves no half of a file there. */
export async function download(file: Download): Promise<Address> {
  if (!isApp()) throw absent('The file transfer');
  const unfinished = `${file.target}.part`;
  try {
    await (Capacitor.isNativePlatform() ? fetchOnPhone : fetchInBrowser)(file, unfinished);
    await move(unfinished, file.target);
  } catch (error) {
    await remove(unfinished);
    throw error;
  }
  return file.target;
}
