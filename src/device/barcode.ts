import { prepareZXingModule, READABLE_BARCODE_FORMATS, readBarcodes } from 'zxing-wasm/reader';
import readerAddress from 'zxing-wasm/reader/zxing_reader.wasm?url';
import { chooseFile } from './chosen-files';
import { type Look, scanWithCamera } from './scanner';

/** One object for all calls: another one would load the reader anew. */
const READER = { overrides: { locateFile: () => readerAddress } };
const RETAIL_FORMATS = ['UPC_A', 'UPC_E', 'EAN_13'];

/** "CODE_128" is "Code128" to the reader. */
const plain = (format: string) => format.replaceAll('_', '').toLowerCase();

function toReaderFormats(formats: string[]) {
  const wanted = formats.map(plain);
  const known = READABLE_BARCODE_FORMATS.filter(format => wanted.includes(plain(format)));
  if (!known.length) throw new Error(`Unknown barcode formats: ${formats.join(', ')}`);
  return known;
}

/** The text of the first barcode in a picture. */
async function readBarcode(picture: Blob | ImageData, formats: string[]) {
  prepareZXingModule(READER);
  const known = toReaderFormats(formats);
  const [code] = await readBarcodes(picture, { formats: known, maxNumberOfSymbols: 1 });
  if (!code?.text) return undefined;
  const isShortCode = code.text.length === 13 && code.text.startsWith('0') && known.includes('UPCA');
  return isShortCode ? code.text.slice(1) : code.text; // the reader writes the 12 digits of a UPC-A as an EAN-13
}

/** Reads a barcode with the camera: [true, text], or an empty list when the user gives up. */
export async function scanBarcode(formats: string[] = RETAIL_FORMATS): Promise<[] | [true, string]> {
  toReaderFormats(formats);
  const look: Look = frame => readBarcode(frame, formats);
  try {
    const text = await scanWithCamera(look);
    return text ? [true, text] : [];
  } catch (error) {
    if ((error as Error).name !== 'NotFoundError') throw error;
  }
  const photo = await chooseFile('image/*'); // no camera here, but there may be a photo
  const text = photo && (await readBarcode(photo, formats));
  return text ? [true, text] : [];
}
