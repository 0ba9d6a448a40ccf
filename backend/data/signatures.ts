import { storeJobs } from './store-jobs.ts';
import { visits } from './visits.ts';
import { table } from './world.ts';

/** What the store manager, or the employee in their absence, has confirmed. */
export interface Signature {
  firstPK: number;
  AssignmentNos: number[];
  FirstName: string | null;
  LastName: string | null;
  SendToEmailAddress: string | null;
  /** The path of the drawn lines. */
  Signature: string | null;
  Comments: string | null;
  Comment: string;
  ManagerNotAvailable: boolean | null;
  StoreNo: number | string;
  StoreJobNo: number | string;
  SubmitDateTimeLocal: string;
  SubmitDateTimeUTC: string;
  Type: 'Survey' | 'Assembly';
}

export const emptySignature = (firstPK: number): Signature => ({
  firstPK,
  AssignmentNos: [],
  FirstName: '',
  LastName: '',
  SendToEmailAddress: '',
  Signature: '',
  Comments: '',
  Comment: '',
  ManagerNotAvailable: false,
  StoreNo: 0,
  StoreJobNo: 0,
  SubmitDateTimeLocal: '',
  SubmitDateTimeUTC: '',
  Type: 'Assembly',
});

const DRAWN = 'M12 60 C30 10 50 10 48 50 S70 80 84 40 S110 20 116 54 L150 48 C170 30 176 66 198 46';

export const signatures = table<Signature>(
  'Signature',
  signature => signature.firstPK,
  world =>
    storeJobs(world)
      .where(storeJob => storeJob.HasManagerSignature)
      .flatMap(({ StoreJobNo }) => visits(world).get(StoreJobNo)?.assignments ?? [])
      .map(({ PK, StoreJobNo, EndTime }) => ({
        ...emptySignature(PK),
        AssignmentNos: [PK],
        FirstName: 'Greta',
        LastName: 'Halvorsen',
        Signature: DRAWN,
        Comments: 'All stands where it should.',
        StoreJobNo,
        SubmitDateTimeLocal: EndTime,
        SubmitDateTimeUTC: EndTime,
      })),
);

export const signatureOf = (key: number, all: Iterable<Signature>) =>
  [...all].find(({ AssignmentNos }) => AssignmentNos.includes(key));
