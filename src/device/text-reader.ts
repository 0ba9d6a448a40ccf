import { Capacitor } from '@capacitor/core';
import languageAddress from '@tesseract.js-data/eng/4.0.0_best_int/eng.traineddata.gz?url';
import { createWorker, PSM, type Worker } from 'tesseract.js';
import workerAddress from 'tesseract.js/dist/worker.min.js?url';
import coreAddress from 'tesseract.js-core/tesseract-core-simd-lstm.wasm.js?url';
import { type Address, readBlob } from './files';
import { draw } from './picture';

export interface ReadElement {
  text: string;
  /** In pixels of the photo. */
  rect: { left: number; top: number; right: number; bottom: number };
}

export interface ReadText {
  elements: ReadElement[];
  lines: { text: string }[];
}

let worker: Promise<Worker> | undefined;

/** Android's build unpacks such files and drops the end of their names. */
const packedName = (address: string) =>
  Capacitor.getPlatform() === 'android' ? address.replace(/\.gz$/, '') : address;

/** All that it needs comes with the application, since it must work without a network. */
async function startWorker() {
  const started = await createWorker('eng', undefined, {
    langPath: `${packedName(languageAddress)}#file`, // it appends the file's usual name, which the build has changed
    workerPath: workerAddress,
    corePath: coreAddress,
    workerBlobURL: false,
    cacheMethod: 'none',
    errorHandler: () => {}, // each failed call tells its caller
  });
  await started.setParameters({ tessedit_pageseg_mode: PSM.AUTO, user_defined_dpi: '300' });
  return started;
}

/** The words and lines of a photo, in the order in which they are read. */
export async function readText(photoUri: Address): Promise<ReadText> {
  const { canvas } = await draw(await readBlob(photoUri));
  try {
    worker ??= startWorker();
    const { data } = await (await worker).recognize(canvas, {}, { text: false, blocks: true });
    const lines = (data.blocks ?? []).flatMap(({ paragraphs }) => paragraphs.flatMap(paragraph => paragraph.lines));
    const elements = lines.flatMap(({ words }) =>
      words.map(({ text, bbox: { x0, y0, x1, y1 } }) => ({ text, rect: { left: x0, top: y0, right: x1, bottom: y1 } })),
    );
    return { elements, lines: lines.map(({ text }) => ({ text: text.trim() })) };
  } catch (error) {
    worker = undefined;
    throw error instanceof Error ? error : new Error(String(error)); // the worker tells a mere text
  }
}
