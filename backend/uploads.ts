import type { FastifyRequest } from 'fastify';
import { Refusal } from './refusal.ts';

export interface Upload {
  /** What the client calls the file, so that it knows it again in the reply. */
  identifier: string;
  name: string;
  type: string;
  bytes: Buffer;
  caption: string;
}

/** A stored file: the client's identifier and the number it got. */
export interface PhotoEntry {
  Id: string | number;
  No: number;
}

export type Acceptable = 'photo' | 'document';

const FIELD_PREFIX = 'image_';
const CAPTION_PREFIX = 'caption_';
const PHOTO_TYPES = ['image/jpeg', 'image/heic', 'image/png'];

const SIGNATURES: [type: string, offset: number, begin: string][] = [
  ['image/jpeg', 0, 'ffd8ff'],
  ['image/png', 0, '89504e47'],
  ['image/gif', 0, '47494638'],
  ['image/bmp', 0, '424d'],
  ['image/tiff', 0, '49492a00'],
  ['image/tiff', 0, '4d4d002a'],
  ['application/pdf', 0, '25504446'],
  ['image/heic', 4, '66747970'],
];

/** Devices send every kind of file as a JPEG, so only the bytes tell what it is. */
export function mediaTypeOf(bytes: Buffer): string | undefined {
  const beginsWith = (offset: number, begin: string) =>
    bytes.subarray(offset, offset + begin.length / 2).toString('hex') === begin;
  return SIGNATURES.find(([, offset, begin]) => beginsWith(offset, begin))?.[0];
}

export async function receiveFile(request: FastifyRequest, acceptable: Acceptable): Promise<Upload> {
  let file: Upload | undefined;
  let caption = '';
  for await (const part of request.parts()) {
    if (part.type === 'file') {
      const bytes = await part.toBuffer();
      const identifier = part.fieldname.startsWith(FIELD_PREFIX) ? part.fieldname.slice(FIELD_PREFIX.length) : '';
      file = { identifier, name: part.filename, type: mediaTypeOf(bytes) ?? '', bytes, caption: '' };
    } else if (part.fieldname.startsWith(CAPTION_PREFIX)) caption = String(part.value);
  }
  if (!file?.bytes.length) throw new Refusal(400, 'No file was received.');
  if (!file.type || (acceptable === 'photo' && !PHOTO_TYPES.includes(file.type)))
    throw new Refusal(400, `"${file.name}" is not a kind of file that can be stored here.`);
  return { ...file, caption };
}

const escapeMarkup = (text: string) => text.replace(/[<>&]/g, sign => `&#${sign.charCodeAt(0)};`);

const reply = (code: number, succeeded: boolean, message: string, photos = '') =>
  `<PhotoUploadReply><ResponseCode>${code}</ResponseCode><SaveSucceeded>${succeeded}</SaveSucceeded>` +
  `<ErrorMessage>${escapeMarkup(message)}</ErrorMessage><ModifiedPhotoNos>${photos}</ModifiedPhotoNos></PhotoUploadReply>`;

/** The client reads the two values of an entry by their place: no white space may stand between them. */
export const uploadReply = ({ Id, No }: PhotoEntry) =>
  reply(200, true, '', `<Photo><Id>${escapeMarkup(String(Id))}</Id><No>${No}</No></Photo>`);

export function uploadFailed(problem: unknown): string {
  const message = problem instanceof Error ? problem.message : '';
  const code = problem instanceof Refusal && [401, 403].includes(problem.status) ? problem.status : 200;
  return reply(code, false, message || 'The file could not be stored.');
}
