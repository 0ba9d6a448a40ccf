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

/** It holds 100 MB, and the system stops the largest application first when the camera opens. */
const IDLE_MS = 2 * 60_000;

let worker: Promise<Worker> | undefined;
let idle: ReturnType<typeof setTimeout> | undefined;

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

function endWorker() {
  worker?.then(started => started.terminate()).catch(() => undefined);
  worker = undefined;
}

/** The words and lines of a photo, in the order in which they are read. */
export async function readText(photoUri: Address): Promise<ReadText> {
  const { canvas } = await draw(await readBlob(photoUri));
  clearTimeout(idle);
  try {
    worker ??= startWorker();
    const { data } = await (await worker).recognize(canvas, {}, { text: false, blocks: true });
    const lines = (data.blocks ?? []).flatMap(({ paragraphs }) => paragraphs.flatMap(paragraph => paragraph.lines));
    const elements = lines.flatMap(({ words }) =>
      words.map(({ text, bbox: { x0, y0, x1, y1 } }) => ({ text, rect: { left: x0, top: y0, right: x1, bottom: y1 } })),
    );
    return { elements, lines: lines.map(({ text }) => ({ text: text.trim() })) };
  } catch (error) {
    endWorker();
    throw error instanceof Error ? error : new Error(String(error)); // the worker tells a mere text
  } finally {
    clearTimeout(idle);
    idle = setTimeout(endWorker, IDLE_MS);
  }
}
