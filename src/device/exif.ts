const JPEG = 0xffd8;
const METADATA_SEGMENT = 0xffe1;
const PICTURE_DATA = 0xffda;
const TIFF_OFFSET = 10;
const ENTRY_BYTES = 12;
const INTEL = 0x4949;

const TAG = { Orientation: 0x0112, DateTime: 0x0132, DateTimeOriginal: 0x9003, Details: 0x8769, GPS: 0x8825 };
const GPS_TAG = { LatitudeRef: 1, Latitude: 2, LongitudeRef: 3, Longitude: 4, AltitudeRef: 5, Altitude: 6 };

/** Where and when a photo was taken; dates as the camera wrote them, "2024:05:31 08:15:00". */
interface PhotoMetadata {
  GPSLatitude?: number;
  GPSLongitude?: number;
  GPSAltitude?: number;
  DateTime?: string;
  DateTimeOriginal?: string;
}

const viewOf = (bytes: Uint8Array) => new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);

/** The place of the metadata in a JPEG file, its marker included. */
function findSegment(bytes: Uint8Array) {
  const view = viewOf(bytes);
  if (view.byteLength < 2 || view.getUint16(0) !== JPEG) return undefined;
  for (let start = 2; start + TIFF_OFFSET < view.byteLength; ) {
    const marker = view.getUint16(start);
    if (marker < 0xff00 || marker === PICTURE_DATA) return undefined;
    const end = start + 2 + view.getUint16(start + 2);
    const isExif =
      marker === METADATA_SEGMENT && String.fromCharCode(...bytes.subarray(start + 4, start + 8)) === 'Exif';
    if (isExif) return { start, end };
    start = end;
  }
  return undefined;
}

/** The directories of one metadata segment; a damaged one makes the reading fail. */
function readDirectories(segment: Uint8Array) {
  const tiff = viewOf(segment.subarray(TIFF_OFFSET));
  const isLittle = tiff.getUint16(0) === INTEL;
  const long = (at: number) => tiff.getUint32(at, isLittle);
  const short = (at: number) => tiff.getUint16(at, isLittle);

  const find = (directory: number, tag: number) => {
    for (let i = 0; directory && i < short(directory); i++) {
      const entry = directory + 2 + i * ENTRY_BYTES;
      if (short(entry) === tag) return entry;
    }
    return undefined;
  };
  const first = long(4);
  const subdirectory = (tag: number) => {
    const entry = find(first, tag);
    return entry ? long(entry + 8) : 0;
  };
  const text = (directory: number, tag: number) => {
    const entry = find(directory, tag);
    if (!entry) return undefined;
    const [length, inPlace] = [long(entry + 4), entry + 8];
    const start = TIFF_OFFSET + (length > 4 ? long(inPlace) : inPlace);
    return String.fromCharCode(...segment.subarray(start, start + length)).split('\0')[0];
  };
  const fractions = (directory: number, tag: number) => {
    const entry = find(directory, tag);
    if (!entry) return undefined;
    const start = long(entry + 8);
    return Array.from({ length: long(entry + 4) }, (_, i) => long(start + i * 8) / long(start + i * 8 + 4));
  };
  return { tiff, isLittle, first, short, find, subdirectory, text, fractions };
}

/** Degrees, minutes and seconds as one number. */
const toDegrees = (parts: number[] | undefined, isNegative: boolean) =>
  parts && parts.reduceRight((sum, part) => sum / 60 + part, 0) * (isNegative ? -1 : 1);

/** Nothing when the photo carries no readable metadata. */
export function readMetadata(bytes: Uint8Array): PhotoMetadata | undefined {
  try {
    const segment = findSegment(bytes);
    if (!segment) return undefined;
    const { tiff, first, find, subdirectory, text, fractions } = readDirectories(
      bytes.subarray(segment.start, segment.end),
    );
    const gps = subdirectory(TAG.GPS);
    const altitudeRef = find(gps, GPS_TAG.AltitudeRef);
    const isBelowSea = altitudeRef !== undefined && tiff.getUint8(altitudeRef + 8) === 1;
    return {
      GPSLatitude: toDegrees(fractions(gps, GPS_TAG.Latitude), text(gps, GPS_TAG.LatitudeRef) === 'S'),
      GPSLongitude: toDegrees(fractions(gps, GPS_TAG.Longitude), text(gps, GPS_TAG.LongitudeRef) === 'W'),
      GPSAltitude: toDegrees(fractions(gps, GPS_TAG.Altitude), isBelowSea),
      DateTime: text(first, TAG.DateTime),
      DateTimeOriginal: text(subdirectory(TAG.Details), TAG.DateTimeOriginal),
    };
  } catch {
    return undefined;
  }
}

/** Leaves out the entries that no longer fit, and the thumbnail, which shows the old picture. */
function keepEntries(segment: Uint8Array, isKept: (tag: number) => boolean) {
  const { tiff, isLittle, first, short } = readDirectories(segment);
  const count = short(first);
  let target = first + 2;
  for (let entry = target; entry < first + 2 + count * ENTRY_BYTES; entry += ENTRY_BYTES) {
    if (!isKept(short(entry))) continue;
    segment.copyWithin(TIFF_OFFSET + target, TIFF_OFFSET + entry, TIFF_OFFSET + entry + ENTRY_BYTES);
    target += ENTRY_BYTES;
  }
  tiff.setUint16(first, (target - first - 2) / ENTRY_BYTES, isLittle);
  tiff.setUint32(target, 0, isLittle);
}

/**
 * A JPEG file with the metadata of another one. The orientation stays behind: every picture made here is upright.
 * "{TIFF}" stands for all that describes the camera and the file.
 */
export function withMetadata(jpeg: Uint8Array, source: Uint8Array, ignored: readonly string[] = []): Blob {
  const found = findSegment(source);
  if (!found) return new Blob([jpeg as BlobPart], { type: 'image/jpeg' });
  const segment = source.slice(found.start, found.end);
  const pointers = [TAG.Details, TAG.GPS];
  keepEntries(segment, tag => tag !== TAG.Orientation && (!ignored.includes('{TIFF}') || pointers.includes(tag)));
  const own = findSegment(jpeg) ?? { start: 2, end: 2 };
  const parts = [jpeg.subarray(0, 2), segment, jpeg.subarray(2, own.start), jpeg.subarray(own.end)];
  return new Blob(parts as BlobPart[], { type: 'image/jpeg' });
}
