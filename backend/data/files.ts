import { readFileSync } from 'node:fs';
import { createPdf } from './pdf.ts';
import { table, type World } from './world.ts';

/** A file that people have stored: a photo, a document, a proof. All share one row of numbers. */
interface StoredFile {
  No: number;
  name: string;
  type: string;
  bytes: Buffer;
}

export const PHOTOS = {
  'shelf-before': 7001,
  'shelf-after': 7002,
  'receipt-supplies': 7003,
  'receipt-table': 7004,
  'serial-label': 7005,
  grill: 7006,
  chair: 7007,
} as const;

export const files = table<StoredFile>(
  'File',
  file => file.No,
  () =>
    Object.entries(PHOTOS).map(([title, No]) => {
      const name = `${title}.jpg`;
      return { No, name, type: 'image/jpeg', bytes: readFileSync(new URL(`./photos/${name}`, import.meta.url)) };
    }),
);

export const addFile = (world: World, file: Omit<StoredFile, 'No'>) =>
  files(world).add({ No: world.newKey(), ...file });

export const addPdf = (world: World, name: string, title: string, lines: string[]) =>
  addFile(world, { name, type: 'application/pdf', bytes: createPdf(title, lines) });
