import { createPdf } from './pdf.ts';
import { table, type World } from './world.ts';

/** A file that people have stored: a document, an attachment, a proof. */
export interface StoredFile {
  No: number;
  name: string;
  type: string;
  bytes: Buffer;
}

export const files = table<StoredFile>('File', file => file.No);

export const addFile = (world: World, file: Omit<StoredFile, 'No'>) =>
  files(world).add({ No: world.newKey(), ...file });

export const addPdf = (world: World, name: string, title: string, lines: string[]) =>
  addFile(world, { name, type: 'application/pdf', bytes: createPdf(title, lines) });
