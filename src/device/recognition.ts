export { scanBarcode } from './barcode';
export { readText } from './text-reader';

/** Fails where the readers cannot run. */
export async function ready() {
  await WebAssembly.compile(new Uint8Array([0, 0x61, 0x73, 0x6d, 1, 0, 0, 0])); // the smallest module there is
}
