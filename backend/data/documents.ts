import { addPdf } from './files.ts';
import { JOBS } from './jobs.ts';
import { table } from './world.ts';

/** What a job gives its people to read. A stored one has the number of its file. */
interface JobDocument {
  PK: number;
  JobNo: number;
  Title: string;
  /** "" for a link. */
  FileNameExt: string;
  ContentType: string;
  URL: string | null;
  IsJobInstructions: boolean;
}

const LINK = 91;

export const documents = table<JobDocument>(
  'Document',
  ({ PK }) => PK,
  world => {
    const stored = (JobNo: number, Title: string, IsJobInstructions: boolean, lines: string[]): JobDocument => {
      const { No, name, type } = addPdf(world, `${Title.replaceAll(' ', '-')}.pdf`, Title, lines);
      return { PK: No, JobNo, Title, FileNameExt: name, ContentType: type, URL: null, IsJobInstructions };
    };
    return [
      stored(JOBS.shelfReset, 'How to reset the cold shelf', true, [
        '1. Take a photo of the whole shelf.',
        '2. Clear it from top to bottom and wipe it.',
        '3. Fill it by the plan, oldest bottles in front.',
        '4. Put the price strips on and take the second photo.',
      ]),
      stored(JOBS.shelfReset, 'Shelf plan wave 2', false, ['Water, iced tea, juices: four facings each.']),
      {
        PK: LINK,
        JobNo: JOBS.shelfReset,
        Title: 'Film: shelf in ten minutes',
        FileNameExt: '',
        ContentType: 'text/html',
        URL: 'https://example.com/shelf-film',
        IsJobInstructions: false,
      },
      stored(JOBS.grillAssembly, 'Assembly of the Emberline 300', true, [
        'Legs first, then the bowl, then the lid.',
        'The serial number is on the plate under the bowl.',
      ]),
      stored(JOBS.seasonChange, 'Summer range', true, ['Sun cream at eye level, lemonade below.']),
    ];
  },
);
