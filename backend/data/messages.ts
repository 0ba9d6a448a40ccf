import type { Attachment as SentAttachment } from '../../src/models/inbox.ts';
import { at, type LocalTime, plusDays } from '../local-time.ts';
import { addPdf } from './files.ts';
import { users } from './users.ts';
import { table, type World } from './world.ts';

type Attachment = Omit<SentAttachment, 'cached'>;

export interface Message {
  PK: number;
  RDUserNo: number;
  Subject: string;
  From: string;
  SentDate: LocalTime;
  /** "" while unread. */
  ReadDate: LocalTime;
  Urgent: boolean;
  BodyRtf: string;
  attachments: Attachment[];
}

function planogram(world: World): Attachment {
  const { No, name, type, bytes } = addPdf(world, 'Cold-shelf-plan.pdf', 'Cold shelf plan, wave 2', [
    'Shelf 1: sparkling water, four facings of each flavour.',
    'Shelf 2: iced tea, peach beside lemon.',
    'Shelf 3: juices, large bottles to the left.',
    'Price strips go on last.',
  ]);
  return {
    PK: No,
    Title: 'Cold shelf plan',
    FileSize: `${Math.ceil(bytes.length / 1024)} KB`,
    FileNameExt: name,
    URL: null,
    ContentType: type,
  };
}

const RECALL_PAGE: Attachment = {
  PK: 90,
  Title: 'Recall notice with pictures',
  FileSize: '',
  FileNameExt: '',
  URL: 'https://example.com/recall',
  ContentType: 'text/html',
};

/** Everybody finds the same mail; only one user has an urgent message waiting, which opens the inbox after login. */
const URGENT_READER = 'lea';

export const messages = table<Message>(
  'Message',
  message => message.PK,
  world => {
    const sent = (daysAgo: number, time: string) => at(plusDays(world.madeAt, -daysAgo), time);
    const plan = planogram(world);
    return [...users(world).values()].flatMap(({ RDUserNo, name }, index): Message[] => {
      const first = 3000 + index * 10;
      return [
        {
          PK: first,
          RDUserNo,
          Subject: 'Remove Bellweather oat bars, lot 4471, today',
          From: 'Quality Desk',
          SentDate: sent(1, '16:05'),
          ReadDate: name === URGENT_READER ? '' : sent(1, '17:20'),
          Urgent: true,
          BodyRtf:
            '<p>Please take <b>all Bellweather oat bars of lot 4471</b> off the shelf at your next visit and hand them ' +
            'to the store manager.</p><ul><li>Photograph the empty shelf.</li><li>Put up the notice.</li></ul>',
          attachments: [RECALL_PAGE],
        },
        {
          PK: first + 1,
          RDUserNo,
          Subject: 'New plan for the cold shelf',
          From: 'Ruth Ashdown',
          SentDate: sent(2, '08:40'),
          ReadDate: '',
          Urgent: false,
          BodyRtf: '<p>Hello all,</p><p>the plan for wave 2 is attached. Use it from Monday on.</p><p>Ruth</p>',
          attachments: [plan],
        },
        {
          PK: first + 2,
          RDUserNo,
          Subject: 'Mileage of last month is paid',
          From: 'Payroll',
          SentDate: sent(6, '11:15'),
          ReadDate: sent(6, '18:02'),
          Urgent: false,
          BodyRtf: '<p>Your mileage of last month was paid with this week&#39;s run. Nothing to do.</p>',
          attachments: [],
        },
      ];
    });
  },
);
